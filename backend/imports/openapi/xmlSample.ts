import { LIST_ROW } from '../../../contract/api/jsonExample.ts'
import { sampleValueOf } from '../../../contract/api/sampleValue.ts'
import { parseExactJson } from '../../../contract/json/exactJson.ts'
import type { Branch, KeptBranch } from '../fields.ts'
import { listOf, textOf } from '../values.ts'

/** Writes a body as the editor would, so that saving it changes nothing. */
export function xmlSample(branches: readonly KeptBranch[]): string {
  return branches.flatMap(elementsOf).join('\n')
}

/** The lines of what stands for one row: a list may be several elements, or one around them. */
function elementsOf({ branch, members }: KeptBranch): readonly string[] {
  const { field, xml, itemXml } = branch
  // The row of a list in another has a name that no element can have.
  const fieldName = field.fieldName === LIST_ROW ? 'items' : field.fieldName
  const ownName = textOf(xml?.name) || fieldName
  if (field.type !== 'ARRAY') return element(ownName, members, sampleOf(field))
  const itemName = textOf(itemXml?.name) || fieldName
  const values = members.length > 0 ? [''] : valuesIn(field.exampleValue)
  const items = values.flatMap((value) => element(itemName, members, value))
  return xml?.wrapped === true ? around(ownName, '', items) : items
}

function element(name: string, members: readonly KeptBranch[], value: string): readonly string[] {
  const isAttribute = ({ branch }: KeptBranch) => branch.xml?.attribute === true
  const attributes = members.filter(isAttribute).map(({ branch: { field, xml } }) => {
    const attribute = xmlName(textOf(xml?.name) || field.fieldName)
    return ` ${attribute}="${escaped(sampleOf(field)).replaceAll('"', '&quot;')}"`
  })
  const children = members.filter((member) => !isAttribute(member)).flatMap(elementsOf)
  const start = attributes.join('')
  if (children.length > 0) return around(name, start, children)
  const written = xmlName(name)
  return [
    value === '' ? `<${written}${start} />` : `<${written}${start}>${escaped(value)}</${written}>`,
  ]
}

function around(name: string, attributes: string, lines: readonly string[]): readonly string[] {
  const written = xmlName(name)
  return [`<${written}${attributes}>`, ...lines.map((line) => `  ${line}`), `</${written}>`]
}

/** XML has no word for null. */
function sampleOf(field: Branch['field']): string {
  return sampleValueOf(field).replace(/^null$/, '')
}

/** At least one, so that the element is seen. */
function valuesIn(list: string): readonly string[] {
  const values = listOf(parseExactJson(list || '[]')).map(textOf)
  return values.length > 0 ? values : ['']
}

const xmlName = (name: string) =>
  name.replace(/[^\p{L}\p{N}_.-]/gu, '_').replace(/^(?![\p{L}_])/u, '_')

/** Without the characters that XML can't hold in any way. */
const escaped = (text: string) =>
  text
    .replace(/[^\t\n\r\u0020-\ud7ff\ue000-\ufffd\u{10000}-\u{10ffff}]/gu, '')
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
