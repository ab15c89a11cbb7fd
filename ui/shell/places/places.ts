import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { hasSameMembers } from '../../core/hasSameMembers.ts'
import type { DocsPage } from '../../core/screens/frameOffer.ts'
import type { OpenRequest, PageId, Place } from '../../core/screens/place.tsx'
import type {
  DocsSidebarMode,
  RecentWorkReport,
  RecentWorkRestore,
} from '../../core/screens/recentWork.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import {
  eachOnce,
  makeRecentWorkItem,
  type RecentWorkItem,
  recentWorkId,
  withRecentWork,
} from '../recentWork/items.ts'

/**
 * What is open in a workspace. The marked tab, what the assistant hears and what a deletion takes
 * away all follow from `shown`. Every function below that gives `Places` is one step.
 */
export interface Places {
  /** The recent work, as it is stored. */
  readonly items: readonly RecentWorkItem[]
  /** Hidden pages stay mounted, so that returning to one loses nothing. */
  readonly pages: readonly DocsPage[]
  /** The page that the documents screen shows. */
  readonly topPage: PageId | null
  /** Opening a target sets it, and the screen's report corrects it. */
  readonly shown: Readonly<Partial<Record<Place, RecentWorkReport>>>
  readonly request: OpenRequest | null
  /** Numbers pages and requests, so that none is taken for an earlier one. */
  readonly lastNumber: number
}

export const NO_PLACES: Places = {
  items: [],
  pages: [],
  topPage: null,
  shown: {},
  request: null,
  lastNumber: 0,
}

/** The two menus that the documents pages serve. */
export function isDocsMenu(menu: AppMenuId): menu is 'docs' | 'drafts' {
  return menu === 'docs' || menu === 'drafts'
}

export function placeOnScreen({ topPage }: Places, menu: AppMenuId): Place | null {
  return isDocsMenu(menu) ? topPage : menu
}

/** What the user sees. Its tab is the marked one. */
export function shownOnScreen(places: Places, menu: AppMenuId): RecentWorkReport | null {
  const place = placeOnScreen(places, menu)
  return (place && places.shown[place]) ?? null
}

/** A tab is the only way back to a hidden page, so unsaved text keeps its own whatever the list drops. */
export function tabsOf(places: Places): readonly RecentWorkItem[] {
  const unsaved = places.pages.flatMap((page) => {
    const target = places.shown[page.id]
    return target && holdsText(page) ? makeRecentWorkItem(target, undefined, 0) : []
  })
  return eachOnce([...places.items, ...unsaved])
}

/** Opens the target of a tab or a link, once the user has agreed to what goes. */
export function openTarget(before: Places, target: RecentWorkReport, now = Date.now()): Places {
  const places = isDocsMenu(target.menu) ? withPageFor(before, target) : before
  const place = placeOnScreen(places, target.menu)
  if (!place) return places
  // Whoever comes back to unsaved text finds it as it was, without the dialog of a version over it.
  const isAsLeft =
    pageAt(places, place)?.isUnsaved &&
    places.shown[place]?.restore?.documentVersionId === target.restore?.documentVersionId
  const isListed = places.items.some(({ id }) => id === recentWorkId(target))
  return tidy({
    ...(isAsLeft
      ? { ...places, request: null }
      : askFor(places, place, target.restore, target.targetKey)),
    items: isListed ? places.items : withTarget(places.items, target, now),
    shown: { ...places.shown, [place]: target },
  })
}

/** From a link: the target comes first among the tabs, too. */
export function openLinked(places: Places, target: RecentWorkReport, now = Date.now()): Places {
  return openTarget({ ...places, items: withTarget(places.items, target, now) }, target, now)
}

/** Asks a place to open something. Whatever it was asked before is over. */
export function askFor(
  places: Places,
  place: Place,
  restore: RecentWorkRestore = {},
  targetKey: string | null = null,
): Places {
  const lastNumber = places.lastNumber + 1
  return { ...places, request: { key: lastNumber, place, restore, targetKey }, lastNumber }
}

/**
 * The documents screen shows the page that was open last, or the one with unsaved text beside the
 * list that was asked for. Text that would go with its list stays in a hidden page instead, unless
 * the user has given up that page.
 */
export function openMenu(before: Places, menu: AppMenuId, givenUp: PageId | null = null): Places {
  const places = { ...before, request: null }
  if (!isDocsMenu(menu)) return places
  const sidebarMode = modeOf(menu)
  const top = pageAt(places, places.topPage)
  const waiting = places.pages.findLast(
    (page) => page.sidebarMode === sidebarMode && holdsText(page),
  )
  if (waiting && top?.sidebarMode !== sidebarMode && !givenUp) {
    return tidy({ ...places, topPage: waiting.id })
  }
  const mustStay = top && top.sidebarMode !== sidebarMode && holdsText(top) && top.id !== givenUp
  return top && !mustStay
    ? changePage(places, top.id, { sidebarMode })
    : withNewPage(places, sidebarMode)
}

/** The page whose unsaved text the user has to give up with the list that it stands beside. */
export function pageLeftFor(places: Places, menu: AppMenuId): PageId | null {
  const top = pageAt(places, places.topPage)
  return top?.isUnsaved && isDocsMenu(menu) && top.sidebarMode !== modeOf(menu) ? top.id : null
}

/** A screen tells what it shows. Only another target than before moves the tabs. */
export function report(
  places: Places,
  place: Place,
  target: RecentWorkReport | null,
  now = Date.now(),
): Places {
  // It went before its last word arrived.
  if (isPageId(place) && !pageAt(places, place)) return places
  const before = places.shown[place]
  const isSame = target !== null && before && recentWorkId(before) === recentWorkId(target)
  const page = { isRead: target !== null, ...(!isSame && { loss: null }) }
  const { [place]: _, ...others } = places.shown
  if (!target) return tidy({ ...changePage(places, place, page), shown: others })

  const shown = isSame ? { ...target, restore: { ...before.restore, ...target.restore } } : target
  const isListed = places.items.some(({ id }) => id === recentWorkId(target))
  const items =
    isSame && isListed
      ? places.items.map((item) => (item.id === recentWorkId(shown) ? { ...item, ...shown } : item))
      : withTarget(places.items, shown, now)
  return tidy({ ...changePage(places, place, page), items, shown: { ...others, [place]: shown } })
}

/** Gives the same record when nothing differs, so that a page may report from an effect. */
export function changePage(
  places: Places,
  pageId: Place,
  change: Partial<Omit<DocsPage, 'id'>>,
): Places {
  const page = pageAt(places, pageId)
  const changed = page && { ...page, ...change }
  if (!changed || hasSameMembers(changed, page)) return places
  return { ...places, pages: places.pages.map((one) => (one === page ? changed : one)) }
}

/** Takes a tab away, and its target from every place that shows it. */
export function closeTab(places: Places, id: string): Places {
  const items = places.items.filter((item) => item.id !== id)
  const showing = listShown(places).filter((one) => one.id === id)
  return without(
    { ...places, items },
    showing.map(({ place }) => place),
  )
}

export function pageAt(places: Places, place: Place | null): DocsPage | undefined {
  return places.pages.find(({ id }) => id === place)
}

export interface Shown {
  readonly place: Place
  readonly target: RecentWorkReport
  /** Its tab's. */
  readonly id: string
  /** None for the screen of another menu. */
  readonly page: DocsPage | undefined
}

export function listShown(places: Places): readonly Shown[] {
  return (Object.keys(places.shown) as Place[]).flatMap((place) => {
    const target = places.shown[place]
    return target ? { place, target, id: recentWorkId(target), page: pageAt(places, place) } : []
  })
}

/** Pages go, and other screens show nothing. */
export function without(places: Places, gone: readonly Place[]): Places {
  const isLeft = (place: Place | null | undefined) => !place || !gone.includes(place)
  return tidy({
    ...places,
    pages: places.pages.filter(({ id }) => isLeft(id)),
    topPage: isLeft(places.topPage) ? places.topPage : null,
    shown: Object.fromEntries(
      Object.entries(places.shown).filter(([place]) => isLeft(place as Place)),
    ),
    request: isLeft(places.request?.place) ? places.request : null,
  })
}

/** The text of the page may be nowhere else. */
export function holdsText({ isUnsaved, loss }: DocsPage): boolean {
  return isUnsaved || loss !== null
}

/** For unsaved text there is a way back, whatever the role has become. */
export function isAvailable(
  places: Places,
  target: RecentWorkReport,
  workspace: Workspace | null,
): boolean {
  return (
    isMenuVisible(target.menu, workspace) ||
    listShown(places).some(({ id, page }) => id === recentWorkId(target) && page && holdsText(page))
  )
}

/** The page that shows the target, else the open one if it shows nothing, else a new one comes on top. */
function withPageFor(places: Places, target: RecentWorkReport): Places {
  const sidebarMode = target.restore?.sidebarMode ?? modeOf(target.menu)
  const top = pageAt(places, places.topPage)
  const showing = listShown(places).flatMap(({ id, page }) =>
    page && id === recentWorkId(target) ? page : [],
  )
  const page =
    showing.find(holdsText) ??
    showing.find((one) => one === top) ??
    showing[0] ??
    (top && !places.shown[top.id] && !top.isUnsaved ? top : undefined)
  if (!page) return withNewPage(places, sidebarMode)
  return { ...changePage(places, page.id, { sidebarMode }), topPage: page.id }
}

function withNewPage(places: Places, sidebarMode: DocsSidebarMode): Places {
  const lastNumber = places.lastNumber + 1
  const id: PageId = `page:${lastNumber}`
  const page = { id, sidebarMode, isRead: false, isUnsaved: false, loss: null }
  return { ...places, pages: [...places.pages, page], topPage: id, lastNumber }
}

/** Of the hidden pages those stay to which a tab leads, one for each. */
function tidy(places: Places): Places {
  const ids = places.items.map(({ id }) => id)
  const seen = new Set([places.topPage && idAt(places, places.topPage)])
  const dropped = places.pages.filter((page) => {
    if (page.id === places.topPage || holdsText(page)) return false
    const id = idAt(places, page.id)
    const isNeeded = ids.includes(id) && !seen.has(id)
    seen.add(id)
    return !isNeeded
  })
  return dropped.length > 0
    ? without(
        places,
        dropped.map(({ id }) => id),
      )
    : places
}

function isPageId(place: Place): place is PageId {
  return place.startsWith('page:')
}

function idAt({ shown }: Places, place: Place): string {
  const target = shown[place]
  return target ? recentWorkId(target) : ''
}

function withTarget(items: readonly RecentWorkItem[], target: RecentWorkReport, now: number) {
  const previous = items.find(({ id }) => id === recentWorkId(target))
  return withRecentWork(items, makeRecentWorkItem(target, previous, now))
}

function modeOf(menu: AppMenuId): DocsSidebarMode {
  return menu === 'drafts' ? 'drafts' : 'documents'
}
