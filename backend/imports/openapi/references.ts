import { failure } from '../../base/errors.ts'
import { decoded, isObject, member, type Value } from '../values.ts'

const NOTHING: Value = {}

/** The object that a value leads to, and what stands beside the references on the way there. */
interface Followed {
  readonly target: Value | undefined
  readonly beside: Value
  /** The way ends in another file. */
  readonly isOuter?: true
}

const NOWHERE: Followed = { target: undefined, beside: NOTHING }
const OUTSIDE: Followed = { ...NOWHERE, isOuter: true }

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
  /** Thousands of examples may be compared with the same schemas. */
  readonly #peeked = new Map<Value, unknown>()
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

  follow(value: unknown): Followed {
    // Most schemas refer to nothing.
    if (!isObject(value)) return NOWHERE
    if (!isReference(value)) return { target: value, beside: NOTHING }
    const followed = this.#followed.get(value) ?? this.#walk(value)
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
      : NOWHERE
    for (const reference of way.reverse()) {
      const { $ref: _passed, ...beside } = reference
      if (end.target || end.isOuter) end = { ...end, beside: this.merge(end.beside, beside) }
      this.#followed.set(reference, end)
    }
    return end
  }

  /** Looks at what isn't going to be shown, so nobody has to hear that it lies in another file. */
  peek(value: unknown): Value | undefined {
    if (!isObject(value)) return undefined
    if (!isReference(value)) return value
    const target = this.#peeked.get(value) ?? this.#inside(value.$ref)
    this.#peeked.set(value, target)
    return isObject(target) ? target : undefined
  }

  #inside(reference: string): unknown {
    if (!reference.startsWith('#')) return undefined
    return reference
      .slice(1)
      .split('/')
      .slice(1)
      .map((part) => decoded(part).replaceAll('~1', '/').replaceAll('~0', '~'))
      .reduce<unknown>(
        (value, part) => (Array.isArray(value) ? value[Number(part)] : member(value, part)),
        this.#root,
      )
  }
}

type Reference = Value & { readonly $ref: string }

function isReference(value: unknown): value is Reference {
  return isObject(value) && typeof value.$ref === 'string'
}
