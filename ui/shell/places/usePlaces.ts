import { useCallback, useEffect } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { confirmAction, showAlert } from '../../core/dialogs/decisionQueue.ts'
import { translate } from '../../core/language/translate.ts'
import type { PageId, PlacesOffer } from '../../core/screens/place.tsx'
import type {
  DocsSidebarMode,
  RecentWorkReport,
  RecentWorkRestore,
} from '../../core/screens/recentWork.ts'
import { type Owned, useOwnedState } from '../../core/state/useOwnedState.ts'
import type { ReadableState } from '../../core/state/useReadableState.ts'
import {
  neighbourOf,
  pruneRecentWork,
  type RecentWorkItem,
  recentWorkId,
} from '../recentWork/items.ts'
import { loadRecentWork, saveRecentWork } from '../recentWork/storage.ts'
import { hasUnsavedText, mayGo } from './mayGo.ts'
import {
  askFor,
  changePage,
  closeTab,
  holdsText,
  isAvailable,
  isDocsMenu,
  listShown,
  NO_PLACES,
  openLinked,
  openMenu,
  openTarget,
  type Places,
  pageAt,
  pageLeftFor,
  placeOnScreen,
  report,
  shownOnScreen,
  tabsOf,
} from './places.ts'
import { targetLossAlert } from './takingTexts.ts'
import { useTakingAway } from './useTakingAway.ts'

export type OwnedPlaces = Owned<Places>

export const NO_OWNED_PLACES: OwnedPlaces = { owner: null, value: NO_PLACES }

export interface DocumentLink {
  readonly id: Id
  readonly title: string
  readonly versionId?: Id | null
}

export interface DraftLink {
  readonly id: Id
  readonly title: string
  readonly sourceDocumentId: Id | null
}

interface PlacesOptions {
  readonly state: ReadableState<OwnedPlaces>
  readonly userId: Id | null
  readonly workspace: Workspace | null
  readonly activeMenu: AppMenuId
  readonly showMenu: (menu: AppMenuId) => void
}

/** Takes the steps of `places.ts` for one user in one workspace, once the user agrees to what goes. */
export function usePlaces({ state, userId, workspace, activeMenu, showMenu }: PlacesOptions) {
  const workspaceId = workspace?.id ?? null
  const isOwned = userId !== null && workspaceId !== null
  const { value, read, update } = useOwnedState(
    state,
    isOwned ? `${userId}:${workspaceId}` : null,
    NO_PLACES,
    ({ lastNumber }) => ({
      ...NO_PLACES,
      lastNumber,
      items: isOwned ? loadRecentWork(userId, workspaceId) : [],
    }),
  )
  const change = useCallback(
    (step: (places: Places) => Places) => {
      const { items } = read()
      update(step)
      if (isOwned && read().items !== items) saveRecentWork(userId, workspaceId, read().items)
    },
    [read, update, isOwned, userId, workspaceId],
  )

  const show = (target: RecentWorkReport, step = openTarget) => {
    change((places) => step(places, target))
    showMenu(target.menu)
  }
  const goTo = (menu: AppMenuId, givenUp: PageId | null = null) => {
    change((places) => openMenu(places, menu, givenUp))
    showMenu(menu)
  }

  /** False when the user would rather keep what would go. */
  const open = async (target: RecentWorkReport, step = openTarget): Promise<boolean> => {
    if (!isAvailable(read(), target, workspace)) {
      await showAlert(
        translate(
          '이 최근 작업에 더 이상 접근할 수 없습니다. 권한 또는 문서 상태를 확인해 주세요.',
        ),
      )
      return false
    }
    if (target.menu !== activeMenu && !(await mayGo(read(), 'screen'))) return false
    show(target, step)
    return true
  }

  const navigate = async (menu: AppMenuId): Promise<void> => {
    if (menu === activeMenu) return
    const page = pageLeftFor(read(), menu)
    if (!(await mayGo(read(), 'screen', ...(page ? [page] : [])))) return
    goTo(menu, page)
  }

  const close = async ({ id }: RecentWorkItem): Promise<void> => {
    const isMarked = () => idOnScreen(read(), activeMenu) === id
    const next = () =>
      neighbourOf(
        tabsOf(read()).filter((item) => item.id === id || isAvailable(read(), item, workspace)),
        id,
      )
    const pages = listShown(read()).flatMap((one) => (one.id === id && one.page ? one.page.id : []))
    const leavesScreen = isMarked() && (next()?.menu ?? 'dashboard') !== activeMenu
    const going = [...pages, ...(leavesScreen ? (['screen'] as const) : [])]
    const losesText = going.some((one) => hasUnsavedText(read(), one))
    if (losesText && !(await confirmAction(closeQuestion()))) return
    const successor = next()
    const mustOpenAnother = isMarked()
    change((places) => closeTab(places, id))
    if (!mustOpenAnother) return
    if (successor) show(successor)
    else goTo('dashboard')
  }

  const togglePin = ({ id }: RecentWorkItem) =>
    change((places) => ({
      ...places,
      items: pruneRecentWork(
        places.items.map((item) => (item.id === id ? { ...item, pinned: !item.pinned } : item)),
      ),
    }))

  const take = useTakingAway({
    workspace,
    activeMenu,
    pages: value.pages,
    read,
    change,
    show,
    goTo,
  })

  const needsPage = isOwned && isDocsMenu(activeMenu) && value.topPage === null
  useEffect(() => {
    if (needsPage) change((places) => openMenu(places, activeMenu))
  }, [needsPage, activeMenu, change])

  const offer: PlacesOffer = {
    request: value.request,
    onOpened: (key) =>
      change((places) => (places.request?.key === key ? { ...places, request: null } : places)),
    onShown: (place, target) => change((places) => report(places, place, target)),
    onLost: (place, targetKey, why) => {
      if (!why) return change((places) => changePage(places, place, { loss: null }))
      const { shown, items } = read()
      const lost = [shown[place], ...items.filter(({ menu }) => menu === place)].find(
        (target) => target?.targetKey === targetKey,
      )
      if (lost) take({ ids: [recentWorkId(lost)], why })
    },
    returnToText: (place, targetKey) => {
      const written = listShown(read()).find(
        (one) =>
          one.place !== place &&
          one.target.targetKey === targetKey &&
          one.page &&
          holdsText(one.page),
      )
      // Whoever has left the place meanwhile stays where they are.
      if (written && placeOnScreen(read(), activeMenu) === place) show(written.target)
      return written !== undefined
    },
  }

  const lostIds = listShown(value).flatMap(({ id, page }) => (page?.loss ? id : []))

  return {
    /** Whose targets may be gone without a word. */
    uncertainTabs: value.items.filter(({ id }) => !lostIds.includes(id)),
    tabs: tabsOf(value).map((item) => ({
      ...item,
      isAvailable: isAvailable(value, item, workspace),
    })),
    /** What the user sees, whether or not it has a tab. */
    shown: shownOnScreen(value, activeMenu),
    pageOnScreen: isDocsMenu(activeMenu) ? pageAt(value, value.topPage) : undefined,
    pages: value.pages,
    topPage: value.topPage,
    offer,
    navigate,
    openTab: (item: RecentWorkItem) => open(item),
    closeTab: close,
    togglePin,
    openDocument: ({ id, title, versionId }: DocumentLink) =>
      open(
        {
          menu: 'docs',
          kind: 'document',
          label: title,
          detail: 'API 문서',
          targetKey: `document:${id}`,
          restore: {
            sidebarMode: 'documents',
            documentId: id,
            ...(versionId != null && { documentVersionId: versionId }),
          },
        },
        openLinked,
      ),
    openDraft: ({ id, title, sourceDocumentId }: DraftLink) =>
      open(
        {
          menu: 'drafts',
          kind: 'document-draft',
          label: title,
          detail: '변경안',
          targetKey: `document-draft:${id}`,
          restore: { sidebarMode: 'drafts', documentDraftId: id },
          sourceDocumentId,
        },
        openLinked,
      ),
    /** Whether the user has unsaved text in the document or in a draft of it. */
    isBeingWritten: (documentId: Id): boolean =>
      listShown(read()).some(
        ({ target: { targetKey, sourceDocumentId }, page }) =>
          page?.isUnsaved === true &&
          (sourceDocumentId === documentId || targetKey === `document:${documentId}`),
      ),
    openPublishedDocument: (publishedDocumentId: Id, title: string) =>
      open(
        {
          menu: 'shared',
          kind: 'published-document',
          label: title,
          detail: '배포 문서',
          targetKey: `published-document:${publishedDocumentId}`,
          restore: { publishedDocumentId },
        },
        openLinked,
      ),
    /** For what only the received documents can name. False when the user would rather stay. */
    openReceived: async (restore: RecentWorkRestore): Promise<boolean> => {
      if (activeMenu !== 'received-shared' && !(await mayGo(read(), 'screen'))) return false
      change((places) => askFor(places, 'received-shared', restore))
      showMenu('received-shared')
      return true
    },
    /** For drafts that were found to be gone. */
    takeDeletedDrafts: (ids: readonly string[], wasAway: boolean) => {
      // Of the one on the screen the user is told in any case.
      const shownId = idOnScreen(read(), activeMenu)
      const untold = read().items.filter(({ id }) => ids.includes(id) && id !== shownId)
      take({ ids, why: 'deleted' })
      if (!wasAway || untold.length === 0) return
      void showAlert(untold.map((item) => targetLossAlert(item, 'deleted')).join('\n'))
    },
    changeSidebarMode: (pageId: PageId, sidebarMode: DocsSidebarMode) => {
      change((places) => changePage(places, pageId, { sidebarMode }))
      showMenu(sidebarMode === 'drafts' && workspace?.scope === 'TEAM' ? 'drafts' : 'docs')
    },
    changeUnsaved: (pageId: PageId, isUnsaved: boolean) =>
      change((places) => changePage(places, pageId, { isUnsaved })),
  }
}

function idOnScreen(places: Places, menu: AppMenuId): string | null {
  const shown = shownOnScreen(places, menu)
  return shown && recentWorkId(shown)
}

function closeQuestion(): string {
  return translate('저장하지 않은 변경사항이 있습니다.\n최근 작업에서 닫을까요?')
}
