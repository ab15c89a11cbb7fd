import { isObject } from '../values.ts'

const SECRET_NAME = /authorization|cookie|token|secret|api[-_ ]?key|password/i

/** Exports hold real credentials, and documents get published: those become placeholders. */
export function withoutSecret(name: string, value: string): string {
  if (!SECRET_NAME.test(name) || isPlaceholder(value)) return value
  const [, scheme = ''] = /^((?:Bearer|Basic) )/i.exec(value) ?? []
  return `${scheme}{${scheme ? 'token' : name}}`
}

/** A sample body without the texts of its secret members. */
export function withoutSecrets(sample: unknown, name = ''): unknown {
  if (Array.isArray(sample)) return sample.map((item) => withoutSecrets(item, name))
  if (isObject(sample)) {
    return Object.fromEntries(
      Object.entries(sample).map(([member, value]) => [member, withoutSecrets(value, member)]),
    )
  }
  const isSecret = typeof sample === 'string' && SECRET_NAME.test(name) && !isPlaceholder(sample)
  return isSecret ? '' : sample
}

function isPlaceholder(value: string): boolean {
  return /^\s*((Bearer|Basic)\s*)?$/i.test(value.replace(/\{\{[^{}]*\}\}/g, ''))
}
