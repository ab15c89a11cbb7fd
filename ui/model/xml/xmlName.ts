const NAME_START =
  'A-Z_a-z\\u00c0-\\u00d6\\u00d8-\\u00f6\\u00f8-\\u02ff\\u0370-\\u037d\\u037f-\\u1fff\\u200c\\u200d' +
  '\\u2070-\\u218f\\u2c00-\\u2fef\\u3001-\\ud7ff\\uf900-\\ufdcf\\ufdf0-\\ufffd\\u{10000}-\\u{effff}'
const NAME_REST = `${NAME_START}\\-.0-9\\u00b7\\u0300-\\u036f\\u203f\\u2040`

const FORBIDDEN = new RegExp(`[^${NAME_REST}]`, 'gu')
const FIRST_FORBIDDEN = new RegExp(`^[^${NAME_START}]`, 'u')
const PREFIX = new RegExp(`(?<=[</\\s])[${NAME_START}][${NAME_REST}]*(?=:)`, 'gu')

/** The text as an XML name: at most one prefix, "_" for what a name can't hold. */
export function toXmlName(text: string): string {
  const [prefix = '', ...rest] = text.split(':').filter((part) => part !== '')
  return rest.length > 0
    ? `${toNamePart(prefix)}:${toNamePart(rest.join('_'))}`
    : toNamePart(prefix)
}

/** All names in the text that may be namespace prefixes. */
export function possiblePrefixes(text: string): Set<string> {
  return new Set(text.match(PREFIX))
}

function toNamePart(text: string): string {
  return text.replace(FORBIDDEN, '_').replace(FIRST_FORBIDDEN, '_$&')
}
