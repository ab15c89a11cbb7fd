import { listFocusable, takesText } from './focusable.ts'
import { focusRegion } from './focusRegion.ts'
import { type ListedItems, listAround, neighbourOf, removalOf, standInFor } from './listPlaces.ts'

/** A place on the page that outlasts the element that stands there. */
interface FocusPlace {
  /** Gives the focus back to the element, or to what is nearest to where that was removed. */
  readonly giveBack: () => void
  readonly forget: () => void
}

/** Follows the focus while `catchLostFocus` is at work. */
let latest: FocusPlace | null = null

/**
 * Nobody is to begin at the top of the page again because something goes, by their own act or by a
 * colleague's: the keys go on from beside it.
 */
export function catchLostFocus(): () => void {
  const follow = ({ target }: FocusEvent) => {
    latest?.forget()
    latest = target instanceof HTMLElement ? holdPlace(target, () => latest?.giveBack()) : null
  }
  // The browser tells of a removal as of a leaving; only afterwards do the two differ.
  const noteLeaving = ({ target }: FocusEvent) =>
    queueMicrotask(() => {
      const isLeft = target instanceof Element && target.isConnected
      if (!isLeft || document.activeElement !== document.body) return
      latest?.forget()
      latest = null
    })
  document.addEventListener('focusin', follow)
  document.addEventListener('focusout', noteLeaving)
  return () => {
    document.removeEventListener('focusin', follow)
    document.removeEventListener('focusout', noteLeaving)
    latest?.forget()
    latest = null
  }
}

/** For what takes the focus and is to give it back. It may have been lost just before. */
export function holdFocusPlace(): FocusPlace | null {
  const { activeElement, body } = document
  if (activeElement instanceof HTMLElement && activeElement !== body)
    return holdPlace(activeElement)
  const lost = latest
  latest = null
  return lost
}

function holdPlace(element: HTMLElement, onLoss?: () => void): FocusPlace {
  let holder = element
  let around: readonly HTMLElement[] = []
  let list: ListedItems | undefined
  let findStandIn = (): HTMLElement | undefined => undefined

  const settleAt = (next: HTMLElement) => {
    holder = next
    around = ancestorsOf(next)
    list = listAround(around)
    observer.disconnect()
    // It can only go with a child of one of these: there is no need to watch the whole page.
    for (const ancestor of around) observer.observe(ancestor, { childList: true })
  }
  const keepUp = (changes: readonly MutationRecord[]) => {
    if (!removalOf(holder, changes)) return
    if (holder.isConnected) return settleAt(holder)
    const [lost, former] = [holder, list]
    if (former && !former.list.isConnected) findStandIn = () => standInFor(lost, former)
    const neighbour = former?.list.isConnected && neighbourOf(lost, changes, former.read())
    const row = neighbour ? undefined : nextRow(lost, changes)
    // What is still being typed must not run on into another row.
    if (row && !takesText(element)) findStandIn = () => listFocusable(row)[0]
    settleAt(neighbour || row || whatIsLeft(around) || document.body)
    onLoss?.()
  }
  const observer = new MutationObserver(keepUp)
  settleAt(element)
  const focus = () => focusNearest([findStandIn() ?? holder, holder, ...around])
  return {
    giveBack: () => {
      keepUp(observer.takeRecords())
      if (element.isConnected) focus()
      else unlessTakenElsewhere(focus)
    },
    forget: () => observer.disconnect(),
  }
}

/** Whoever removes something may know a better place than beside it, and takes the focus there within a frame. */
function unlessTakenElsewhere(focus: () => void): void {
  const attempt = () => {
    if (document.activeElement === document.body) focus()
  }
  requestAnimationFrame(() => requestAnimationFrame(attempt))
}

const ROW = 'li, tr'

/** The row that moves up in a plain list, else the one above. */
function nextRow(lost: Element, changes: readonly MutationRecord[]): HTMLElement | undefined {
  const { nextSibling, previousSibling } = removalOf(lost, changes) ?? {}
  return [nextSibling, previousSibling].find(
    (row): row is HTMLElement => row instanceof HTMLElement && row.isConnected && row.matches(ROW),
  )
}

/** The innermost part, or all of a row without controls: the Tab key goes on alike, and the mark fits. */
function whatIsLeft(around: readonly HTMLElement[]): HTMLElement | undefined {
  const part = around.find(({ isConnected }) => isConnected)
  const row = part?.closest<HTMLElement>(ROW)
  return row && listFocusable(row).length === 0 ? row : part
}

function focusNearest(places: readonly HTMLElement[]): void {
  const nearest = places.find(canTakeFocus)
  const main = document.querySelector('main')
  // What holds all of the screen says nothing about the place any more.
  const target = main && nearest?.contains(main) ? main : nearest
  if (!target || target === document.body) return
  // A region takes the focus once only.
  if (target.tabIndex < 0) focusRegion(target)
  else target.focus({ preventScroll: true })
}

function canTakeFocus(element: HTMLElement): boolean {
  return (
    element.isConnected &&
    !element.matches(':disabled') &&
    !element.closest('[inert]') &&
    (element.checkVisibility?.({ visibilityProperty: true }) ?? true)
  )
}

function ancestorsOf(element: HTMLElement): readonly HTMLElement[] {
  const { parentElement } = element
  return parentElement ? [parentElement, ...ancestorsOf(parentElement)] : []
}
