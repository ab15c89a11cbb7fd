import type { ParameterRowBody } from '../../../contract/api/rows.ts'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { FieldDefinitionTable } from '../fieldTable/FieldDefinitionTable.tsx'
import '../pane/subheading.css'

export type ParameterRows = readonly ParameterRowBody[]

export function ParameterTables({
  path,
  query,
}: Readonly<Record<'path' | 'query', ParameterRows>>) {
  useAppLanguage()
  return (
    <section className="docs-reading-parameters">
      <SectionTitle title={translate('파라미터')} />
      <ParameterTable title={translate('경로 파라미터')} rows={path} />
      <ParameterTable title={translate('쿼리 파라미터')} rows={query} />
    </section>
  )
}

interface ParameterTableProps {
  readonly title: string
  readonly rows: ParameterRows
}

/** One kind of parameters as a section of its own. */
export function ParameterSection({ title, rows }: ParameterTableProps) {
  return (
    <section className="docs-reading-parameter-section">
      <SectionTitle title={title} />
      <FieldDefinitionTable rows={rows} includeLength={false} />
    </section>
  )
}

function ParameterTable({ title, rows }: ParameterTableProps) {
  if (rows.length === 0) return null
  return (
    <>
      <h3 className="docs-subheading">{title}</h3>
      <FieldDefinitionTable rows={rows} includeLength={false} />
    </>
  )
}
