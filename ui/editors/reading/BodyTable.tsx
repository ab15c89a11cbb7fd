import { memo } from 'react'
import type { BodyFieldRowBody, BodyFormat } from '../../../contract/api/rows.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { parseXmlNodesOrEmpty } from '../../model/xml/storedXml.ts'
import { FieldDefinitionTable } from '../fieldTable/FieldDefinitionTable.tsx'
import { XmlNodeTable } from '../xml/XmlNodeTable.tsx'

interface BodyTableProps {
  readonly format: BodyFormat
  readonly raw: string
  readonly fields: readonly BodyFieldRowBody[]
  readonly emptyXmlText: string
}

/** The structure of a stored body, inside a card. Memoised: a message in the strip must not read its XML anew. */
export const BodyTable = memo(function BodyTable({
  format,
  raw,
  fields,
  emptyXmlText,
}: BodyTableProps) {
  useAppLanguage()
  return format === 'XML' ? (
    <XmlNodeTable nodes={parseXmlNodesOrEmpty(raw)} emptyLabel={emptyXmlText} />
  ) : (
    <FieldDefinitionTable rows={fields} />
  )
})
