import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { focusRegion, isTypingOutside } from '../../core/keyboard/focusRegion.ts'
import { drawNow } from '../../editors/fieldTable/useDrawnNearby.ts'
import { holdInPane } from '../../editors/pane/holdInPane.ts'

type Area = RefObject<HTMLElement | null>

/** A button that brings another view goes with the old one; the keyboard then goes on from the area. */
export function useFocusKeeper(area: Area, view: string | null): void {
  const viewBefore = useRef(view)
  useEffect(() => {
    const isReplaced = viewBefore.current !== null && viewBefore.current !== view
    viewBefore.current = view
    if (isReplaced && document.activeElement === document.body) focusRegion(area.current)
  }, [area, view])
}

/**
 * What is typed into a view that will be replaced would be lost: the keyboard passes it by. That
 * restyles all of the view, so the frame in which the tree marks its new row is drawn before.
 */
export function useInertFormer(area: Area, isLeaving: boolean): void {
  useLayoutEffect(() => {
    const former = isLeaving ? area.current?.firstElementChild : null
    if (!former) return
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => former.setAttribute('inert', ''))
    })
    return () => {
      cancelAnimationFrame(frame)
      former.removeAttribute('inert')
    }
  }, [area, isLeaving])
}

/** The keyboard goes on in what was just created, unless somebody types elsewhere by now. */
export function useFocusForNew(area: Area, turn: number, isNew: boolean): void {
  const takeFocus = useEffectEvent(() => {
    if (isNew && !isTypingOutside(area.current)) focusRegion(area.current)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another turn shows another thing
  useEffect(() => takeFocus(), [turn])
}

/**
 * An editor is built anew for a colleague's change. Whoever was about to type goes on doing so, or
 * from the area where the field now says something else or is out of sight.
 */
export function useCaretKeeper(area: Area, formKey: number): void {
  const { activeElement } = document
  const giveBack = useEffectEvent(() => {
    if (!activeElement || activeElement.isConnected) return
    // Whoever stood in the tree of a page that went goes on in that of this one.
    if (activeElement.closest('.app-tree')) return
    // Once the pane has scrolled back, and before the next key.
    queueMicrotask(() => {
      const { activeElement: focused } = document
      if (focused !== document.body && focused !== area.current) return
      focusRegion(area.current)
      // The field for a memo was unfolded by hand.
      const unfolded = activeElement.closest('details')
      if (unfolded) twinOf(unfolded, area.current)?.setAttribute('open', '')
      const field = twinOf(activeElement, area.current)
      if (isTextField(activeElement) && isTextField(field) && areAlike(field, activeElement)) {
        field.focus({ preventScroll: true })
        field.setSelectionRange(activeElement.selectionStart, activeElement.selectionEnd)
      }
    })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key is the occasion
  useLayoutEffect(() => giveBack(), [formKey])
}

type TextInput = HTMLInputElement | HTMLTextAreaElement

/** Whether both say the same in rows and cards of the same name: the first field of each is its name. */
function areAlike(field: TextInput, other: TextInput): boolean {
  const textsOf = (input: TextInput) =>
    ['[data-row-id]', '[data-card-id]'].map(
      (holder) => input.closest(holder)?.querySelector<TextInput>('input, textarea')?.value,
    )
  return field.value === other.value && String(textsOf(field)) === String(textsOf(other))
}

function isTextField(element: Element | null | undefined): element is TextInput {
  return (
    element instanceof HTMLTextAreaElement ||
    (element instanceof HTMLInputElement && element.type === 'text')
  )
}

/** What stands in the area where the element stood in the view that was taken out of it. */
function twinOf(element: Element, area: Element | null): Element | null | undefined {
  const { parentElement, ariaRowIndex } = element
  if (!parentElement) return area?.firstElementChild
  const parent = twinOf(parentElement, area)
  const find = () => {
    const siblings = [...(parent?.children ?? [])]
    return ariaRowIndex
      ? siblings.find((row) => row.ariaRowIndex === ariaRowIndex)
      : siblings[[...parentElement.children].indexOf(element)]
  }
  if (parent && !find()) drawNow(parent)
  return find()
}

/** An editor is built anew for a colleague's change, and is to stand where the old one stood. */
export function useScrollKeeper(area: Area, view: string, formKey: number): void {
  const drawn = useRef({ view, formKey })
  const isRebuilt = drawn.current.view === view && drawn.current.formKey !== formKey
  // While the new one is drawn, the old one is still there.
  const former = isRebuilt ? placeIn(area.current?.firstElementChild) : null
  useLayoutEffect(() => {
    drawn.current = { view, formKey }
    const pane = area.current?.firstElementChild
    if (!former || !pane) return
    pane.scrollTop = former.scrollTop
    queueMicrotask(() => {
      const { element, top } = former
      const twin = former.pane === pane ? element : twinOf(element, area.current)
      if (twin?.isConnected) holdInPane(pane, twin, top)
    })
  })
}

/** How far a pane is scrolled, and what stands at the top of what is seen of it. */
function placeIn(pane: Element | null | undefined) {
  if (!pane) return null
  const { top: paneTop } = pane.getBoundingClientRect()
  const covered = Number.parseFloat(getComputedStyle(pane).scrollPaddingTop) || 0
  let element = pane
  // Formatted text is taken apart as it goes.
  for (let next: Element | undefined = pane; next && !next.matches('[contenteditable]'); ) {
    element = next
    next = [...element.children].find(
      (child) =>
        child.getBoundingClientRect().bottom > paneTop + covered &&
        getComputedStyle(child).position !== 'sticky',
    )
  }
  const top = element.getBoundingClientRect().top - paneTop
  return { pane, scrollTop: pane.scrollTop, element, top }
}
