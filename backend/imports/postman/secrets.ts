import { Parser } from 'htmlparser2'
import { isSecretName } from '../../../contract/api/secretNames.ts'
import { isNumber, isObject } from '../values.ts'

// Exports hold real credentials, and documents get published.

/** The value of a row, or a placeholder for it. */
export function withoutSecret(name: string, value: string): string {
  if (isPlaceholder(value)) return value
  if (!isSecretName(name)) return withoutInnerSecrets(value)
  const [, scheme = ''] = /^((?:Bearer|Basic) )/i.exec(value) ?? []
  return `${scheme}{${scheme ? 'token' : name}}`
}

/** An address without the name and password of whoever calls it. */
export function withoutLogin(address: string): string {
  return address.replace(/^([a-z]+:\/\/)?[^/?#]*@/i, '$1')
}

/** For a value whose name tells of no secret: a token may say itself what it is, and an address may hold some. */
function withoutInnerSecrets(value: string): string {
  if (/^Bearer /i.test(value) && !isPlaceholder(value)) return 'Bearer {token}'
  if (!/^https?:\/\//i.test(value)) return value
  return withoutLogin(value).replace(/([?&#][^?&#=]+=)([^?&#]+)/g, (pair, name, inner) =>
    isSecretName(name) && !isPlaceholder(inner) ? name : pair,
  )
}

/** A sample body without the texts and numbers of its secret members, and of all that lies in them. */
export function withoutSecrets(sample: unknown, name = ''): unknown {
  if (Array.isArray(sample)) return sample.map((item) => withoutSecrets(item, name))
  if (isObject(sample)) {
    return Object.fromEntries(
      Object.entries(sample).map(([member, value]) => [
        member,
        withoutSecrets(value, isSecretName(name) ? name : member),
      ]),
    )
  }
  if (typeof sample === 'string') {
    if (!isSecretName(name)) return withoutInnerSecrets(sample)
    return isPlaceholder(sample) ? sample : ''
  }
  if (!isSecretName(name)) return sample
  // "max_tokens" counts them.
  return isNumber(sample) && !/tokens$/i.test(name) ? 0 : sample
}

/** More than anybody writes. The parser would need minutes for a million. */
const MOST_LEVELS = 1000

/** The same for XML, which keeps its elements and all other attributes. Null for what is nested without end. */
export function withoutXmlSecrets(xml: string): string | null {
  /** For each open element, whether what lies in it is secret. */
  const open: boolean[] = []
  let kept = ''
  let copied = 0
  const replace = (end: number, text: string) => {
    kept += xml.slice(copied, parser.startIndex) + text
    copied = end
  }
  const parser = new Parser(
    {
      onopentagname(name) {
        open.push(open.at(-1) === true || isSecretName(name))
        if (open.length > MOST_LEVELS) parser.pause()
      },
      onattribute(name, value) {
        const isSecret = isSecretName(name) || (open.at(-1) && /^value$/i.test(name))
        if (isSecret && !isPlaceholder(value)) replace(parser.endIndex, `${name}=""`)
      },
      ontext(text) {
        const shown = open.at(-1) && !isPlaceholder(text) ? '' : withoutInnerSecrets(text)
        if (shown !== text) replace(parser.endIndex + 1, shown)
      },
      oncomment(text) {
        // None can lie in another: thousands of beginnings would else be read in each other.
        const inner = withoutXmlSecrets(text.replaceAll('<!--', ' '))
        replace(parser.endIndex + 1, open.at(-1) || inner === null ? '' : `<!--${inner}-->`)
      },
      onclosetag: () => open.pop(),
    },
    { xmlMode: true, decodeEntities: false },
  )
  parser.end(xml)
  return open.length > MOST_LEVELS ? null : kept + xml.slice(copied)
}

function isPlaceholder(value: string): boolean {
  return /^\s*((Bearer|Basic)\s*)?$/i.test(value.replace(/\{\{[^{}]*\}\}/g, ''))
}
