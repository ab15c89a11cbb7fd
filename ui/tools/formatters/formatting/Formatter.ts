import { emptyResultOf, type FormatOptions, type FormatOrder, type ResultOf } from './orders.ts'

/** Formats in a worker, one text at a time. A run that is overtaken or ended never answers. */
export class Formatter {
  #worker: Worker | null = null
  #isBusy = false

  format<Options extends FormatOptions>(order: FormatOrder<Options>): Promise<ResultOf<Options>> {
    this.cancel()
    this.#worker ??= new Worker(new URL('./format.worker.ts', import.meta.url), { type: 'module' })
    const worker = this.#worker
    this.#isBusy = true
    return new Promise((resolve) => {
      worker.onmessage = ({ data }: MessageEvent<ResultOf<Options>>) => {
        this.#isBusy = false
        resolve(data)
      }
      worker.onerror = (event) => {
        event.preventDefault()
        this.end()
        const error = { message: '입력 내용을 확인하지 못했습니다.', line: null, column: null }
        resolve({ ...emptyResultOf(order.options), error })
      }
      worker.postMessage(order)
    })
  }

  /** A run can be stopped only with its worker; an idle worker stays for the next text. */
  cancel(): void {
    if (this.#isBusy) this.end()
  }

  end(): void {
    if (this.#worker) {
      this.#worker.onmessage = null
      this.#worker.onerror = null
      this.#worker.terminate()
    }
    this.#worker = null
    this.#isBusy = false
  }
}
