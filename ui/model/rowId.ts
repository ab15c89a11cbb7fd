const SUFFIX_LENGTH = 6
const SUFFIX_COUNT = 36 ** SUFFIX_LENGTH
/** Has no factor in common with the count, so that every suffix comes once before any comes again. */
const STRIDE = 1_345_325_477

let suffix = Math.floor(Math.random() * SUFFIX_COUNT)

/**
 * A new id for a row, card or node of an editor.
 *
 * Independent random suffixes would repeat: a large body gets all its ids within a millisecond.
 */
export function makeRowId(prefix: string): string {
  suffix = (suffix + STRIDE) % SUFFIX_COUNT
  return `${prefix}-${Date.now()}-${suffix.toString(36).padStart(SUFFIX_LENGTH, '0')}`
}
