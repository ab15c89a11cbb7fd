import { Plus } from 'lucide-react'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { addXmlAttribute, addXmlNamespace, appendXmlChild } from '../../model/xml/edit.ts'
import {
  createXmlAttribute,
  createXmlCdata,
  createXmlElement,
  createXmlNamespace,
  createXmlText,
  type XmlElement,
  type XmlNode,
} from '../../model/xml/xmlNode.ts'
import type { XmlEditing } from './xmlEditing.ts'

interface XmlElementToolsProps {
  readonly element: XmlElement
  readonly advancedMode: boolean
  readonly editing: XmlEditing
}

/** Under the element being edited: what can be added to it, and what it lacks so far. */
export function XmlElementTools({ element, advancedMode, editing }: XmlElementToolsProps) {
  const t = useTranslator()
  const addChild = (child: XmlNode) =>
    editing.add(child.id, (roots) => appendXmlChild(roots, element.id, child))
  function addAttribute() {
    const attribute = createXmlAttribute()
    editing.add(attribute.id, (roots) => addXmlAttribute(roots, element.id, attribute))
  }
  function addNamespace() {
    const namespace = createXmlNamespace()
    editing.add(namespace.id, (roots) => addXmlNamespace(roots, element.id, namespace))
  }
  const lacks = [
    advancedMode && element.namespaces.length === 0 && t('등록된 네임스페이스가 없습니다.'),
    advancedMode && element.attributes.length === 0 && t('등록된 속성이 없습니다.'),
    element.children.length === 0 &&
      t('아직 하위 노드가 없습니다. 하위 태그나 본문 값을 추가해 XML 구조를 완성해보세요.'),
  ].filter(Boolean)

  return (
    <div className="spec-xml-tools">
      <AddNodeButton
        label={t('하위 태그 추가')}
        onClick={() => addChild(createXmlElement('child'))}
      />
      <AddNodeButton label={t('본문 값 추가')} onClick={() => addChild(createXmlText())} />
      {advancedMode && (
        <>
          <AddNodeButton label={t('속성 추가')} onClick={addAttribute} />
          <AddNodeButton label={t('네임스페이스 추가')} onClick={addNamespace} />
          <AddNodeButton label={t('CDATA 추가')} onClick={() => addChild(createXmlCdata())} />
        </>
      )}
      {lacks.length > 0 && <p>{lacks.join(' ')}</p>}
    </div>
  )
}

function AddNodeButton({
  label,
  onClick,
}: {
  readonly label: string
  readonly onClick: () => void
}) {
  return (
    <button type="button" className="spec-xml-add" onClick={onClick}>
      <Plus />
      {label}
    </button>
  )
}
