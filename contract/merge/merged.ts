import type { Outcome } from './sides.ts'

export interface Merged<Content> {
  readonly content: Content
  /** The members in which something of `mine` took the place of a change of `theirs`. */
  readonly replaced: readonly (keyof Content)[]
}

export type Parts<Content> = { readonly [Name in keyof Content]: Outcome<Content[Name]> }

/** A content of its merged members, each of which has to be there. */
export function together<Content extends object>(
  theirs: Content,
  parts: Parts<Content>,
): Merged<Content> {
  const names = Object.keys(parts) as (keyof Content)[]
  return {
    content: { ...theirs, ...Object.fromEntries(names.map((name) => [name, parts[name].value])) },
    replaced: names.filter((name) => parts[name].hasReplaced),
  }
}
