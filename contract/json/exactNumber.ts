/** A JSON number that a double would change, such as a 19-digit id: it keeps its digits. */
export class ExactNumber {
  readonly digits: string

  constructor(digits: string) {
    this.digits = digits
  }

  /** For writers that know doubles only; `formatJson` writes the digits. */
  toJSON(): number {
    return Number(this.digits)
  }
}

/** The number that a JSON number text names; exact when a double would be another number. */
export function readJsonNumber(text: string): number | ExactNumber {
  const value = Number(text)
  const written = String(value)
  if (written === text) return value
  // So large a whole number is written with all its digits: they are others.
  if (/^-?\d{16,21}$/.test(text)) return new ExactNumber(text)
  return decimalOf(text) === decimalOf(written) ? value : new ExactNumber(text)
}

const JSON_NUMBER = /^-?(?:0|[1-9]\d*)(?:\.\d+)?(?:[eE][+-]?\d+)?$/

/** As it is written: an amount of "100.50" keeps its last digit. */
export function keepJsonNumber(text: string): number | ExactNumber {
  const value = Number(text)
  return String(value) === text ? value : new ExactNumber(text)
}

export function isJsonNumber(text: string): boolean {
  return JSON_NUMBER.test(text)
}

/** The number that people wrote in a text, as they wrote it; 0 when it is none. */
export function readNumberText(text: string): number | ExactNumber {
  if (isJsonNumber(text)) return keepJsonNumber(text)
  const value = Number(text)
  return Number.isFinite(value) ? value : 0
}

/** Equal numbers give equal texts, however they are written. */
function decimalOf(text: string): string {
  const parts = /^-?(\d+)(?:\.(\d+))?(?:e([+-]?\d+))?$/i.exec(text)
  if (!parts) return text
  const [, integer = '', fraction = '', exponent = '0'] = parts
  const digits = `${integer}${fraction}`.replace(/^0+/, '')
  // Without the look behind, each zero inside the digits would begin a search of its own.
  const significant = digits.replace(/(?<!0)0+$/, '')
  if (significant === '') return '0'
  return `${significant}e${Number(exponent) - fraction.length + digits.length - significant.length}`
}
