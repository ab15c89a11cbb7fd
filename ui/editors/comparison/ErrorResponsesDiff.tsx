import { useMemo } from 'react'
import type { ErrorResponse } from '../../../contract/api/rows.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { ComparedRows } from './DiffTables.tsx'
import { DiffKindChip, DiffSection, diffClassName } from './marks.tsx'
import { diffErrorResponses } from './rowKinds.ts'
import './ErrorResponsesDiff.css'

export function ErrorResponsesDiff({
  rows,
  previousRows = rows,
  place,
}: ComparedRows<ErrorResponse>) {
  const t = useTranslator()
  const entries = useMemo(() => diffErrorResponses(previousRows, rows), [previousRows, rows])
  if (entries.length === 0) return null
  return (
    <DiffSection title={t('오류 응답::many')}>
      <ul className="review-errors">
        {entries.map(({ id, kind, row }) => (
          <li key={id} className={diffClassName(kind)}>
            <header>
              <Badge>{row.statusCode ?? t('코드 없음')}</Badge>
              <strong>{row.title || t('오류 응답')}</strong>
              <DiffKindChip {...{ kind, place }} />
            </header>
            {row.description && <p>{row.description}</p>}
            <small>{t('필드 {0}개', { 0: row.fields.length })}</small>
          </li>
        ))}
      </ul>
    </DiffSection>
  )
}
