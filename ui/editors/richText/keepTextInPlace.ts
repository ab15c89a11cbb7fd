import { paneOf } from '../pane/paneOf.ts'

const LINES =
  ':is(.guide-block-preview [data-text-role="rich"], .guide-rich-editor .guide-markup-content) > *, .guide-block-blank'

let isHolding = false

/**
 * For what goes when a text is opened or closed. Whoever has pressed on a text reads on, though the
 * tools and some lines take more room in the editor.
 */
export function keepTextInPlace(part: HTMLElement | null) {
  const frame = part?.parentElement
  return () => {
    const region = document.activeElement?.closest('.guide-block')
    const pane = region && paneOf(region)
    // What goes first has still seen all in its place.
    if (!pane || isHolding) return
    isHolding = true
    const movedBy = watch(region)
    queueMicrotask(() => {
      isHolding = false
      // A block that is deleted, or moved out of its run, takes its frame along: nobody reads on there.
      scrollAlong(pane, frame?.isConnected ? movedBy : () => 0)
    })
  }
}

/** Answers how far the part that is being read has moved since. */
function watch(region: Element): () => number {
  const tops = () =>
    [region, ...region.querySelectorAll(LINES)].map((one) => one.getBoundingClientRect().top)
  const before = tops()
  const seen = before.findLastIndex((top, index) => index < 2 || top < innerHeight / 2)
  return () => {
    const after = tops()
    // A form has no such lines, only its frame.
    const index = seen in after ? seen : 0
    return (after[index] ?? 0) - (before[index] ?? 0)
  }
}

function scrollAlong(pane: HTMLElement, movedBy: () => number): void {
  const content = pane.querySelector<HTMLElement>(':scope > .docs-document-columns')
  if (!content) return
  content.style.minHeight = ''
  pane.scrollTop += movedBy()
  // Near its end, or if it fits the window, a text gets the room for that, until the next time. That can bring a
  // scrollbar, which breaks the lines anew.
  for (let round = 0; round < 2 && movedBy() >= 1; round += 1) {
    const top = pane.scrollTop + movedBy()
    content.style.minHeight = `calc(100% + ${top - content.offsetTop}px)`
    pane.scrollTop = top
  }
}
