import { act, configure, getConfig } from '@testing-library/react'

const { asyncWrapper } = getConfig()
configure({
  // A busy machine is no fault of what is tested.
  asyncUtilTimeout: 20_000,
  // A text can be seen a moment before the effects of the same drawing have run.
  asyncWrapper: async (search) => {
    const found = await asyncWrapper(search)
    await act(async () => {})
    return found
  },
})

// A page that closes itself after a while would take the page of a later test with it.
window.close = () => {}

// A browser reads what is written into a document piece by piece; jsdom lets each piece replace the last.
const writtenTexts = new WeakMap<Document, string>()
Document.prototype.open = function (this: Document) {
  writtenTexts.set(this, '')
  return this
} as Document['open']
Document.prototype.write = function (this: Document, ...texts) {
  writtenTexts.set(this, writtenTexts.get(this) + texts.join(''))
}
Document.prototype.close = function (this: Document) {
  this.documentElement.innerHTML = writtenTexts.get(this) ?? ''
}

// Nothing has a size here, so none ever changes.
globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}
globalThis.IntersectionObserver ??= class {
  readonly root = null
  readonly rootMargin = ''
  readonly scrollMargin = ''
  readonly thresholds = []
  observe() {}
  unobserve() {}
  disconnect() {}
  takeRecords = () => []
}
Range.prototype.getClientRects = () => Object.assign([], { item: () => null })

// Nor are there workers: a page that starts one waits for its answer.
globalThis.Worker ??= class {
  postMessage() {}
  terminate() {}
} as unknown as typeof Worker
