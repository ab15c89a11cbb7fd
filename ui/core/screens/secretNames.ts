import { translate } from '../language/translate.ts'

const SECRET_NAME = /authorization|cookie|api[-_]?key|token|secret|password/i
const LONGEST_HEADER_VALUE = 2000

/** Whether a header, parameter or member of this name holds a secret. */
export function isSecretName(name: string): boolean {
  return SECRET_NAME.test(name)
}

/** What the assistant gets in the place of a secret. */
export function hiddenValue(): string {
  return translate('[보안상 숨김]')
}

export function maskHeaderValueForAi(name: string, value: string): string {
  return isSecretName(name) ? hiddenValue() : value.slice(0, LONGEST_HEADER_VALUE)
}
