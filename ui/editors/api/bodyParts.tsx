// What the request, the response and the error cards have in common.
import { Plus } from 'lucide-react'
import { BODY_FORMATS, type BodyFormat } from '../../../contract/api/rows.ts'
import { Button } from '../../core/components/Button.tsx'
import { SegmentedControl } from '../../core/components/SegmentedControl.tsx'
import { useRemoval } from '../../core/dialogs/useRemoval.ts'
import { bodyFormatLabel } from '../../core/display/documentLabels.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { moveFieldSubtree } from '../../model/rowTree.ts'
import { holdsMore, type XmlNode } from '../../model/xml/xmlNode.ts'
import { EditableFieldTable } from '../fieldTable/EditableFieldTable.tsx'
import type { BodyEditing } from './useBodyEditing.ts'

interface FormatChoiceProps {
  readonly format: BodyFormat
  /** The workspace works with XML, or the body holds some. */
  readonly knowsXml: boolean
  readonly onChange: (format: BodyFormat) => void
}

export function FormatChoice({ format, knowsXml, onChange }: FormatChoiceProps) {
  const t = useTranslator()
  const offered = BODY_FORMATS.filter((choice) => choice !== 'XML' || knowsXml || format === 'XML')
  return (
    <SegmentedControl
      label={t('본문 형식')}
      options={offered.map((value) => ({ value, label: bodyFormatLabel(value) }))}
      value={format}
      onChange={(choice) => choice !== format && onChange(choice)}
    />
  )
}

interface JsonBodyButtonsProps {
  readonly onPaste: () => void
  readonly onAdd: () => void
}

export function JsonBodyButtons({ onPaste, onAdd }: JsonBodyButtonsProps) {
  const t = useTranslator()
  return (
    <>
      <Button kind="ghost" onClick={onPaste}>
        {t('JSON 붙여넣기')}
      </Button>
      <Button icon={Plus} onClick={onAdd}>
        {t('필드 추가')}
      </Button>
    </>
  )
}

interface XmlBodyButtonsProps {
  /** Only a workspace that works with XML has samples. */
  readonly hasSample: boolean
  readonly sampleLabel: string
  /** The sample takes their place. */
  readonly nodes: readonly XmlNode[]
  readonly onSample: () => void
  readonly onPaste: () => void
}

export function XmlBodyButtons({
  hasSample,
  sampleLabel,
  nodes,
  onSample,
  onPaste,
}: XmlBodyButtonsProps) {
  const t = useTranslator()
  const remove = useRemoval()
  const held = nodes.some(holdsMore) ? t('XML 구조') : null
  return (
    <>
      {hasSample && (
        <Button kind="ghost" onClick={() => void remove(held, onSample)}>
          {sampleLabel}
        </Button>
      )}
      <Button kind="ghost" onClick={onPaste}>
        {t('XML 붙여넣기')}
      </Button>
    </>
  )
}

export function BodyFieldTable({ editing }: { readonly editing: BodyEditing }) {
  const t = useTranslator()
  const { fields, actions, keys, selectedId, addLastField } = editing
  return (
    <>
      <EditableFieldTable
        rows={fields}
        actions={actions}
        keys={keys}
        selectedId={selectedId}
        acceptsMove={({ movingId, targetId, side }) =>
          moveFieldSubtree(fields, movingId, targetId, side) !== fields
        }
      />
      <Button kind="ghost" icon={Plus} className="docs-api-add-field" onClick={addLastField}>
        {t('새 필드 추가')}
      </Button>
    </>
  )
}
