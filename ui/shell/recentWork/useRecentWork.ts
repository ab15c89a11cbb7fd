/*
 * Holds the recent-work tabs of one user in one workspace and decides what opening, closing or
 * deleting a target does to the tabs, the documents pages and the shown menu. Screens report what
 * they show through `record`; opening a tab sets a pending restore, which the screen picks up and
 * confirms with its next report of that target. Changes to the list pass through `change`, which
 * also stores them. Questions about unsaved changes come before any state is touched, and state is
 * read again after each wait.
 */
import { useCallback, useEffect, useEffectEvent } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { confirmAction, showAlert } from '../../core/dialogs/decisionQueue.ts'
import { hasUnsavedOnScreen, mayLeaveUnsavedWork } from '../../core/dialogs/unsavedWork.ts'
import {
  WORKSPACE_RESOURCES_DELETED_EVENT,
  type WorkspaceResourcesDeleted,
} from '../../core/events/workspaceEvents.ts'
import { translate } from '../../core/language/translate.ts'
import type { RecentWorkReport, RecentWorkRestore } from '../../core/screens/recentWork.ts'
import { type Owned, useOwnedState } from '../../core/state/useOwnedState.ts'
import { type ReadableState, useReadableState } from '../../core/state/useReadableState.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import {
  changeInstance,
  type DocsEditors,
  instanceOfItem,
  mustRestore,
  pruneInstances,
  removeInstances,
  showItem,
} from '../screens/docsEditors.ts'
import {
  clearDocsViewStateForDeletedResources,
  sidebarModeOf,
  writeDocsViewStateForRecentWork,
} from './docsViewState.ts'
import {
  eachOnce,
  isDocsMenu,
  isRecentWorkItemAffectedByDeletion,
  isRestoreAffectedByDeletion,
  makeRecentWorkItem,
  neighbourOf,
  pruneRecentWork,
  type RecentWorkItem,
  recentWorkId,
  withRecentWork,
} from './items.ts'
import { loadRecentWork, saveRecentWork } from './storage.ts'

/** Asks a screen to reopen a target; it applies `restore` when `key` changes. */
export interface RestoreRequest {
  /**
   * Grows with each opening, so reopening the same target still counts as a new request.
   */
  readonly key: number
  readonly restore: RecentWorkRestore | undefined
}

export interface DocumentTarget {
  readonly id: number
  readonly title: string
  /**
   * Null and undefined both leave the version out of `restore`.
   */
  readonly versionId?: number | null
}

interface RecentWorkOptions {
  /**
   * While the user or the workspace is null, nothing is loaded or stored.
   */
  readonly userId: number | null
  readonly workspace: Workspace | null
  readonly activeMenu: AppMenuId
  readonly docs: ReadableState<DocsEditors>
  /** Shows a menu without touching the recent work. */
  readonly showMenu: (menu: AppMenuId) => void
}

interface RecentWorkState {
  readonly items: readonly RecentWorkItem[]
  /** What each documents page has reported last, by the page's id. */
  readonly itemsOfPages: Readonly<Record<string, RecentWorkItem>>
  /**
   * May name an item that has left the tabs; `activeItem` is null then.
   */
  readonly activeId: string | null
  readonly pending: PendingRestore | null
}

interface PendingRestore extends RestoreRequest {
  readonly item: RecentWorkItem
  /** The screen has reported the target once. */
  readonly isConfirmed: boolean
}

const NOTHING: RecentWorkState = { items: [], itemsOfPages: {}, activeId: null, pending: null }

/** The targets a user last worked on in a workspace, and how they are opened, closed and kept. */
export function useRecentWork({
  userId,
  workspace,
  activeMenu,
  docs,
  showMenu,
}: RecentWorkOptions) {
  const workspaceId = workspace?.id ?? null
  const isOwned = userId !== null && workspaceId !== null
  // The state belongs to one pair of user and workspace, such as `1:2`. For a new pair it starts
  // from the stored list, with no current tab and nothing pending.
  const state = useOwnedState(
    useReadableState<Owned<RecentWorkState>>({ owner: null, value: NOTHING }),
    isOwned ? `${userId}:${workspaceId}` : null,
    NOTHING,
    () => (isOwned ? { ...NOTHING, items: loadRecentWork(userId, workspaceId) } : NOTHING),
  )
  const { read, update } = state
  const { items, itemsOfPages, activeId, pending } = state.value

  // Merges a partial change and stores the list only if it became another array, so a change of
  // `activeId` alone writes nothing. This relies on `read` returning the new state right after
  // `update`.
  const change = useCallback(
    (next: (current: RecentWorkState) => Partial<RecentWorkState>) => {
      const before = read().items
      update((current) => ({ ...current, ...next(current) }))
      const after = read().items
      if (isOwned && after !== before) saveRecentWork(userId, workspaceId, after)
    },
    [read, update, isOwned, userId, workspaceId],
  )

  // Takes a screen's report of what it shows. A target that is just being reopened is renamed in
  // place; any other moves to the front of its group and becomes the current tab.
  const record = useCallback(
    (report: RecentWorkReport) => {
      if (workspaceId === null) return
      change((current) => {
        const id = recentWorkId(report)
        if (current.pending?.item.id === id) {
          const { label, detail } = report
          return {
            // The list keeps its order while a target is only reopened, but no outdated title.
            items: current.items.map((item) =>
              item.id === id ? { ...item, label, detail } : item,
            ),
            pending: { ...current.pending, isConfirmed: true },
          }
        }
        // The earlier item is looked up only to carry its pin over.
        const previous = current.items.find((item) => item.id === id)
        return {
          items: withRecentWork(current.items, makeRecentWorkItem(workspaceId, report, previous)),
          activeId: id,
          // Once the screen has opened the target, whatever it shows next is the user's own way.
          pending: current.pending?.isConfirmed ? null : current.pending,
        }
      })
    },
    [change, workspaceId],
  )

  // Unsaved changes keep an item open to the user even when its menu is no longer visible, or they
  // could not be reached.
  const isAvailable = (item: RecentWorkItem, editors: DocsEditors) =>
    isMenuVisible(item.menu, workspace) || instanceOfItem(editors, item.id)?.isDirty === true

  // Changes on screen are at stake only when the menu changes. A switch between documents pages is
  // no loss, since hidden pages stay mounted.
  const dropsScreen = (menu: AppMenuId) => menu !== activeMenu && hasUnsavedOnScreen()

  const open = async (item: RecentWorkItem) => {
    // An unavailable item asks nothing here, because `show` only puts up an alert and the screen
    // stays.
    const losesChanges = isAvailable(item, docs.read()) && dropsScreen(item.menu)
    if (!losesChanges || (await mayLeaveUnsavedWork(true))) await show(item)
  }

  /** Once the screen that is shown may go. */
  const show = async (item: RecentWorkItem) => {
    if (!isAvailable(item, docs.read())) {
      await showAlert(
        translate(
          '이 최근 작업에 더 이상 접근할 수 없습니다. 권한 또는 문서 상태를 확인해 주세요.',
        ),
      )
      return
    }
    // The clock alone could repeat within a millisecond. If the pending key is 1000 and the time
    // is still 1000, the new key is 1001.
    const key = Math.max(Date.now(), (read().pending?.key ?? 0) + 1)
    if (isDocsMenu(item.menu)) {
      const mode = sidebarModeOf(item)
      const bound = instanceOfItem(docs.read(), item.id)
      const restore = item.restore ?? null
      // This second question concerns the target's own page: it has unsaved changes, and restoring
      // would replace what it shows.
      const losesChanges = Boolean(bound?.isDirty && mustRestore(bound, mode, restore))
      if (losesChanges && !(await mayLeaveUnsavedWork(true))) return
      // The pages are read again, as they may have changed while the question was open.
      const shown = showItem(docs.read(), item.id, mode, restore, key)
      docs.update(() => shown.editors)
      if (shown.isNew) writeDocsViewStateForRecentWork(item.workspaceId, item)
    }
    change((current) => ({
      // A tab that only its unsaved changes had kept is recent work again.
      items: current.items.some(({ id }) => id === item.id)
        ? current.items
        : withRecentWork(current.items, { ...item, lastOpenedAt: Date.now() }),
      activeId: item.id,
      pending: { key, item, restore: item.restore, isConfirmed: false },
    }))
    showMenu(item.menu)
  }

  // Records first, so the item is in the list with its earlier pin, then opens it like a tab that
  // was clicked.
  const recordAndOpen = async (report: RecentWorkReport) => {
    if (workspaceId === null) return
    record(report)
    const previous = read().items.find((item) => item.id === recentWorkId(report))
    await open(makeRecentWorkItem(workspaceId, report, previous))
  }

  const close = async (item: RecentWorkItem) => {
    // Looks through all pages bound to the item, since more than one can show the same target.
    const isDirty = docs
      .read()
      .instances.some((page) => page.recentWorkItemId === item.id && page.isDirty)
    // A tab held only by unsaved changes is missing from the list, so the item is added at the end
    // and dropped again if it was there. With A and B listed, closing C leads to B.
    const successor = () => neighbourOf(eachOnce([...read().items, item]), item.id)
    // Both are functions because the list and the current tab may change while the question is
    // open.
    const isCurrent = () => read().activeId === item.id
    const losesChanges = isDirty || (isCurrent() && dropsScreen(successor()?.menu ?? 'dashboard'))
    if (losesChanges && !(await confirmAction(closeQuestion()))) return
    // Found before the item is removed. Closing the first of 3, 2, 1 gives 2; afterwards the item
    // would count as the last and give 1.
    const next = successor()
    docs.update((editors) => removeInstances(editors, (page) => page.recentWorkItemId === item.id))
    change((current) => ({ items: current.items.filter((other) => other.id !== item.id) }))
    // Closing a tab in the background leaves the screen alone.
    if (!isCurrent()) return
    leave()
    // Calls `show` and not `open`, because the user has already agreed to leave the screen and
    // must not be asked twice.
    if (next) await show(next)
    else showMenu('dashboard')
  }

  // Pruning again moves the item at once: pinning the last of three unpinned items puts it first.
  const togglePin = ({ id }: RecentWorkItem) =>
    change((current) => ({
      items: pruneRecentWork(
        current.items.map((item) => (item.id === id ? { ...item, pinned: !item.pinned } : item)),
      ),
    }))

  /** The user goes elsewhere: nothing is to be restored, no tab is the current one. */
  const leave = useCallback(() => change(() => ({ activeId: null, pending: null })), [change])

  // An effect event, so the listener below can be added once and still see the current menu and
  // workspace.
  const forgetDeleted = useEffectEvent((deletion: WorkspaceResourcesDeleted) => {
    if (deletion.workspaceId !== workspaceId) return
    clearDocsViewStateForDeletedResources(deletion)
    const current = read()
    const gone = current.items.filter((item) => isRecentWorkItemAffectedByDeletion(item, deletion))
    const goneIds = gone.map((item) => item.id)
    const remaining = current.items.filter((item) => !gone.includes(item))
    change(() => ({
      items: gone.length > 0 ? remaining : current.items,
      pending: goneIds.includes(current.pending?.item.id ?? '') ? null : current.pending,
    }))
    // Kept to compare which page was active before and after the removal.
    const editors = docs.read()
    // What was not saved yet is all that is left of the target.
    const left = removeInstances(
      editors,
      (page) =>
        !page.isDirty &&
        (goneIds.includes(page.recentWorkItemId ?? '') ||
          isRestoreAffectedByDeletion(page.restore, deletion)),
    )
    docs.update(() => left)
    // On a documents menu the page decides, as one with unsaved changes stays although its item is
    // gone. Elsewhere the current tab decides.
    const isShownGone = isDocsMenu(activeMenu)
      ? left.activeId !== editors.activeId
      : goneIds.includes(current.activeId ?? '')
    if (!isShownGone) return
    leave()
    // The list is in tab order, so this is the first tab whose menu the user may still see.
    const next = remaining.find((item) => isMenuVisible(item.menu, workspace))
    if (next) void open(next)
    else showMenu('docs')
  })
  useEffect(() => {
    const onDeleted = (event: CustomEvent<WorkspaceResourcesDeleted>) => forgetDeleted(event.detail)
    window.addEventListener(WORKSPACE_RESOURCES_DELETED_EVENT, onDeleted)
    return () => window.removeEventListener(WORKSPACE_RESOURCES_DELETED_EVENT, onDeleted)
  }, [])

  const updateDocs = docs.update
  const shownPageId = docs.value.activeId
  // biome-ignore lint/correctness/useExhaustiveDependencies: the page that was shown may go once another one is
  useEffect(() => {
    updateDocs((editors) =>
      pruneInstances(
        editors,
        items.map((item) => item.id),
      ),
    )
  }, [items, shownPageId, updateDocs])

  // A tab is the only way back to a hidden page, so unsaved changes keep theirs whatever the list drops.
  const unsavedItems = docs.value.instances.flatMap((page) =>
    page.isDirty ? (itemsOfPages[page.id] ?? []) : [],
  )
  // Listed items come first and win over a page's own copy. Tabs held by unsaved changes follow,
  // so five listed items and one such page make six tabs.
  const tabs = eachOnce([...items, ...unsavedItems])

  return {
    items: tabs.map((item) => ({ ...item, unavailable: !isAvailable(item, docs.value) })),
    activeItem: tabs.find((item) => item.id === activeId) ?? null,
    /** What the screen of the menu is to reopen, if anything. */
    restoreFor: (menu: AppMenuId): RestoreRequest | null =>
      pending?.item.menu === menu ? pending : null,
    record,
    /** A report of the documents page that is on screen also binds that page to its target. */
    recordFromDocsPage: (pageId: string, report: RecentWorkReport) => {
      docs.update((editors) =>
        changeInstance(editors, pageId, {
          recentWorkItemId: recentWorkId(report),
          ...(report.restore && { restore: report.restore }),
        }),
      )
      if (workspaceId === null) return
      const item = makeRecentWorkItem(workspaceId, report, undefined)
      // Remembered per page and apart from the list, so that a page with unsaved changes can still
      // supply its tab after the list has dropped the item.
      change((current) => ({ itemsOfPages: { ...current.itemsOfPages, [pageId]: item } }))
      record(report)
    },
    /** Takes tabs away whose targets are gone. The pages that show them find that out themselves. */
    forget: (ids: readonly string[]) =>
      change((current) => ({ items: current.items.filter(({ id }) => !ids.includes(id)) })),
    open,
    close,
    togglePin,
    leave,
    // The version is not part of the key, so all versions of document 7 share the tab
    // `docs:document:document:7`.
    openDocument: ({ id, title, versionId }: DocumentTarget) =>
      recordAndOpen({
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
      }),
    openPublishedDocument: (publishedDocumentId: number, title: string) =>
      recordAndOpen({
        menu: 'shared',
        kind: 'published-document',
        label: title,
        detail: '배포 문서',
        targetKey: `published-document:${publishedDocumentId}`,
        restore: { publishedDocumentId },
      }),
  }
}

function closeQuestion(): string {
  return translate('저장하지 않은 변경사항이 있습니다.\n최근 작업에서 닫을까요?')
}
