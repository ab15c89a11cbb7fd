/** An escape of any kind, so that the second sign of `\\` never begins one. */
const ESCAPE = /\\u[\da-fA-F]{4}(?:\\u[dD][c-fC-F][\da-fA-F]{2})?|\\./g
const VISIBLE = /^(?!["\\])[\p{L}\p{M}\p{N}\p{P}\p{S}]$/u

/** The same JSON for people: many servers escape every letter beyond ASCII, and each slash. */
export function withLetters(json: string): string {
  return json.replace(ESCAPE, (escaped) => {
    const character: string = JSON.parse(`"${escaped}"`)
    return VISIBLE.test(character) ? character : escaped
  })
}
