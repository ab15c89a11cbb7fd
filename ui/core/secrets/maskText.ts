import { isSecretName } from '../../../contract/api/secretNames.ts'
import { hiddenValue } from './hiddenValue.ts'

/**
 * An address, body or message without the values that have a secret name, then cut to `length`.
 * It reads no grammar, so a broken or shortened text is masked as well.
 */
export function maskTextForAi(text: string, length: number): string {
  const masked = /^\s*["[{]/.test(text) ? maskJson(text, length) : maskPlainText(text)
  return masked.slice(0, length)
}

const PASSWORD_BEFORE_HOST = /(\/\/[^\s/?#:]*):[^\s/?#]*@/g
const START_TAG = /<([\w:.-]+)(?:\s[^<>]*)?>/g
const END_TAG = /<\/([\w:.-]+)>/g
const ATTRIBUTE = /(?<![\w:.-])([\w:.-]+)(\s*=\s*)(?:"[^"]*"|'[^']*')/g
const PAIR_NAME = /(?:^|[?&#\n])([^=?&#\n]*)=/g
const MEMBER_NAME = /(["'])((?:(?!\1).)*)\1\s*:\s*/g

function maskPlainText(text: string): string {
  const withoutMembers = maskMembers(beginningOf(text)).replace(PASSWORD_BEFORE_HOST, '$1@')
  return maskPairs(maskElements(maskAttributes(withoutMembers)))
}

/** Far more than any prompt keeps of one text. Masking megabytes would hold up the page. */
const MOST_READ = 200_000

function beginningOf(text: string): string {
  if (text.length <= MOST_READ) return text
  // Without its "@", a password before a host would not be known as one.
  return text.slice(0, MOST_READ).replace(/\/\/[^\s/?#]*$/, '')
}

/** Of JSON that follows other text: an event of a stream, a server's warning, a guard line. */
function maskMembers(text: string): string {
  let masked = ''
  let copied = 0
  for (const { 0: whole, 2: name = '', index } of text.matchAll(MEMBER_NAME)) {
    if (index < copied || !isSecretName(name)) continue
    masked += `${text.slice(copied, index)}${whole}"${hiddenValue()}"`
    copied = endOfValue(text, index + whole.length)
  }
  return masked + text.slice(copied)
}

/** Of XML, with all that is in the element. One without an end is masked up to the next tag. */
function maskElements(text: string): string {
  const lastEnds = new Map(
    Array.from(text.matchAll(END_TAG), ({ 1: name, index }) => [name, index] as const),
  )
  const nextTag = /<[\w/]|$/g
  let masked = ''
  let copied = 0
  for (const { 0: tag, 1: name = '', index } of text.matchAll(START_TAG)) {
    if (index < copied || tag.endsWith('/>') || !isSecretName(name)) continue
    nextTag.lastIndex = index + tag.length
    masked += text.slice(copied, nextTag.lastIndex) + hiddenValue()
    const hasEnd = (lastEnds.get(name) ?? 0) > index
    copied = hasEnd ? text.indexOf(`</${name}>`, index) : (nextTag.exec(text)?.index ?? text.length)
  }
  return masked + text.slice(copied)
}

function maskAttributes(text: string): string {
  return text.replace(ATTRIBUTE, (whole, name: string, sign: string) =>
    isSecretName(name) ? `${name}${sign}"${hiddenValue()}"` : whole,
  )
}

/** Of a query or a form, also of an address that is itself a value. */
function maskPairs(text: string): string {
  const valueEnd = /[&\n]|$/g
  let masked = ''
  let copied = 0
  for (const { 0: whole, 1: name = '', index } of text.matchAll(PAIR_NAME)) {
    if (index < copied || /[<>]/.test(name) || !isSecretName(name)) continue
    valueEnd.lastIndex = index + whole.length
    masked += text.slice(copied, valueEnd.lastIndex) + hiddenValue()
    copied = valueEnd.exec(text)?.index ?? text.length
  }
  return masked + text.slice(copied)
}

/** What lies behind `length` is not looked at. */
function maskJson(text: string, length: number): string {
  const colon = /\s*:\s*/y
  let masked = ''
  let copied = 0
  for (let start = text.indexOf('"'); start >= 0; start = text.indexOf('"', copied)) {
    masked += maskPlainText(text.slice(copied, start))
    if (masked.length >= length) return masked
    copied = endOfString(text, start)
    const literal = text.slice(start, copied)
    colon.lastIndex = copied
    if (colon.test(text) && isSecretName(literal)) {
      masked += `${text.slice(start, colon.lastIndex)}"${hiddenValue()}"`
      copied = endOfValue(text, colon.lastIndex)
    } else {
      masked += maskString(literal, length)
    }
  }
  return masked + maskPlainText(text.slice(copied))
}

/** Servers like to repeat the address or the body that they were sent. */
function maskString(literal: string, length: number): string {
  if (!isSecretName(literal) && !literal.includes('@')) return literal
  try {
    return JSON.stringify(maskTextForAi(JSON.parse(literal), length))
  } catch {
    return maskPlainText(literal)
  }
}

function endOfValue(text: string, start: number): number {
  let depth = 0
  for (let index = start; index < text.length; index++) {
    const character = text.charAt(index)
    if (depth === 0 && ',]}\n'.includes(character)) return index
    if (character === '"' || character === "'") index = endOfString(text, index) - 1
    else if ('[{'.includes(character)) depth++
    else if (']}'.includes(character)) depth--
  }
  return text.length
}

/** No pattern: it would run out of stack on millions of escapes. */
function endOfString(text: string, start: number): number {
  const quote = text[start]
  let index = start + 1
  while (index < text.length && text[index] !== quote) index += text[index] === '\\' ? 2 : 1
  return index + 1
}
