import { useMemo } from 'react'
import type { ErrorResponse } from '../../../contract/api/rows.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { BodyFieldRowsDiff, type ComparedRows } from './DiffTables.tsx'
import { diffClassName } from './diffColours.ts'
import type { DiffPlace } from './diffPlaces.ts'
import { DiffKindMark, DiffSection, hasChanged } from './marks.tsx'
import { RawTextDiff } from './RawTextDiff.tsx'
import { diffBodyFields, diffErrorResponses } from './rowKinds.ts'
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
    <>
      <DiffSection title={t('오류 응답::many')}>
        <ul className="review-errors">
          {entries.map(({ id, kind, row }) => (
            <li key={id} className={diffClassName(kind)}>
              <header>
                <Badge>{row.statusCode ?? t('코드 없음')}</Badge>
                <strong>{row.title || t('오류 응답')}</strong>
                <DiffKindMark {...{ kind, place }} />
              </header>
              {row.description && <p>{row.description}</p>}
              <small>{t('필드 {0}개', { 0: row.fields.length })}</small>
            </li>
          ))}
        </ul>
      </DiffSection>
      {entries.map(
        ({ id, kind, row, counterpart }) =>
          kind === 'added' &&
          counterpart && (
            <ChangedBody key={id} current={row} previous={counterpart} place={place} />
          ),
      )}
    </>
  )
}

interface ChangedBodyProps {
  readonly current: ErrorResponse
  readonly previous: ErrorResponse
  readonly place: DiffPlace | undefined
}

/** The cards do not show the body, so the two of a changed response could look alike. */
function ChangedBody({ current, previous, place }: ChangedBodyProps) {
  const t = useTranslator()
  const haveFieldsChanged = useMemo(
    () => diffBodyFields(previous.fields, current.fields).some(({ kind }) => kind !== 'unchanged'),
    [previous, current],
  )
  const texts = { value: current.bodyRaw, previousValue: previous.bodyRaw }
  const name = current.statusCode ?? t('코드 없음')
  return (
    <>
      {haveFieldsChanged && (
        <BodyFieldRowsDiff
          title={`${name} · ${t('응답 본문 필드')}`}
          rows={current.fields}
          previousRows={previous.fields}
          place={place}
        />
      )}
      {hasChanged(texts) && <RawTextDiff title={`${name} · ${t('응답 본문 원문')}`} {...texts} />}
    </>
  )
}
