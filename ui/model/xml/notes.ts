// Descriptions and flags travel in the stored XML text as comments of the form `XML_NOTE`.
import { XML_NOTE } from '../../../contract/api/xmlNotes.ts'

export interface XmlDocumentation {
  readonly description: string
  readonly required?: boolean
  readonly repeatable?: boolean
}

export interface XmlNote extends Required<XmlDocumentation> {
  readonly subject: string
}

export type XmlNoteSubject =
  `${'element' | 'attribute' | 'namespace'} ${string}` | 'text' | 'CDATA section'

export const TEXT_SUBJECTS = { text: 'text', cdata: 'CDATA section' } as const

/** The comment, or nothing where there is nothing to say. */
export function writeXmlNote(
  subject: XmlNoteSubject,
  { description, required, repeatable }: XmlDocumentation,
): string {
  const flags = [required && 'required', repeatable && 'repeatable'].filter(Boolean).join(' and ')
  const text = description.trim()
  const statement = `${flags && ` is ${flags}`}${text && `: ${text}`}`
  return statement && `<!-- The ${escapeNote(subject + statement)} -->`
}

/** What a comment says, given without its brackets; null for a comment of somebody else. */
export function readXmlNote(comment: string): XmlNote | null {
  const { subject, flags = '', description = '' } = XML_NOTE.exec(comment)?.groups ?? {}
  if (!subject) return null
  return {
    subject: unescapeNote(subject),
    description: unescapeNote(description),
    required: flags.includes('required'),
    repeatable: flags.includes('repeatable'),
  }
}

/** A stored body as it is shown as an example, copied and sent. */
export function withoutXmlNotes(text: string): string {
  return replaceNotes(text, () => '')
}

/** A stored body as a comparison shows it: the descriptions read as they were typed. */
export function withReadableXmlNotes(text: string): string {
  return replaceNotes(text, unescapeNote)
}

function replaceNotes(text: string, replace: (markup: string) => string): string {
  return text.replace(CDATA_OR_COMMENT, (markup, comment?: string) =>
    comment !== undefined && XML_NOTE.test(comment) ? replace(markup) : markup,
  )
}

/** What is never closed reaches to the end, or each opening would begin a search of its own. */
const CDATA_OR_COMMENT = /<!\[CDATA\[.*?(?:\]\]>|$)|<!--(?:(.*?)-->\s*|.*)/gs

const ESCAPES = new Map([
  ['&', '&amp;'],
  ['<', '&lt;'],
  ['>', '&gt;'],
  ['-', '&#45;'],
  ['\n', '&#10;'],
])
const CHARACTERS = new Map(Array.from(ESCAPES, ([character, entity]) => [entity, character]))

/** No more than must be, since people read it: "R&D" and a single hyphen stay. */
function escapeNote(text: string): string {
  return text.replace(/&(?=#?\w+;)|(?<=-)-|[<>\n]/g, (found) => ESCAPES.get(found) ?? found)
}

function unescapeNote(text: string): string {
  return text.replace(/&#?\w+;/g, (found) => CHARACTERS.get(found) ?? found)
}
