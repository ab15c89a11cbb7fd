import { NameText } from '../../core/components/BreakingText.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { Table } from '../../core/components/Table.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import {
  flattenXmlNodeRows,
  type XmlNodeRow,
  xmlKindBadgeClass,
  xmlKindLabel,
} from '../../model/xml/nodeRows.ts'
import type { XmlNode } from '../../model/xml/xmlNode.ts'
import { indentStyle } from '../fieldTable/indent.ts'
import '../fieldTable/readingTable.css'
import './XmlNodeTable.css'

interface XmlNodeTableProps {
  readonly nodes: readonly XmlNode[]
  readonly emptyLabel?: string
}

/** The structure of an XML body, to read. */
export function XmlNodeTable({ nodes, emptyLabel }: XmlNodeTableProps) {
  useAppLanguage()
  if (nodes.length === 0) {
    return <EmptyState title={emptyLabel ?? translate('등록된 XML 노드가 없습니다.')} />
  }
  return (
    <Table
      label={translate('XML 구조')}
      className="docs-xml-table docs-reading-table"
      columns={[
        { key: 'node', title: translate('노드') },
        { key: 'kind', title: translate('종류'), width: '100px' },
        { key: 'required', title: translate('필수'), width: '48px' },
        { key: 'repeatable', title: translate('반복'), width: '48px' },
        { key: 'example', title: translate('예시'), width: '22%' },
        { key: 'description', title: translate('설명'), width: '24%' },
      ]}
    >
      {flattenXmlNodeRows(nodes).map((row) => (
        <NodeRow key={row.id} row={row} />
      ))}
    </Table>
  )
}

function NodeRow({ row }: { readonly row: XmlNodeRow }) {
  useAppLanguage()
  return (
    <tr style={indentStyle(row.depth)}>
      <td data-column="name">
        <span className="docs-xml-label" data-nested={row.depth > 0}>
          <code>
            <NameText name={row.label} />
          </code>
        </span>
      </td>
      <td data-column="type">
        <span className={xmlKindBadgeClass(row.kind)}>{xmlKindLabel(row.kind)}</span>
      </td>
      <FlagCell column="required" label={translate('필수')} isSet={row.required} />
      <FlagCell column="repeatable" label={translate('반복')} isSet={row.repeatable} />
      <TextCell column="example" label={translate('예시')} text={row.example} />
      <TextCell column="desc" label={translate('설명')} text={row.description} />
    </tr>
  )
}

interface CellProps {
  readonly column: string
  readonly label: string
}

function FlagCell({ column, label, isSet }: CellProps & { readonly isSet: boolean }) {
  useAppLanguage()
  if (!isSet) return <td className="is-empty">-</td>
  return (
    <td data-column={column} data-label={label}>
      {translate('예')}
    </td>
  )
}

function TextCell({ column, label, text }: CellProps & { readonly text: string }) {
  if (text === '-') return <td className="is-empty">-</td>
  return (
    <td className="docs-xml-text" data-column={column} data-label={label}>
      {column === 'example' ? <code>{text}</code> : text}
    </td>
  )
}
