import type { BodyFieldRowBody } from '../api/rows.ts'
import { XML_NOTE } from '../api/xmlNotes.ts'

// Opening and saving a document unchanged is no change: the editor makes the raw text of a JSON body anew, keeps
// no examples of what has children to show, and prints XML in its own way.

export function comparableFields(fields: readonly BodyFieldRowBody[]): readonly BodyFieldRowBody[] {
  return fields.map((row, index) =>
    comparableField(row, (fields[index + 1]?.depth ?? 0) > row.depth),
  )
}

export function comparableField(row: BodyFieldRowBody, hasChildren: boolean): BodyFieldRowBody {
  const isShownByChildren = row.type === 'OBJECT' || (row.type === 'ARRAY' && hasChildren)
  return isShownByChildren ? { ...row, exampleValue: '' } : row
}

/** Tags and texts without the way in which they are laid out and quoted. */
export function comparableXml(xml: string): string {
  return xml
    .split(/(<[^<>]*>)/)
    .map((part, index) => (index % 2 === 1 ? comparableTag(part) : part.trim()))
    .join('')
    .replace(/<([^\s<>/]+)( [^<>]*)?><\/\1>/g, '<$1$2/>')
    .replaceAll('&quot;', '"')
    .replaceAll('&apos;', "'")
}

/** The editor keeps neither the declaration nor comments, except those that hold descriptions and flags. */
function comparableTag(tag: string): string {
  if (tag.startsWith('<?xml')) return ''
  if (tag.startsWith('<!--')) return XML_NOTE.test(tag.slice(4, -3)) ? tag : ''
  return tag
    .replace(/\s+/g, ' ')
    .replace(/ ?= ?(["'])/g, '=$1')
    .replace(/='([^'"]*)'/g, '="$1"')
    .replace(/ (\/?>)$/, '$1')
}
