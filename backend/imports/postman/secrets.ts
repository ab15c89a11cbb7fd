const SECRET_NAME = /authorization|cookie|token|secret|api[-_ ]?key|password/i

/** Exports hold real credentials, and documents get published: those become placeholders. */
export function withoutSecret(name: string, value: string): string {
  if (!SECRET_NAME.test(name) || isPlaceholder(value)) return value
  const [, scheme = ''] = /^((?:Bearer|Basic) )/i.exec(value) ?? []
  return `${scheme}{${scheme ? 'token' : name}}`
}

/** A sample body without the texts of its secret members. */
export function withoutSecrets(sample: unknown): unknown {
  return JSON.parse(JSON.stringify(sample), (name, value) =>
    typeof value === 'string' && SECRET_NAME.test(name) && !isPlaceholder(value) ? '' : value,
  )
}

function isPlaceholder(value: string): boolean {
  return /^\s*((Bearer|Basic)\s*)?$/i.test(value.replace(/\{\{[^{}]*\}\}/g, ''))
}
