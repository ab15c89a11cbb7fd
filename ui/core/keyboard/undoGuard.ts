import { isTextField } from './focusable.ts'
import { drop } from './pressGuard.ts'

/** No undo goes from one of these into another text, or back. The last two are code editors' search and guides. */
const OWN_UNDO = '[role$="dialog"], form, [type="search"], aside input, .cm-search, .ProseMirror'
/** They take back their text themselves, when the browser asks: its own steps would mix it up. */
const EDITOR = '[contenteditable="true"]'

/** Whether a held key has found no more to take back: looking through the whole history each time takes seconds. */
let isDone = false

/**
 * An undo rewrites nothing that nobody is looking at. The browser takes back the latest edit of the whole page, and
 * tells only the field where that was.
 */
export function installUndoGuard(): void {
  for (const press of ['keydown', 'pointerdown']) {
    const start = (event: Event) => {
      isDone &&= event instanceof KeyboardEvent && event.repeat
    }
    window.addEventListener(press, start, true)
  }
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
  // Dropped, it can still be taken back from where it was written.
  if (place && !place.contains(field)) drop(event)
  else if (!mayChange(field, focused)) passOver(event, focused)
}

/** Whether an undo that is pressed in one field may rewrite the other. */
function mayChange(field: HTMLElement, focused: Element): boolean {
  const isShown = field.checkVisibility?.() ?? true
  const isBeside = isTextField(focused) && field.closest(OWN_UNDO) !== focused.closest(OWN_UNDO)
  return isShown && !isBeside
}

/**
 * Leaves the texts as they are that may not change, and takes back what was written before them. That can lie far
 * behind: the browser counts each letter of a Korean syllable as a step.
 */
function passOver(event: InputEvent, focused: Element): void {
  drop(event)
  if (isDone) return
  const { inputType } = event
  const [command, reverse] = inputType === 'historyUndo' ? ['undo', 'redo'] : ['redo', 'undo']
  const texts = [...document.querySelectorAll<HTMLElement>(`input, textarea, ${EDITOR}`)]
  const others = new Set<EventTarget | null>(texts.filter((text) => !mayChange(text, focused)))
  for (const text of texts) text.inert = others.has(text) || text.matches(EDITOR)
  const putCaretBack = holdCaret(focused)
  let passed = 0
  let changed = run(command, others)
  while (others.has(changed)) {
    passed += 1
    // It has gone along, and what is typed next would follow it.
    putCaretBack()
    changed = run(command, others)
  }
  isDone = !changed
  if (isDone) {
    // Nothing was written here, so the others keep their history.
    for (; passed > 0; passed -= 1) run(reverse, others)
    putCaretBack()
  }
  const editor = changed instanceof Element && changed.matches(EDITOR) ? changed : null
  if (editor) run(reverse, new Set([editor]))
  for (const text of texts) text.inert = false
  editor?.dispatchEvent(
    new InputEvent('beforeinput', { inputType, bubbles: true, cancelable: true }),
  )
}

/** Answers the text in which the command has done something. Those that stay as they are hear nothing of it. */
function run(command: string, others: ReadonlySet<EventTarget | null>): EventTarget | null {
  let changed: EventTarget | null = null
  const note = (event: Event) => {
    changed = event.target
    if (others.has(changed)) event.stopImmediatePropagation()
  }
  window.addEventListener('input', note, true)
  document.execCommand(command)
  window.removeEventListener('input', note, true)
  return changed
}

function holdCaret(field: Element): () => void {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return () => {}
  const { selectionStart, selectionEnd } = field
  // Fields of numbers have none that could be set.
  return () => selectionStart !== null && field.setSelectionRange(selectionStart, selectionEnd)
}
