import { afterEach, expect, it, vi } from 'vitest'
import { PORTRAIT } from './pageFormat.ts'
import { type PictureOrder, pagePictures } from './pagePictures.ts'

const NUMBERS = Array.from({ length: 103 }, (_, index) => index + 1)

/** Each page is known by the `y` of its only drawing. */
const ORDER: PictureOrder = {
  pages: NUMBERS.map((y) => ({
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

const nextTask = () => new Promise((resolve) => setTimeout(resolve))

afterEach(() => {
  vi.unstubAllGlobals()
})

it('keeps the order of the pages, whichever worker ends first, with two at a time', async () => {
  const workers = standInWorkers()
  const pictures = pagePictures(ORDER)
  const running = () => workers.filter(({ isRunning }) => isRunning)
  while (running().length > 0) {
    expect(running().length).toBeLessThanOrEqual(2)
    running().at(-1)?.answer()
    await nextTask()
  }
  expect(await pictures).toEqual(NUMBERS)
  expect(workers.length).toBeGreaterThan(2)
})

it('ends its workers when whoever asked has gone', async () => {
  const workers = standInWorkers()
  const asker = new AbortController()
  const pictures = pagePictures(ORDER, asker.signal)
  asker.abort(new Error('gone'))
  await expect(pictures).rejects.toThrow('gone')
  expect(workers.map(({ isRunning }) => isRunning)).toEqual([false, false])
})

it('ends its workers and starts no more when one fails', async () => {
  const workers = standInWorkers()
  const pictures = pagePictures(ORDER)
  workers[1]?.onmessage?.({ data: 'noImageData' })
  await expect(pictures).rejects.toThrow('PDF 이미지 데이터를 만들지 못했습니다.')
  await nextTask()
  expect(workers.map(({ isRunning }) => isRunning)).toEqual([false, false])
})
