/** A longer text is parsed in the background, in steps of 100 ms. */
const LONGEST_TEXT = 200_000
/** Some 10,000 characters of a line are drawn at every key, at worst each as an element of its own. */
const LONGEST_LINE = 5_000

/** Whether the text can have its colours without a pause in typing. */
export function isColourable(text: string): boolean {
  return (
    text.length <= LONGEST_TEXT && text.split('\n').every((line) => line.length <= LONGEST_LINE)
  )
}
