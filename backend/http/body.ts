import { LARGEST_UPLOAD } from '../../contract/constants.ts'
import { failure } from '../base/errors.ts'

const KIB = 1024
const MIB = 1024 * KIB

/** The most bytes that a call may send. */
export const LARGEST_BODY = { forAnyone: 64 * KIB, usual: MIB, large: LARGEST_UPLOAD } as const

const LONGEST_SILENCE_MS = 20_000

type Pieces = Iterable<Uint8Array> | AsyncIterable<Uint8Array>

/** What a call sends. It is read only as far as somebody asks: the rest stays with the sender. */
export class CallBody {
  readonly #arriving: Iterator<Uint8Array> | AsyncIterator<Uint8Array>
  /** Null when it is sent in pieces of which nobody knows how many will come. */
  readonly #announcedSize: number | null
  readonly #pieces: Uint8Array[] = []
  #size = 0
  #isComplete = false

  constructor(pieces: Pieces, announcedSize: number | null = null) {
    this.#arriving =
      Symbol.asyncIterator in pieces ? pieces[Symbol.asyncIterator]() : pieces[Symbol.iterator]()
    this.#announcedSize = announcedSize
  }

  /** Refuses by what the sender has announced, so that nobody has to wait for it. */
  requireAtMost(largest: number) {
    if (this.#announcedSize !== null && this.#announcedSize > largest) throw failure('TOO_LARGE')
  }

  /** All of it, in the pieces that arrived. */
  async read(largest: number): Promise<readonly Uint8Array[]> {
    while (!this.#isComplete && this.#size <= largest) {
      const { done, value } = await this.#next()
      if (done) this.#isComplete = true
      else {
        this.#pieces.push(value)
        this.#size += value.byteLength
      }
    }
    if (this.#size > largest) throw failure('TOO_LARGE')
    return this.#pieces
  }

  /** By what the sender has announced, so that nothing has to be read for it. */
  mayExceed(bytes: number): boolean {
    return this.#announcedSize === null || this.#announcedSize > bytes
  }

  async #next(): Promise<IteratorResult<Uint8Array>> {
    let timer: NodeJS.Timeout | undefined
    const silence = new Promise<never>((_, reject) => {
      timer = setTimeout(reject, LONGEST_SILENCE_MS)
    })
    try {
      return await Promise.race([this.#arriving.next(), silence])
    } catch {
      // A sender who fell silent or hung up is no fault of ours.
      throw failure('BODY_INCOMPLETE')
    } finally {
      clearTimeout(timer)
    }
  }
}
