import type { KeyboardEvent } from 'react'
import { isComposing } from './isComposing.ts'

export interface KeyedList {
  /** A selector for the elements that take the focus. */
  readonly items: string
  /** What is chosen, where that is not the current or selected item: the Tab key enters there. */
  readonly chosen?: string
  /** Which arrow keys walk: ↑ and ↓ unless `horizontal`. */
  readonly axis?: 'vertical' | 'horizontal'
  /** Whether the first item follows the last. */
  readonly wraps?: boolean
  readonly ignoresLetters?: boolean
  /** What typed letters are compared with, where that is not the whole text of an item. */
  readonly textOf?: (item: HTMLElement) => string
}

const STEPS = {
  vertical: { ArrowDown: 'next', ArrowUp: 'previous' },
  horizontal: { ArrowRight: 'next', ArrowLeft: 'previous' },
} as const

/** Letters typed without a longer pause are one word. */
const WORD_PAUSE_MS = 600

const typedWords = new WeakMap<Element, { readonly word: string; readonly at: number }>()

/**
 * The key handler of an element that holds a list: arrow keys, Home, End and letters move the focus.
 * Answers with the item that got it.
 */
export function moveFocusByKey(
  event: KeyboardEvent<HTMLElement>,
  list: KeyedList,
): HTMLElement | undefined {
  if (!isListKey(event)) return undefined
  const candidates = listCandidates(event, list)
  if (!candidates) return undefined
  event.preventDefault()
  return focusFirstOf(candidates)
}

/** False for shortcuts, for typing in a field, and for keys from a portal that React hands up. */
export function isListKey(event: KeyboardEvent<HTMLElement>): boolean {
  if (event.defaultPrevented || isComposing(event)) return false
  if (event.altKey || event.ctrlKey || event.metaKey) return false
  const target = event.target as Element
  return event.currentTarget.contains(target) && !target.closest('input, textarea, select')
}

/** Passes over what cannot take the focus: disabled, hidden or inert elements. */
export function focusFirstOf(candidates: readonly HTMLElement[]): HTMLElement | undefined {
  return candidates.find((candidate) => {
    if (candidate.matches(':disabled')) return false
    candidate.focus()
    return document.activeElement === candidate
  })
}

/** Where the key leads, the best place first; nothing for a key that means nothing in a list. */
function listCandidates(
  event: KeyboardEvent<HTMLElement>,
  list: KeyedList,
): readonly HTMLElement[] | undefined {
  const { items, axis = 'vertical', wraps = false, textOf = (item) => item.textContent } = list
  const all = [...event.currentTarget.querySelectorAll<HTMLElement>(items)]
  const index = placeAmong(all, event.target as HTMLElement)
  const before = all.slice(0, Math.max(index, 0))
  const own = all.slice(before.length, index + 1)
  const after = all.slice(index + 1)
  const steps: Partial<Record<string, 'next' | 'previous'>> = STEPS[axis]

  switch (steps[event.key] ?? event.key) {
    case 'next':
      return wraps ? [...after, ...before, ...own] : after
    case 'previous':
      return (wraps ? [...own, ...after, ...before] : before).toReversed()
    case 'Home':
      return all
    case 'End':
      return all.toReversed()
  }
  if (list.ignoresLetters || !/^\S$/u.test(event.key)) return undefined
  const word = extendTypedWord(event)
  // One letter, again and again, visits all that begin with it; a longer word narrows down.
  const order = word.length > 1 ? [...own, ...after, ...before] : [...after, ...before, ...own]
  return order.filter((item) => comparable(textOf(item)).startsWith(word))
}

function extendTypedWord({ key, timeStamp, currentTarget }: KeyboardEvent<HTMLElement>): string {
  const letter = comparable(key)
  const last = typedWords.get(currentTarget)
  const goesOn = last && timeStamp - last.at < WORD_PAUSE_MS && last.word !== letter
  const word = goesOn ? last.word + letter : letter
  typedWords.set(currentTarget, { word, at: timeStamp })
  return word
}

/** Takes Korean syllables apart, so that the key "ㅅ" finds "삭제". */
function comparable(text: string): string {
  return text.trim().normalize('NFKD').toLowerCase()
}

/** A button behind an item, such as an action of a row, stands in that item's place. */
function placeAmong(items: readonly HTMLElement[], element: HTMLElement): number {
  if (items.includes(element)) return items.indexOf(element)
  return items.findLastIndex(
    (item) => item.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING,
  )
}
