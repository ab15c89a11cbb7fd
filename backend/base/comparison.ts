import { hash } from 'node:crypto'

/**
 * Compares contents section by section, without keeping more of them than a short text. Those texts are stored:
 * whoever changes what counts in a section adds a step to the schema that makes them anew.
 */
export class Comparison<Content> {
  readonly #sections: Readonly<Record<string, (content: Content) => unknown>>

  /** The sections by the names that people read, each with what counts in it. */
  constructor(sections: Readonly<Record<string, (content: Content) => unknown>>) {
    this.#sections = sections
  }

  /** A short hash of each section. Two contents with the same fingerprint say the same. */
  fingerprint(content: Content): string {
    return Object.values(this.#sections)
      .map((section) => hash('sha1', comparable(section(content)), 'base64url').slice(0, 12))
      .join(' ')
  }

  /** The names of the sections in which two fingerprints differ. */
  changedSections(before: string, after: string): string[] {
    const earlier = before.split(' ')
    const later = after.split(' ')
    return Object.keys(this.#sections).filter((_, index) => earlier[index] !== later[index])
  }
}

/** Neither positions nor blanks around texts make a difference. */
function comparable(value: unknown): string {
  return JSON.stringify(value, (name, inner) => {
    if (name === 'sortOrder') return undefined
    return typeof inner === 'string' ? inner.trim() : inner
  })
}
