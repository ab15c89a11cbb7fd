import { Parser } from 'htmlparser2'
import { holdsSecretMember, isSecretName } from '../../../contract/api/secretNames.ts'
import { formatJson } from '../../../contract/json/exactJson.ts'
import { isNumber, isObject } from '../values.ts'
import { parseSample } from './samples.ts'

// Exports hold real credentials, and documents get published.

/** The value of a row, or a placeholder for it. */
export function withoutSecret(name: string, value: string): string {
  if (isPlaceholder(value)) return value
  if (!isSecretName(name)) return withoutInnerSecrets(value)
  const [, scheme = ''] = /^((?:Bearer|Basic) )/i.exec(value) ?? []
  return `${scheme}{${scheme ? 'token' : name}}`
}

/** For a text whose name tells of no secret: it may be a token, or hold some in any format. */
function withoutInnerSecrets(text: string): string {
  if (/^Bearer /i.test(text) && !isPlaceholder(text)) return 'Bearer {token}'
  if (/^\s*<[a-z?]/i.test(text)) return withoutXmlSecrets(text) ?? ''
  // In prose, braces hold no more than the name of a variable.
  return /(?<!\{)\{(?!\{|[^\s{}"':(]*\})/.test(text)
    ? withoutCodeSecrets(text)
    : withoutTextSecrets(text)
}

/** For prose, addresses and the line of a form: only what is a token, a login or a secret pair goes. */
export function withoutTextSecrets(text: string): string {
  return withoutTokens(text)
    .replace(/(?<!ssh)(:\/\/)[^\s/?#"'<>]*@/gi, '$1')
    .replace(/((?:^|[?&#])[^\s?&#=]+=)([^\s?&#="'<>][^\s?&#"'<>]*)/g, (pair, name, value) =>
      isSecretName(name) && !isPlaceholder(value) ? name : pair,
    )
}

/** For any text, also the path of an address: these tokens can be told by their beginning. */
export function withoutTokens(text: string): string {
  return text.replace(/(?<![\w-])eyJ[\w-]+\.[\w-]+\.[\w.-]*/g, '{token}')
}

/** JSON or GraphQL. A query, like broken JSON, loses all its values if anything in it has such a name. */
function withoutCodeSecrets(code: string): string {
  const sample = parseSample(code)
  if (sample !== undefined) {
    const shown = formatJson(withoutSecrets(sample), 0)
    return shown === formatJson(sample, 0) ? code : shown
  }
  if (!holdsSecretMember(code.replaceAll('(', ':'))) return withoutTextSecrets(code)
  return code.replace(
    /(?:"{3}.*?"{3}|"[^"\\\n]*(?:\\.[^"\\\n]*)*"?)(\s*:)?|(?<=:\s?)\d[\w.]*/gs,
    (whole, colon) => (colon || isPlaceholder(whole.replaceAll('"', '')) ? whole : '""'),
  )
}

/** A sample body without the texts and numbers of its secret members, and of all that lies in them. */
export function withoutSecrets(sample: unknown, secretName = ''): unknown {
  if (Array.isArray(sample)) return sample.map((item) => withoutSecrets(item, secretName))
  if (isObject(sample)) {
    // {"name": "password", "value": "…"}
    const { name: label = sample.key } = sample
    return Object.fromEntries(
      Object.entries(sample).map(([member, value]) => {
        const name = member === 'value' && typeof label === 'string' ? label : member
        return [member, withoutSecrets(value, secretName || (isSecretName(name) ? name : ''))]
      }),
    )
  }
  if (!secretName) return typeof sample === 'string' ? withoutInnerSecrets(sample) : sample
  if (typeof sample === 'string') return isPlaceholder(sample) ? sample : ''
  // "max_tokens" counts them.
  return isNumber(sample) && !/tokens$/i.test(secretName) ? 0 : sample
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
        const shown = isSecret && !isPlaceholder(value) ? '' : withoutTextSecrets(value)
        if (shown !== value) replace(parser.endIndex, `${name}="${shown}"`)
      },
      ontext(text) {
        // A CDATA section keeps its marks.
        const whole = xml.slice(parser.startIndex, parser.endIndex + 1)
        const inner = withoutInnerSecrets(text.replaceAll('<![CDATA[', ' '))
        const shown = open.at(-1) && !isPlaceholder(text) ? '' : whole.replace(text, () => inner)
        if (shown !== whole) replace(parser.endIndex + 1, shown)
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
