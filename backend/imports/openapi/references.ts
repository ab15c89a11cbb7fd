import { isObject, member, type Value } from '../values.ts'

const NOTHING: Value = {}

/** Follows `$ref` inside one file. Nothing outside it is ever read. */
export class References {
  readonly #root: unknown
  readonly #onOuter: () => void
  /** How often something led out of the file. */
  outerCount = 0

  constructor(root: unknown, onOuter: () => void) {
    this.#root = root
    this.#onOuter = onOuter
  }

  /** The object that a value is or leads to; members beside the `$ref` win. */
  resolve(value: unknown): Value | undefined {
    const { target, beside } = this.follow(value)
    return target && Object.keys(beside).length > 0 ? { ...target, ...beside } : target
  }

  follow(value: unknown): { readonly target: Value | undefined; readonly beside: Value } {
    // Most schemas refer to nothing, and each is asked for many times.
    if (!isObject(value)) return { target: undefined, beside: NOTHING }
    if (typeof value.$ref !== 'string') return { target: value, beside: NOTHING }
    let target: unknown = value
    let beside: Value = NOTHING
    const passed = new Set<unknown>()
    while (isObject(target)) {
      const { $ref, ...others } = target
      if (typeof $ref !== 'string') return { target, beside }
      if (passed.has(target)) break
      passed.add(target)
      beside = { ...others, ...beside }
      target = this.#at($ref)
    }
    return { target: undefined, beside }
  }

  /** Looks at what isn't going to be shown, so nobody has to hear that it lies in another file. */
  peek(value: unknown): Value | undefined {
    const reference = member(value, '$ref')
    const target = typeof reference === 'string' ? this.#inside(reference) : value
    return isObject(target) ? target : undefined
  }

  #at(reference: string): unknown {
    if (reference.startsWith('#')) return this.#inside(reference)
    this.outerCount += 1
    this.#onOuter()
    return undefined
  }

  #inside(reference: string): unknown {
    if (!reference.startsWith('#')) return undefined
    return reference
      .slice(1)
      .split('/')
      .slice(1)
      .map((part) => decode(part).replaceAll('~1', '/').replaceAll('~0', '~'))
      .reduce<unknown>(
        (value, part) => (Array.isArray(value) ? value[Number(part)] : member(value, part)),
        this.#root,
      )
  }
}

function decode(part: string): string {
  try {
    return decodeURIComponent(part)
  } catch {
    return part
  }
}
