/** So many can work at once; the others wait for a place. */
export class Places {
  readonly #count: number
  #free: number
  readonly #waiting: { readonly leftFree: number; readonly begin: () => void }[] = []

  constructor(count: number) {
    this.#count = count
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
    const index = this.#waiting.findIndex(({ leftFree }) => this.#free > leftFree)
    if (index < 0) return
    this.#free -= 1
    this.#waiting.splice(index, 1)[0]?.begin()
  }
}

/** Work with the same key begins in the order in which it came, and so much of it runs at once. */
export class Queues {
  readonly #places = new Map<string, Places>()

  async run<Result>(key: string, work: () => Promise<Result>, atOnce = 1): Promise<Result> {
    const places = this.#places.get(key) ?? new Places(atOnce)
    this.#places.set(key, places)
    try {
      return await places.run(0, work)
    } finally {
      // Several may end at once, and the next work may have begun in between.
      if (places.isUnused && this.#places.get(key) === places) this.#places.delete(key)
    }
  }
}
