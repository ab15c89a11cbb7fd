import { drop } from './pressGuard.ts'

/** Whoever stops for so long has finished a step. A held key repeats itself sooner. */
const PAUSE_MS = 700

type Field = HTMLInputElement | HTMLTextAreaElement
/** Fields for e-mail addresses tell no selection. */
type Moment = readonly [text: string, start: number | null, end: number | null]

interface History {
  /** Where each undo leads, the next one last. */
  readonly undos: Moment[]
  readonly redos: Moment[]
  /** After the last edit. Any other text has come from elsewhere, and no step leads back from it. */
  latest: Moment
  latestKind?: string | undefined
  editedAt: number
}

const histories = new WeakMap<Field, History>()

/** Some input methods take a finished syllable out, and put it in again before the next key. */
let isTakenOut = false

/**
 * Each plain text field has an undo history of its own. The browser keeps one for the whole page, and would change
 * texts that nobody is looking at. Editors of formatted text and of code have their own, too.
 */
export function installFieldHistory(): void {
  // First: what it drops is no edit.
  window.addEventListener('beforeinput', redirect, true)
  window.addEventListener('beforeinput', noteEdit, true)
  window.addEventListener('compositionstart', noteEdit, true)
  window.addEventListener('keydown', noteDeletedLetter, true)
  // At the end of its way: components may have corrected the text.
  window.addEventListener('input', ({ target, inputType }: Partial<InputEvent>) => {
    const history = isField(target) && histories.get(target)
    if (!history) return
    history.latest = momentOf(target)
    if (!inputType?.startsWith('history')) history.redos.length = 0
  })
  window.addEventListener('keydown', (event) => {
    const command = commandOf(event)
    if (!command || event.defaultPrevented || !isField(event.target)) return
    event.preventDefault()
    travel(event.target, command, event)
  })
}

/** Before the text changes. */
function noteEdit({ target: field, inputType = 'insertText', data }: Partial<InputEvent>): void {
  if (!isField(field)) return
  const isInSyllable = inputType.includes('Composition')
  const isPutBack = isTakenOut && inputType === 'insertText'
  isTakenOut = isInSyllable && !data
  if (isTakenOut || isPutBack) return
  const history = historyOf(field)
  const { latest, latestKind, editedAt } = history
  const hasPaused = Date.now() - editedAt > PAUSE_MS
  // No step ends within a syllable, so a pause there counts behind it.
  if (!(isInSyllable && hasPaused)) history.editedAt = Date.now()
  if (isInSyllable) return
  const moment = momentOf(field)
  const kind = /^insert(?=Text|LineBreak)|^delete(?!By)|Drag|Drop/.exec(inputType)?.[0]
  history.latestKind = kind
  const isTypedOn = kind && kind === latestKind && String(moment) === String(latest)
  const isMoved = kind === 'Drop' && latestKind === 'Drag'
  if ((isTypedOn || isMoved) && !hasPaused) return
  history.undos.push(moment)
}

/** Within a syllable, the browser tells of a deletion only as it tells of writing. */
function noteDeletedLetter({ target, code, isComposing }: KeyboardEvent): void {
  isTakenOut = false
  if (isComposing && code === 'Backspace') noteEdit({ target, inputType: 'deleteContentBackward' })
}

function commandOf({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent): string | null {
  if (altKey || !(ctrlKey || metaKey)) return null
  // On macOS the keys are "ㅋ" and "ㅛ" while Korean is being written.
  if (/^[zㅋ]$/i.test(key)) return shiftKey ? 'historyRedo' : 'historyUndo'
  return ctrlKey && /^[yㅛ]$/i.test(key) ? 'historyRedo' : null
}

/** A menu, or a key that nobody has taken, asks the text that was edited last, wherever the focus is. */
function redirect(event: InputEvent): void {
  const { inputType, target } = event
  const focused = document.activeElement
  if (!inputType.startsWith('history') || (target === focused && !isField(focused))) return
  drop(event)
  if (isField(focused)) travel(focused, inputType, event)
  else focused?.dispatchEvent(new InputEvent('beforeinput', { inputType, cancelable: true }))
}

function travel(field: Field, command: string, { isComposing }: KeyboardEvent | InputEvent): void {
  if (field.matches(':read-only')) return
  const history = historyOf(field)
  history.latestKind = undefined
  const { undos, redos } = history
  const [ahead, behind] = command === 'historyUndo' ? [undos, redos] : [redos, undos]
  let moment = ahead.pop()
  // An edit may have changed nothing: a full field takes no more letters.
  while (moment?.[0] === field.value) moment = ahead.pop()
  if (!moment) return
  behind.push(history.latest)
  putBack(field, moment, isComposing)
  field.dispatchEvent(new InputEvent('input', { inputType: command, bubbles: true }))
}

/** Nobody else hears that the field is left for a moment. */
function putBack(field: Field, [text, start, end]: Moment, isComposing: boolean): void {
  const events = ['blur', 'focusout', 'focus', 'focusin']
  for (const type of events) window.addEventListener(type, drop, true)
  // Ends the syllable.
  if (isComposing) field.blur()
  // Past the setter of React, which would then hear of no change.
  Reflect.set(Object.getPrototypeOf(field), 'value', text, field)
  if (start !== null) field.setSelectionRange(start, end)
  // Coming back scrolls to the caret. Elsewhere it would only mix up the letters of Korean that is typed at once.
  if (!isAllInSight(field)) field.blur()
  field.focus()
  for (const type of events) window.removeEventListener(type, drop, true)
}

function isAllInSight(field: Field): boolean {
  const { left, top, right, bottom } = field.getBoundingClientRect()
  // Not at the very ends: corners are round.
  const isSeen = (x: number, y: number) => document.elementFromPoint?.(x, y) === field
  const fits = field.scrollWidth <= field.clientWidth && field.scrollHeight <= field.clientHeight
  return fits && isSeen(left + 4, top + 4) && isSeen(right - 4, bottom - 4)
}

function historyOf(field: Field): History {
  const known = histories.get(field)
  if (known?.latest[0] === field.value) return known
  const history = { undos: [], redos: [], latest: momentOf(field), editedAt: 0 }
  histories.set(field, history)
  return history
}

const momentOf = (field: Field): Moment => [field.value, field.selectionStart, field.selectionEnd]

const isField = (target: unknown): target is Field =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement
