import { X } from 'lucide-react'
import { Checkbox } from '../../core/components/Checkbox.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import {
  removeXmlAttribute,
  removeXmlNamespace,
  updateXmlAttribute,
  updateXmlNamespace,
} from '../../model/xml/edit.ts'
import type { XmlAttribute, XmlElement, XmlNamespace } from '../../model/xml/xmlNode.ts'
import { CellInput } from '../fieldTable/cells.tsx'
import { DescriptionCell, PrefixCell } from './xmlCells.tsx'
import type { XmlEditing } from './xmlEditing.ts'
import { xmlIndent } from './xmlIndent.ts'

interface XmlPartRowsProps {
  readonly element: XmlElement
  readonly depth: number
  readonly advancedMode: boolean
  readonly editing: XmlEditing
}

/** The namespaces and attributes of an element, as rows under it. */
export function XmlPartRows(props: XmlPartRowsProps) {
  const { namespaces, attributes } = props.element
  return (
    <>
      {namespaces.map((part, index) => (
        <NamespaceRow key={part.id} {...props} part={part} isFirst={index === 0} />
      ))}
      {attributes.map((part, index) => (
        <AttributeRow key={part.id} {...props} part={part} isFirst={index === 0} />
      ))}
    </>
  )
}

interface PartProps<Part> extends XmlPartRowsProps {
  readonly part: Part
  /** Only the first row of a kind says what it is. */
  readonly isFirst: boolean
}

function NamespaceRow({ element, part, isFirst, depth, editing }: PartProps<XmlNamespace>) {
  const t = useTranslator()
  const set = (patch: Partial<XmlNamespace>) =>
    editing.edit((roots) =>
      updateXmlNamespace(roots, element.id, part.id, (old) => ({ ...old, ...patch })),
    )
  return (
    <div className="spec-xml-node" data-row-id={part.id} style={xmlIndent(depth)}>
      <div className="spec-xml-row is-namespace">
        <div className="spec-xml-name">
          <span className="spec-xml-label">{isFirst && t('네임스페이스')}</span>
          <PrefixCell
            data-xml-focus={part.id}
            label={t('네임스페이스 접두사')}
            placeholder="soapenv"
            value={part.prefix}
            onChange={(prefix) => set({ prefix })}
          />
          <CellInput
            className="spec-xml-text"
            isCode
            label={t('네임스페이스 URI')}
            placeholder="http://schemas.xmlsoap.org/soap/envelope/"
            value={part.uri}
            onChange={(uri) => set({ uri })}
          />
        </div>
        <DescriptionCell
          value={part.description}
          onChange={(description) => set({ description })}
        />
        <PartEnd
          label={t('네임스페이스 삭제')}
          onRemove={() =>
            editing.remove(part, (roots) => removeXmlNamespace(roots, element.id, part.id))
          }
        />
      </div>
    </div>
  )
}

function AttributeRow({
  element,
  part,
  isFirst,
  depth,
  advancedMode,
  editing,
}: PartProps<XmlAttribute>) {
  const t = useTranslator()
  const set = (patch: Partial<XmlAttribute>) =>
    editing.edit((roots) =>
      updateXmlAttribute(roots, element.id, part.id, (old) => ({ ...old, ...patch })),
    )
  const valueCell = (
    <CellInput
      className="spec-xml-text"
      isCode
      label={t('예시 값')}
      placeholder={t('예시 값')}
      value={part.value}
      onChange={(value) => set({ value })}
    />
  )
  return (
    <div className="spec-xml-node" data-row-id={part.id} style={xmlIndent(depth)}>
      <div className="spec-xml-row is-attribute">
        <div className="spec-xml-name">
          <span className="spec-xml-label">{isFirst && t('속성::xml')}</span>
          {advancedMode && (
            <PrefixCell value={part.nsPrefix} onChange={(nsPrefix) => set({ nsPrefix })} />
          )}
          <CellInput
            className="spec-xml-text"
            isCode
            data-xml-focus={part.id}
            label={t('속성 이름')}
            placeholder="attribute_name"
            value={part.name}
            onChange={(name) => set({ name })}
          />
          {advancedMode && valueCell}
        </div>
        {advancedMode ? (
          <>
            <DescriptionCell
              value={part.description}
              onChange={(description) => set({ description })}
            />
            <div className="spec-xml-flags">
              <Checkbox
                className="spec-xml-flag"
                label={t('필수')}
                checked={part.required}
                onChange={(required) => set({ required })}
              />
            </div>
          </>
        ) : (
          valueCell
        )}
        <PartEnd
          label={t('속성 삭제')}
          onRemove={() =>
            editing.remove(part, (roots) => removeXmlAttribute(roots, element.id, part.id))
          }
        />
      </div>
    </div>
  )
}

function PartEnd({ label, onRemove }: { readonly label: string; readonly onRemove: () => void }) {
  return (
    <div className="spec-xml-end">
      <IconButton size="xs" icon={X} label={label} onClick={onRemove} />
    </div>
  )
}
