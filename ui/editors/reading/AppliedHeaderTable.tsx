import { Badge } from '../../core/components/Badge.tsx'
import { Table } from '../../core/components/Table.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { AppliedHeader, HeaderSource } from '../../model/request/headers.ts'
import './AppliedHeaderTable.css'

type ShownHeader = Pick<AppliedHeader, 'key' | 'value' | 'description'> & {
  readonly source?: HeaderSource
}

const SOURCE_LABELS: Readonly<Record<HeaderSource, string>> = {
  category: '카테고리 공통 헤더::one',
  document: '문서 전용 헤더::one',
  override: '문서가 재정의',
}

/** The headers that a request is sent with, each with where it comes from if that is known. */
export function AppliedHeaderTable({ rows }: { readonly rows: readonly ShownHeader[] }) {
  useAppLanguage()
  if (rows.length === 0) return null
  return (
    <Table
      label={translate('적용 헤더')}
      className="docs-header-table"
      columns={[
        { key: 'key', title: translate('키'), width: '34%' },
        { key: 'value', title: translate('예시 값'), width: '24%' },
        { key: 'description', title: translate('설명') },
      ]}
    >
      {rows.map(({ key, value, description, source }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows hold no state, and keys may repeat
        <tr key={index}>
          <td>
            <span className="docs-header-key">
              <code>{key || '-'}</code>
              {source && (
                <Badge className={`docs-request-header-badge-${source}`}>
                  {translate(SOURCE_LABELS[source])}
                </Badge>
              )}
            </span>
          </td>
          <td className={value ? undefined : 'is-empty'}>{value ? <code>{value}</code> : '-'}</td>
          <td className={description ? undefined : 'is-empty'}>{description || '-'}</td>
        </tr>
      ))}
    </Table>
  )
}
