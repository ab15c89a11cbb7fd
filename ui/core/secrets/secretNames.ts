import { translate } from '../language/translate.ts'

const SECRET = 'authorization|cookie|api[-_]?key|token|secret|password'
const SECRET_NAME = new RegExp(SECRET, 'i')
/** Limited, since a text of megabytes may repeat the word without an end. */
const REST_OF_NAME = String.raw`(?:[^"'\\\n]{0,200}\\*["']|[\w.%\][-]{0,200})`
const SECRET_MEMBER = new RegExp(
  String.raw`<[\w:.-]*(?:${SECRET})|(?:${SECRET})${REST_OF_NAME}\s*[:=]`,
  'i',
)
const LONGEST_HEADER_VALUE = 2000

/** Whether a header, parameter or member of this name holds a secret. */
export function isSecretName(name: string): boolean {
  return SECRET_NAME.test(name)
}

/** Whether a body of any format, also a broken one, has an element, attribute or member of such a name. */
export function holdsSecretMember(body: string): boolean {
  return SECRET_MEMBER.test(body)
}

/** What the assistant gets in the place of a secret. */
export function hiddenValue(): string {
  return translate('[보안상 숨김]')
}

export function maskHeaderValueForAi(name: string, value: string): string {
  return isSecretName(name) ? hiddenValue() : value.slice(0, LONGEST_HEADER_VALUE)
}
