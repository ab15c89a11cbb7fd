/** The list as it was when an edit changed no item of it: callers compare lists by identity. */
export function keepList<Item>(before: readonly Item[], after: readonly Item[]): readonly Item[] {
  const isSame =
    before.length === after.length && before.every((item, index) => item === after[index])
  return isSame ? before : after
}
