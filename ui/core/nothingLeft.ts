/**
 * For readers that treat every member of a record: they take all out, and hand over the rest.
 *
 *     const { title, fields, ...others } = document
 *     nothingLeft(others)
 *
 * Whoever adds a member to the record gets a type error there, and the linter names one that is taken out but not
 * used. What a reader leaves out on purpose, it leaves out by an `Omit` that says why.
 */
export function nothingLeft(_others: Readonly<Record<string, never>>): void {}
