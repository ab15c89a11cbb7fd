import { hash } from 'node:crypto'

/** The sections by the names that people read, each with the members that it covers. */
type Sections<Content, Members extends Readonly<Record<string, keyof Content>>> = {
  readonly [Name in keyof Members]: {
    readonly members: readonly Members[Name][]
    /** What counts of each of them, where that is not all; `undefined` for nothing. */
    readonly count?: (
      content: Pick<Content, Members[Name]>,
    ) => Readonly<Record<Members[Name], unknown>>
  }
}

/** To be called as `comparisonOf<Content>()({ … })`. A member that no section covers is a type error. */
export function comparisonOf<Content extends object>() {
  return <const Members extends Readonly<Record<string, keyof Content>>>(
    sections: Sections<Content, Members> &
      Readonly<Record<Exclude<keyof Content, Members[keyof Members]>, 'in no section'>>,
  ) => {
    const complete: Sections<Content, Members> = sections
    return new Comparison<Content, keyof Members & string>(complete)
  }
}

interface Section<Content> {
  readonly members: readonly (keyof Content)[]
  readonly count?: (content: Content) => object
}

/**
 * Compares contents section by section, without keeping more of them than a short text. Those texts are stored:
 * whoever changes what counts in a section has them made anew (`schema/derived.ts`).
 */
export class Comparison<Content extends object, Name extends string> {
  readonly #sections: Readonly<Record<Name, Section<Content>>>

  constructor(sections: Readonly<Record<Name, Section<Content>>>) {
    this.#sections = sections
  }

  get sections(): readonly Name[] {
    return Object.keys(this.#sections) as Name[]
  }

  /** A short hash of each section. Two contents with the same fingerprint say the same. */
  fingerprint(content: Content): string {
    return this.sections
      .map((name) =>
        hash('sha1', comparable(counted(this.#sections[name], content)), 'base64url').slice(0, 12),
      )
      .join(' ')
  }

  /** The names of the sections in which two fingerprints differ. */
  changedSections(before: string, after: string): readonly Name[] {
    const earlier = before.split(' ')
    const later = after.split(' ')
    return this.sections.filter((_, index) => earlier[index] !== later[index])
  }

  /** The names of the sections to which the members belong. */
  sectionsOf(members: readonly (keyof Content)[]): readonly Name[] {
    return this.sections.filter((name) =>
      this.#sections[name].members.some((member) => members.includes(member)),
    )
  }
}

function counted<Content extends object>({ members, count }: Section<Content>, content: Content) {
  const counts = count ? count(content) : content
  const values: readonly unknown[] = members.map((member) => Reflect.get(counts, member))
  return values.length === 1 ? values[0] : values.filter((value) => value !== undefined)
}

/** Neither positions nor blanks around texts make a difference. */
function comparable(value: unknown): string {
  return JSON.stringify(value, (name, inner) => {
    if (name === 'sortOrder') return undefined
    return typeof inner === 'string' ? inner.trim() : inner
  })
}
