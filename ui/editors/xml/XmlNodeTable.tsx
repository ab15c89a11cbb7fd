import { NameText } from '../../core/components/BreakingText.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import {
  flattenXmlNodeRows,
  type XmlNodeRow,
  xmlKindLabel,
  xmlRowText,
} from '../../model/xml/nodeRows.ts'
import type { XmlNode } from '../../model/xml/xmlNode.ts'
import { indentStyle } from '../fieldTable/indent.ts'
import { ReadingTable, RequiredCell, TextCell } from '../fieldTable/ReadingTable.tsx'
import { RowBlocks } from '../fieldTable/RowBlocks.tsx'
import { XmlKind } from './XmlKind.tsx'
import './XmlNodeTable.css'

/** What a row has in place of an example or a description. */
const NOTHING = '-'

const MARK = 13
const CHIP_PADDING = 14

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
  const rows = flattenXmlNodeRows(nodes)
  const textsOf = (member: 'example' | 'description') =>
    rows.flatMap(({ [member]: text }) => (text === NOTHING ? [] : [{ text }]))
  const nodeTexts = rows.map(({ label, depth }) => ({
    text: label,
    depth,
    beside: depth > 0 ? MARK : 0,
  }))
  const kinds = rows.map(({ kind }) => ({ text: xmlKindLabel(kind), beside: CHIP_PADDING }))
  return (
    <ReadingTable
      label={translate('XML 구조')}
      className="docs-xml-table"
      columns={[
        { heading: translate('노드'), texts: nodeTexts, longestWord: 200 },
        { heading: translate('종류'), texts: kinds },
        { heading: translate('필수'), texts: [] },
        { heading: translate('반복'), texts: [] },
        { heading: translate('예시'), texts: textsOf('example'), isOftenLong: true },
        { heading: translate('설명'), texts: textsOf('description'), isProse: true },
      ]}
      bodies={
        <RowBlocks rows={rows} textOf={xmlRowText}>
          {(row) => <NodeRow key={row.id} row={row} />}
        </RowBlocks>
      }
    />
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
        <XmlKind kind={row.kind} />
      </td>
      {row.required ? <RequiredCell /> : <td className="is-empty">-</td>}
      {row.repeatable ? (
        <td data-column="repeatable" data-label={translate('반복')}>
          {translate('예')}
        </td>
      ) : (
        <td className="is-empty">-</td>
      )}
      <TextCell column="example" label={translate('예시')} text={textOf(row.example)} />
      <TextCell column="desc" label={translate('설명')} text={textOf(row.description)} />
    </tr>
  )
}

const textOf = (text: string) => (text === NOTHING ? '' : text)
