import { hiddenValue, isSecretName } from './secretNames.ts'

/**
 * An address, body or message without the values that have a secret name, then cut to `length`.
 * It reads no grammar, so a broken or shortened text is masked as well.
 */
export function maskTextForAi(text: string, length: number): string {
  const masked = /^\s*["[{]/.test(text) ? maskJson(text, length) : maskPlainText(text)
  return masked.slice(0, length)
}

const PASSWORD_BEFORE_HOST = /(\/\/[^\s/?#:]*):[^\s/?#]*@/g
const ELEMENT_TEXT = /<([\w:.-]+)(\s[^<>]*)?>(<!\[CDATA\[.*?(?:\]\]>|$)|[^<]+)/gs
const PAIR_NAME = /(?:^|[?&#\n])([^=?&#\n]*)=/g

function maskPlainText(text: string): string {
  return maskPairs(text.replace(PASSWORD_BEFORE_HOST, '$1@')).replace(
    ELEMENT_TEXT,
    (whole, name: string, attributes = '') =>
      isSecretName(name) ? `<${name}${attributes}>${hiddenValue()}` : whole,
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

const STRING = String.raw`"[^"\\]*(?:\\.[^"\\]*)*"?`

/** What lies behind `length` is not looked at. */
function maskJson(text: string, length: number): string {
  const strings = new RegExp(String.raw`(${STRING})(\s*:\s*)?`, 'gs')
  let masked = ''
  let copied = 0
  for (let found = strings.exec(text); found; found = strings.exec(text)) {
    const [whole, literal = '', colon] = found
    masked += text.slice(copied, found.index)
    if (masked.length >= length) return masked
    if (colon && isSecretName(literal)) {
      masked += `${whole}"${hiddenValue()}"`
      strings.lastIndex = endOfValue(text, strings.lastIndex)
    } else {
      masked += colon ? whole : maskString(literal, length)
    }
    copied = strings.lastIndex
  }
  return masked + text.slice(copied)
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
  const marks = new RegExp(String.raw`${STRING}|[[\]{},\n]`, 'gs')
  marks.lastIndex = start
  let depth = 0
  for (let found = marks.exec(text); found; found = marks.exec(text)) {
    const [mark] = found
    if (mark === '{' || mark === '[') depth++
    else if (depth === 0 && !mark.startsWith('"')) return found.index
    else if (mark === '}' || mark === ']') depth--
    if (depth === 0) return marks.lastIndex
  }
  return text.length
}
