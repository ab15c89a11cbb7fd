import { isSecretName } from '../../../contract/api/secretNames.ts'
import { translate } from '../language/translate.ts'

const LONGEST_HEADER_VALUE = 2000

/** What the assistant gets in the place of a secret. */
export function hiddenValue(): string {
  return translate('[보안상 숨김]')
}

export function maskHeaderValueForAi(name: string, value: string): string {
  return isSecretName(name) ? hiddenValue() : value.slice(0, LONGEST_HEADER_VALUE)
}
