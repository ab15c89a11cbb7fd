/** So many can work at once; the others wait for a place. */
export class Places {
  readonly #count: number
  readonly #isShared: boolean
  #free: number
  #isLastNext = false
  readonly #waiting: { readonly leftFree: number; readonly begin: () => void }[] = []

  /**
   * Where strangers share the places, who came last and who waits longest begin in turn: a newcomer doesn't wait
   * for all that one of them has asked for, and everybody comes through.
   */
  constructor(count: number, isShared = false) {
    this.#count = count
    this.#isShared = isShared
    this.#free = count
  }

  get isUnused(): boolean {
    return this.#free === this.#count
  }

  /** Begins as soon as `leftFree` places would still be there for others. */
  async run<Result>(leftFree: number, work: () => Promise<Result>): Promise<Result> {
    await new Promise<void>((begin) => {
      this.#waiting.push({ leftFree, begin })
      this.#letIn()
    })
    try {
      return await work()
    } finally {
      this.#free += 1
      this.#letIn()
    }
  }

  #letIn() {
    const fits = ({ leftFree }: { readonly leftFree: number }) => this.#free > leftFree
    const index = this.#isLastNext
      ? this.#waiting.findLastIndex(fits)
      : this.#waiting.findIndex(fits)
    if (index < 0) return
    this.#isLastNext = this.#isShared && !this.#isLastNext
    this.#free -= 1
    this.#waiting.splice(index, 1)[0]?.begin()
  }
}

/** Work with the same key begins in the order in which it came, unless several run at once: strangers share those. */
export class Queues {
  readonly #places = new Map<string, Places>()

  async run<Result>(key: string, work: () => Promise<Result>, atOnce = 1): Promise<Result> {
    const places = this.#places.get(key) ?? new Places(atOnce, atOnce > 1)
    this.#places.set(key, places)
    try {
      return await places.run(0, work)
    } finally {
      // Several may end at once, and the next work may have begun in between.
      if (places.isUnused && this.#places.get(key) === places) this.#places.delete(key)
    }
  }
}
