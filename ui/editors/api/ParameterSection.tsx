import { Plus } from 'lucide-react'
import { memo } from 'react'
import { PARAMETER_TYPES } from '../../../contract/api/rows.ts'
import { Button } from '../../core/components/Button.tsx'
import { Count } from '../../core/components/Count.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { ParameterEditRow } from '../../model/rows.ts'
import type { Change } from '../editing.ts'
import { EditableFieldTable } from '../fieldTable/EditableFieldTable.tsx'
import { Subhead } from './sectionParts.tsx'
import { type ParameterKind, useParameterRows } from './useParameterRows.ts'

interface ParameterSectionProps extends Pick<DocumentForm, 'pathParams' | 'queryParams'> {
  readonly id: string
  readonly change: Change<DocumentForm>
}

export const ParameterSection = memo(function ParameterSection({
  id,
  pathParams,
  queryParams,
  change,
}: ParameterSectionProps) {
  const t = useTranslator()
  return (
    <section id={id} aria-label={t('파라미터')}>
      <ParameterList kind="path" rows={pathParams} change={change} />
      <ParameterList kind="query" rows={queryParams} change={change} />
    </section>
  )
})

interface ParameterListProps {
  readonly kind: ParameterKind
  readonly rows: readonly ParameterEditRow[]
  readonly change: Change<DocumentForm>
}

function ParameterList({ kind, rows, change }: ParameterListProps) {
  const t = useTranslator()
  const { keys, actions } = useParameterRows(kind, change)
  const isPath = kind === 'path'
  return (
    <div className="docs-api-part">
      <Subhead
        title={isPath ? t('경로 파라미터') : t('쿼리 파라미터')}
        badge={isPath && <Count value={rows.length} />}
      >
        <Button icon={Plus} onClick={() => actions.addAfter('', 'name')}>
          {isPath ? t('경로 추가') : t('파라미터 추가')}
        </Button>
      </Subhead>
      <EditableFieldTable
        rows={rows}
        actions={actions}
        keys={keys}
        types={PARAMETER_TYPES}
        includeLength={false}
      />
    </div>
  )
}
