/** The attribute of a numbered list that begins with another number than 1, as a guide stores it. */
export function listStartAttribute(number: number): string {
  return Number.isInteger(number) && number > 1 && number < 1000 ? ` start="${number}"` : ''
}
