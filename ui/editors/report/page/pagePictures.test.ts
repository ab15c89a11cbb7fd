import { afterEach, expect, it, vi } from 'vitest'
import { PORTRAIT } from './pageFormat.ts'
import { type PictureOrder, pagePictures } from './pagePictures.ts'

/** Each page is known by the `y` of its only drawing. */
const ORDER: PictureOrder = {
  pages: [1, 2, 3, 4, 5].map((y) => ({
    drawings: [{ kind: 'box', x: 0, y, width: 1, height: 1 }],
  })),
  format: PORTRAIT,
  logo: null,
}

function standInWorkers() {
  const workers: StandIn[] = []
  class StandIn {
    onmessage?: (event: { data: unknown }) => void
    pages: PictureOrder['pages'] = []
    isRunning = true
    constructor() {
      workers.push(this)
    }
    postMessage({ pages }: PictureOrder) {
      this.pages = pages
    }
    terminate() {
      this.isRunning = false
    }
    answer() {
      this.onmessage?.({ data: this.pages.map(({ drawings }) => drawings[0]?.y) })
    }
  }
  vi.stubGlobal('Worker', StandIn)
  return workers
}

afterEach(() => {
  vi.unstubAllGlobals()
})

it('keeps the order of the pages, whichever worker ends first', async () => {
  const workers = standInWorkers()
  const pictures = pagePictures(ORDER)
  for (const worker of workers.toReversed()) worker.answer()
  expect(await pictures).toEqual([1, 2, 3, 4, 5])
})

it('ends its workers when whoever asked has gone', async () => {
  const workers = standInWorkers()
  const asker = new AbortController()
  const pictures = pagePictures(ORDER, asker.signal)
  asker.abort(new Error('gone'))
  await expect(pictures).rejects.toThrow('gone')
  expect(workers.map(({ isRunning }) => isRunning)).toEqual([false, false])
})
