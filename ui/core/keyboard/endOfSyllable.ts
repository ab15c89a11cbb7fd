/** The key that ends a syllable may begin the next one, which the page hears of a little later. */
const HANDOVER_MS = 50

let field: EventTarget | null = null
let end = 0

/** At the start of the application: nothing tells later on whether a syllable is being composed. */
export function noteSyllables(): void {
  window.addEventListener('compositionstart', ({ target }) => {
    field = target
    end = Number.POSITIVE_INFINITY
  })
  window.addEventListener('compositionend', () => {
    end = performance.now() + HANDOVER_MS
  })
}

/** To be awaited before what `area` selects is replaced, which would break a syllable in it. */
export async function endOfSyllable(area: string): Promise<void> {
  while (isComposingIn(area)) await new Promise((resolve) => setTimeout(resolve, HANDOVER_MS))
}

/** Asks for the focus, too: no event tells of the end if the field is taken away. */
function isComposingIn(area: string): boolean {
  const { activeElement } = document
  return activeElement === field && !!activeElement?.closest(area) && performance.now() < end
}
