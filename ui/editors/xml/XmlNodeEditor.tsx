import { Trash2 } from 'lucide-react'
import { type CSSProperties, memo, useState } from 'react'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { MoveButtons } from '../../core/components/MoveButtons.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { moveXmlNode, removeXmlNode, updateXmlNode } from '../../model/xml/edit.ts'
import { countXmlRows, flattenXmlNodeRows, xmlRowText } from '../../model/xml/nodeRows.ts'
import type { XmlElement, XmlNode, XmlText } from '../../model/xml/xmlNode.ts'
import { CellInput, CellTextArea } from '../fieldTable/cells.tsx'
import { useDrawnNearby } from '../fieldTable/useDrawnNearby.ts'
import { XmlElementTools } from './XmlElementTools.tsx'
import { XmlKind } from './XmlKind.tsx'
import { XmlPartRows } from './XmlPartRows.tsx'
import { DescriptionCell, PrefixCell } from './xmlCells.tsx'
import { useCurrentNode, type XmlEditing } from './xmlEditing.ts'
import { xmlIndent } from './xmlIndent.ts'

/** Rows that are drawn in one go. */
const MOST_IN_BRANCH = 100

interface Level {
  readonly depth: number
  readonly isInBranch: boolean
  readonly advancedMode: boolean
  readonly editing: XmlEditing
}

interface NodeProps<Node extends XmlNode = XmlNode> extends Level {
  readonly node: Node
  readonly canMoveUp: boolean
  readonly canMoveDown: boolean
}

export function XmlNodeList({ nodes, ...level }: Level & { readonly nodes: readonly XmlNode[] }) {
  return nodes.map((node, index) => (
    <XmlNodeEditor
      key={node.id}
      {...level}
      node={node}
      canMoveUp={index > 0}
      canMoveDown={index < nodes.length - 1}
    />
  ))
}

/** A node with all that is in it. A long tree is drawn branch by branch, but what is added has to take the focus. */
const XmlNodeEditor = memo(function XmlNodeEditor(props: NodeProps) {
  const { node, isInBranch, editing } = props
  const [isBranch] = useState(
    () => !isInBranch && !editing.isJustAdded(node.id) && countXmlRows(node) <= MOST_IN_BRANCH,
  )
  return isBranch ? <Branch {...props} isInBranch /> : <DrawnNode {...props} />
})

/**
 * Drawn once the reader comes near, and a short tree at once. Both in the same `div`: what was drawn for paper alone
 * goes again, and the reader's coming is still watched for there.
 */
function Branch(props: NodeProps) {
  const [ahead, isDrawn] = useDrawnNearby<HTMLDivElement>(props.depth === 0)
  if (isDrawn) {
    return (
      <div>
        <DrawnNode {...props} />
      </div>
    )
  }
  const rows = flattenXmlNodeRows([props.node])
  return (
    <div ref={ahead} className="spec-xml-ahead" style={{ '--rows': rows.length } as CSSProperties}>
      {rows.map(xmlRowText).join('\n')}
    </div>
  )
}

function DrawnNode({ node, ...rest }: NodeProps) {
  if (node.kind !== 'element') return <TextRow {...rest} node={node} />
  const { depth, isInBranch, advancedMode, editing } = rest
  const inside = { depth: depth + 1, isInBranch, advancedMode, editing }
  return (
    <>
      <ElementRow {...rest} node={node} />
      <XmlPartRows {...inside} element={node} />
      <XmlNodeList {...inside} nodes={node.children} />
    </>
  )
}

function ElementRow(props: NodeProps<XmlElement>) {
  const t = useTranslator()
  const { node, depth, advancedMode, editing } = props
  const [isCurrent, currentHandlers] = useCurrentNode(editing)
  const set = (patch: Partial<XmlElement>) =>
    editing.edit((roots) =>
      updateXmlNode(roots, node.id, (old) => (old.kind === 'element' ? { ...old, ...patch } : old)),
    )
  const isBareRoot = depth === 0 && node.children.length === 0

  return (
    <div
      {...currentHandlers}
      className="spec-xml-node"
      data-row-id={node.id}
      data-current={isCurrent}
      style={xmlIndent(depth)}
    >
      <div className="spec-xml-row is-element">
        <div className="spec-xml-name">
          <XmlKind kind="element" className="spec-xml-kind" />
          {(advancedMode || node.nsPrefix.trim()) && (
            <XmlKind kind="namespace" short="NS" className="spec-xml-kind" />
          )}
          {advancedMode && (
            <PrefixCell value={node.nsPrefix} onChange={(nsPrefix) => set({ nsPrefix })} />
          )}
          <CellInput
            className="spec-xml-text"
            isCode
            data-xml-focus={node.id}
            label={t('태그 이름')}
            placeholder={advancedMode ? 'local_name' : t('태그 이름')}
            value={node.name}
            onChange={(name) => set({ name })}
          />
        </div>
        <DescriptionCell
          placeholder={t('노드 설명...')}
          value={node.description}
          onChange={(description) => set({ description })}
        />
        {advancedMode && (
          <div className="spec-xml-flags">
            <Checkbox
              className="spec-xml-flag"
              label={t('필수')}
              checked={node.required}
              onChange={(required) => set({ required })}
            />
            <Checkbox
              className="spec-xml-flag"
              label={t('반복')}
              checked={node.repeatable}
              onChange={(repeatable) => set({ repeatable })}
            />
          </div>
        )}
        <NodeEnd {...props} caption={`Depth ${depth}`} />
      </div>
      {(isCurrent || isBareRoot) && (
        <XmlElementTools element={node} advancedMode={advancedMode} editing={editing} />
      )}
    </div>
  )
}

function TextRow(props: NodeProps<XmlText>) {
  const t = useTranslator()
  const { node, depth, advancedMode, editing } = props
  const [isCurrent, currentHandlers] = useCurrentNode(editing)
  const set = (patch: Partial<Pick<XmlText, 'value' | 'description'>>) =>
    editing.edit((roots) =>
      updateXmlNode(roots, node.id, (old) => (old.kind === node.kind ? { ...old, ...patch } : old)),
    )
  const title = node.kind === 'text' ? t('본문 값 노드') : t('CDATA 노드')

  return (
    <div
      {...currentHandlers}
      className="spec-xml-node"
      data-row-id={node.id}
      data-current={isCurrent}
      style={xmlIndent(depth)}
    >
      <div className="spec-xml-row is-value">
        <div className="spec-xml-name">
          <XmlKind kind={node.kind} className="spec-xml-kind" />
          <CellTextArea
            className="spec-xml-text"
            isCode
            data-xml-focus={node.id}
            label={title}
            placeholder={node.kind === 'text' ? t('예: token-value') : t('예: 원문 XML 조각')}
            value={node.value}
            onChange={(value) => set({ value })}
          />
        </div>
        {advancedMode && (
          <DescriptionCell
            value={node.description}
            onChange={(description) => set({ description })}
          />
        )}
        <NodeEnd {...props} caption={title} />
      </div>
    </div>
  )
}

/** The caption gives way to the buttons while the row is pointed at or has the focus. */
function NodeEnd({
  node,
  canMoveUp,
  canMoveDown,
  editing,
  caption,
}: NodeProps & { readonly caption: string }) {
  const t = useTranslator()
  const { id } = node
  return (
    <div className="spec-xml-end">
      <span className="spec-xml-caption">{caption}</span>
      <span className="spec-xml-actions">
        <MoveButtons
          labels={{ up: t('위로 이동'), down: t('아래로 이동') }}
          canMoveUp={canMoveUp}
          canMoveDown={canMoveDown}
          onMove={(direction) => editing.edit((roots) => moveXmlNode(roots, id, direction))}
        />
        <IconButton
          size="xs"
          icon={Trash2}
          label={t('노드 삭제')}
          onClick={() => editing.remove(node, (roots) => removeXmlNode(roots, id))}
        />
      </span>
    </div>
  )
}
