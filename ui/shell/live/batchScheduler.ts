const DELAY_MS = 80

/** Runs each key's latest callback once for a burst, counted from the burst's first event. */
export class KeyedBatchScheduler {
  readonly #callbacks = new Map<string, () => void>()
  #timer: ReturnType<typeof setTimeout> | undefined

  schedule(key: string, callback: () => void): void {
    this.#callbacks.set(key, callback)
    this.#timer ??= setTimeout(() => this.#run(), DELAY_MS)
  }

  dispose(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
    this.#callbacks.clear()
  }

  #run(): void {
    this.#timer = undefined
    const callbacks = [...this.#callbacks.values()]
    this.#callbacks.clear()
    for (const callback of callbacks) callback()
  }
}
