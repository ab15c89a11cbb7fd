import { isSecretName } from '../../../../contract/api/secretNames.ts'
import { hiddenValue } from '../../../core/secrets/hiddenValue.ts'
import { maskTextForAi } from '../../../core/secrets/maskText.ts'

const PERSONAL_PROPERTY = /inviteUrl|clientIp|userAgent|username|email/i
const VALUE_PROPERTY = /value|example/i
const ADDRESS_OR_BODY = /(?:url|endpoint|bodyRaw)$/i

/** A copy without credentials and personal data, and without the values of secret rows. */
export function maskSecretsForAi(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(maskSecretsForAi)
  if (typeof value !== 'object' || value === null) return value
  const { keyName, key, fieldName } = value as Readonly<Record<string, unknown>>
  const isSecretRow = isSecretName(String(keyName ?? key ?? fieldName ?? ''))
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name]) => !isSecretName(name) && !PERSONAL_PROPERTY.test(name))
      .map(([name, member]) => [
        name,
        isSecretRow && VALUE_PROPERTY.test(name) ? hiddenValue() : maskProperty(name, member),
      ]),
  )
}

/** Addresses and example bodies carry their secrets inside the text. */
export function maskTextProperty(name: string, text: string, length = Infinity): string {
  return ADDRESS_OR_BODY.test(name) ? maskTextForAi(text, length) : text.slice(0, length)
}

function maskProperty(name: string, value: unknown): unknown {
  return typeof value === 'string' ? maskTextProperty(name, value) : maskSecretsForAi(value)
}
