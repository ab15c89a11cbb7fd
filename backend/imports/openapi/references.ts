import { failure } from '../../base/errors.ts'
import { decoded, isObject, listOf, member, type Value } from '../values.ts'

const NOTHING: Value = {}

/** The object or list that a value leads to, and what stands beside the references on the way there. */
interface Followed {
  readonly target: Value | undefined
  readonly entries?: readonly unknown[]
  readonly beside: Value
  /** The way ends in another file. */
  readonly isOuter?: true
}

const NOWHERE: Followed = { target: undefined, beside: NOTHING }
const OUTSIDE: Followed = { ...NOWHERE, isOuter: true }

/** Stands for what lies in another file: a reference that leads out of this one. */
const ELSEWHERE: Reference = { $ref: 'elsewhere' }

/** Nearly all schemas say less beside their properties; copying that much takes no time. */
const FEW_MEMBERS = 50
/** Real files come to some thousands. */
const MOST_COPIED = 100_000

/** Follows `$ref` inside one file. Nothing outside it is ever read. */
export class References {
  readonly #root: unknown
  readonly #onOuter: () => void
  /** Most schemas are asked for many times, and a way may be thousands of references long. */
  readonly #followed = new Map<Value, Followed>()
  #copied = 0
  /** How often something led out of the file. */
  outerCount = 0

  constructor(root: unknown, onOuter: () => void) {
    this.#root = root
    this.#onOuter = onOuter
  }

  /** The object that a value is or leads to; members beside the `$ref` win. */
  resolve(value: unknown): Value | undefined {
    const { target, beside } = this.follow(value)
    return target && this.merge(target, beside)
  }

  /** The members of a group, such as all paths, as far as they lie in this file. */
  members(group: unknown): Value {
    const { target = NOTHING, beside } = this.follow(group)
    return this.merge(target, beside)
  }

  /** The entries of a list, as far as they lie in this file: all of it may be a reference. */
  list(value: unknown): readonly unknown[] {
    return isReference(value) ? (this.follow(value).entries ?? []) : listOf(value)
  }

  follow(value: unknown): Followed {
    // Most schemas refer to nothing.
    if (!isObject(value)) return NOWHERE
    if (!isReference(value)) return { target: value, beside: NOTHING }
    const followed = this.#end(value)
    if (followed.isOuter) this.tellOuter()
    return followed
  }

  /** What is read once and used often has to tell each time that a part of it lies in another file. */
  tellOuter() {
    this.outerCount += 1
    this.#onOuter()
  }

  /** The members of both, of which the later ones win. */
  merge(earlier: Value, later: Value): Value {
    const added = Object.keys(later).length
    if (added === 0) return earlier
    this.countCopied(Object.keys(earlier).length + added)
    return { ...earlier, ...later }
  }

  /** Ends the import of a file that has the same thousands of members copied again and again, which takes minutes. */
  countCopied(members: number) {
    if (members > FEW_MEMBERS) this.#copied += members
    if (this.#copied > MOST_COPIED) throw failure('TOO_LARGE')
  }

  #end(reference: Reference): Followed {
    return this.#followed.get(reference) ?? this.#walk(reference)
  }

  #walk(start: Reference): Followed {
    const way: Reference[] = []
    let next: unknown = start
    while (isReference(next) && !this.#followed.has(next)) {
      const isInside = next.$ref.startsWith('#')
      // Whoever comes by here again walks in a circle.
      this.#followed.set(next, isInside ? NOWHERE : OUTSIDE)
      way.push(next)
      if (isInside) next = this.#inside(next.$ref)
    }
    let end = isObject(next)
      ? (this.#followed.get(next) ?? { target: next, beside: NOTHING })
      : { ...NOWHERE, entries: listOf(next) }
    for (const reference of way.reverse()) {
      const { $ref: _passed, ...beside } = reference
      if (end.target || end.isOuter) end = { ...end, beside: this.merge(end.beside, beside) }
      this.#followed.set(reference, end)
    }
    return end
  }

  /** Looks at what isn't going to be shown, so nobody has to hear that it lies in another file. */
  peek(value: unknown): Value | undefined {
    if (isReference(value)) return this.#end(value).target
    return isObject(value) ? value : undefined
  }

  #inside(reference: string): unknown {
    if (!reference.startsWith('#')) return undefined
    const parts = reference.slice(1).split('/').slice(1)
    return this.at(parts.map((part) => decoded(part).replaceAll('~1', '/').replaceAll('~0', '~')))
  }

  /** What the file has there. When all schemas lie in another one, so does each. */
  at(way: readonly string[]): unknown {
    return way.reduce<unknown>((value, part) => {
      const found = Array.isArray(value) ? value[Number(part)] : member(value, part)
      if (found !== undefined || !isReference(value)) return found
      const { target, beside, isOuter } = this.#end(value)
      return member(beside, part) ?? (isOuter ? ELSEWHERE : member(target, part))
    }, this.#root)
  }
}

type Reference = Value & { readonly $ref: string }

function isReference(value: unknown): value is Reference {
  return isObject(value) && typeof value.$ref === 'string'
}
