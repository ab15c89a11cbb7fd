import { hiddenValue, isSecretName } from '../../../core/screens/secretNames.ts'

const PRIVATE_PROPERTY =
  /token|password|secret|authorization|cookie|inviteUrl|clientIp|userAgent|username|email/i
const VALUE_PROPERTY = /value|example/i

/** A copy without credentials and personal data, and without the values of secret rows. */
export function maskSecretsForAi(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(maskSecretsForAi)
  if (typeof value !== 'object' || value === null) return value
  const { keyName, key } = value as { keyName?: unknown; key?: unknown }
  const isSecretRow = isSecretName(String(keyName ?? key ?? ''))
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name]) => !PRIVATE_PROPERTY.test(name))
      .map(([name, member]) => [
        name,
        isSecretRow && VALUE_PROPERTY.test(name) ? hiddenValue() : maskSecretsForAi(member),
      ]),
  )
}
