import { isTextField } from './focusable.ts'
import { drop } from './pressGuard.ts'

/** No undo goes from one of these into another text, or back. Code editors have the last one. */
const OWN_UNDO = '[role$="dialog"], form, [type="search"], aside input, .cm-search'

/**
 * An undo rewrites nothing that nobody is looking at. The browser takes back the latest edit of the whole page, and
 * tells only the field where that was.
 */
export function installUndoGuard(): void {
  window.addEventListener(
    'beforeinput',
    (event) => {
      if (event.inputType.startsWith('history')) keepInPlace(event)
    },
    true,
  )
}

function keepInPlace(event: InputEvent): void {
  const field = event.target
  const focused = document.activeElement
  if (!(field instanceof HTMLElement) || !focused) return
  const place = focused.closest(OWN_UNDO)
  const isShown = field.checkVisibility?.() ?? true
  const isBeside = isTextField(focused) && field.closest(OWN_UNDO) !== place
  // Dropped, it can still be taken back from where it was written.
  if (place && !place.contains(field)) drop(event)
  else if (!isShown || isBeside) passOver(event, field)
}

/** Leaves the text as it is, and the next undo to what was written before. */
function passOver(event: InputEvent, field: HTMLElement): void {
  // An editor would do it by itself.
  event.stopImmediatePropagation()
  field.inert = true
  setTimeout(() => {
    field.inert = false
  })
}
