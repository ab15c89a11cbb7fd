/** Work with the same key runs one after the other, in the order in which it came. */
export class Queues {
  readonly #last = new Map<string, Promise<unknown>>()

  async run<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
    const result = (this.#last.get(key) ?? Promise.resolve()).then(work)
    const settled = result.catch(() => undefined)
    this.#last.set(key, settled)
    await settled
    if (this.#last.get(key) === settled) this.#last.delete(key)
    return result
  }
}

/** So many can work at once; the others wait for a place. */
export class Places {
  #free: number
  readonly #waiting: { readonly leftFree: number; readonly begin: () => void }[] = []

  constructor(count: number) {
    this.#free = count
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
