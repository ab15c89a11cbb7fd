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
import { xmlIndent } from './xmlIndent.ts'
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
      className="docs-xml-table ui-stacked-rows"
      columns={[
        { key: 'node', title: translate('노드') },
        { key: 'kind', title: translate('종류'), width: '100px' },
        { key: 'required', title: translate('필수'), width: '48px' },
        { key: 'repeatable', title: translate('반복'), width: '48px' },
        { key: 'example', title: translate('예시'), width: '24%' },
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
    <tr>
      <td>
        <span className="docs-xml-label" style={xmlIndent(row.depth)} data-nested={row.depth > 0}>
          <code>{row.label}</code>
        </span>
      </td>
      <td>
        <span className={xmlKindBadgeClass(row.kind)}>{xmlKindLabel(row.kind)}</span>
      </td>
      <FlagCell label={translate('필수')} isSet={row.required} />
      <FlagCell label={translate('반복')} isSet={row.repeatable} />
      <TextCell label={translate('예시')} text={row.example} isCode />
      <TextCell text={row.description} />
    </tr>
  )
}

function FlagCell({ label, isSet }: { readonly label: string; readonly isSet: boolean }) {
  useAppLanguage()
  if (!isSet) return <td className="is-empty">-</td>
  return <td data-label={label}>{translate('예')}</td>
}

interface TextCellProps {
  readonly label?: string
  readonly text: string
  readonly isCode?: boolean
}

function TextCell({ label, text, isCode = false }: TextCellProps) {
  if (text === '-') return <td className="is-empty">-</td>
  return (
    <td className="docs-xml-text" data-label={label}>
      {isCode ? <code>{text}</code> : text}
    </td>
  )
}
