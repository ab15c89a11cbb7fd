/** Whoever has stopped in the middle of a syllable is not left waiting for its end. */
const PAUSE_MS = 1000
/** The letter that ends a syllable begins the next one a moment later. */
const MOMENT_MS = 30

let endsAt = 0

/** For the field that stands in for an editor: Korean and others are composed there before it comes. */
export const earlySyllable = {
  onCompositionUpdate() {
    endsAt = performance.now() + PAUSE_MS
  },
  onCompositionEnd() {
    endsAt = performance.now() + MOMENT_MS
  },
}

/** For the load of an editor: if it came in the middle of a syllable, it would get the letters apart. */
export function afterSyllable<Part>(load: () => Promise<Part>): () => Promise<Part> {
  return async () => {
    const part = await load()
    while (performance.now() < endsAt) await new Promise((resolve) => setTimeout(resolve, 10))
    return part
  }
}
