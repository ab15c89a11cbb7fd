import { useCallback, useEffect, useEffectEvent, useMemo } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { confirmAction, showAlert } from '../../core/dialogs/decisionQueue.ts'
import {
  WORKSPACE_RESOURCES_DELETED_EVENT,
  type WorkspaceResourcesDeleted,
} from '../../core/events/workspaceEvents.ts'
import { translate } from '../../core/language/translate.ts'
import type { RecentWorkReport, RecentWorkRestore } from '../../core/screens/recentWork.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import {
  changeInstance,
  type DocsEditors,
  pruneInstances,
  removeInstances,
  showItem,
} from '../screens/docsEditors.ts'
import { mayLeaveUnsavedWork } from '../screens/unsavedWork.ts'
import { type ReadableState, useReadableState } from '../useReadableState.ts'
import {
  clearDocsViewStateForDeletedResources,
  sidebarModeOf,
  writeDocsViewStateForRecentWork,
} from './docsViewState.ts'
import {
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
  readonly key: number
  readonly restore: RecentWorkRestore | undefined
}

export interface DocumentTarget {
  readonly id: number
  readonly title: string
  readonly versionId?: number | null
}

interface RecentWorkOptions {
  readonly userId: number | null
  readonly workspace: Workspace | null
  readonly activeMenu: AppMenuId
  readonly docs: ReadableState<DocsEditors>
  /** Shows a menu without touching the recent work. */
  readonly showMenu: (menu: AppMenuId) => void
}

interface RecentWorkState {
  readonly owner: string | null
  readonly items: readonly RecentWorkItem[]
  readonly activeId: string | null
  readonly pending: PendingRestore | null
}

interface PendingRestore extends RestoreRequest {
  readonly item: RecentWorkItem
  /** The screen has reported the target once. */
  readonly isConfirmed: boolean
}

export type RecentWork = ReturnType<typeof useRecentWork>

/** The targets a user last worked on in a workspace, and how they are opened, closed and kept. */
export function useRecentWork({
  userId,
  workspace,
  activeMenu,
  docs,
  showMenu,
}: RecentWorkOptions) {
  const workspaceId = workspace?.id ?? null
  const owner = userId && workspaceId ? `${userId}:${workspaceId}` : null
  const load = useCallback((): RecentWorkState => {
    const items = userId && workspaceId ? loadRecentWork(userId, workspaceId) : []
    return { owner, items, activeId: null, pending: null }
  }, [owner, userId, workspaceId])

  const state = useReadableState(load)
  const { read: readState, update: updateState } = state
  const read = useCallback(() => {
    const current = readState()
    return current.owner === owner ? current : load()
  }, [readState, owner, load])
  const change = useCallback(
    (next: (current: RecentWorkState) => Partial<RecentWorkState>) => {
      const current = read()
      const changes = next(current)
      updateState(() => ({ ...current, ...changes }))
      if (changes.items && userId && workspaceId) {
        saveRecentWork(userId, workspaceId, changes.items)
      }
    },
    [read, updateState, userId, workspaceId],
  )
  useEffect(() => {
    if (readState().owner !== owner) updateState(load)
  }, [owner, readState, updateState, load])

  const { items, activeId, pending } = useMemo(
    () => (state.value.owner === owner ? state.value : load()),
    [state.value, owner, load],
  )

  const record = (report: RecentWorkReport) => {
    if (!workspaceId) return
    const id = recentWorkId(report)
    change((current) => {
      if (current.pending?.item.id === id) {
        return { pending: { ...current.pending, isConfirmed: true } }
      }
      const previous = current.items.find((item) => item.id === id)
      return {
        items: withRecentWork(current.items, makeRecentWorkItem(workspaceId, report, previous)),
        activeId: id,
        // Once the screen has opened the target, whatever it shows next is the user's own way.
        pending: current.pending?.isConfirmed ? null : current.pending,
      }
    })
  }

  const open = async (item: RecentWorkItem) => {
    if (!isMenuVisible(item.menu, workspace)) {
      await showAlert(
        translate(
          '이 최근 작업에 더 이상 접근할 수 없습니다. 권한 또는 문서 상태를 확인해 주세요.',
        ),
      )
      return
    }
    const key = Math.max(Date.now(), (read().pending?.key ?? 0) + 1)
    if (isDocsMenu(item.menu)) {
      const mode = sidebarModeOf(item)
      const bound = docs.read().instances.find((page) => page.recentWorkItemId === item.id)
      const losesChanges = Boolean(bound?.isDirty && bound.sidebarMode !== mode)
      if (losesChanges && !(await mayLeaveUnsavedWork(true))) return
      const shown = showItem(docs.read(), item.id, mode, item.restore ?? null, key)
      docs.update(() => shown.editors)
      if (shown.isNew) writeDocsViewStateForRecentWork(item.workspaceId, item)
    }
    change(() => ({
      activeId: item.id,
      pending: { key, item, restore: item.restore, isConfirmed: false },
    }))
    showMenu(item.menu)
  }

  const recordAndOpen = async (report: RecentWorkReport) => {
    if (!workspaceId) return
    record(report)
    const previous = read().items.find((item) => item.id === recentWorkId(report))
    await open(makeRecentWorkItem(workspaceId, report, previous))
  }

  const close = async (item: RecentWorkItem) => {
    const isDirty = docs
      .read()
      .instances.some((page) => page.recentWorkItemId === item.id && page.isDirty)
    if (isDirty && !(await confirmAction(closeQuestion()))) return
    const { items: before, activeId: activeBefore } = read()
    const next = neighbourOf(before, item.id)
    docs.update((editors) => removeInstances(editors, (page) => page.recentWorkItemId === item.id))
    change((current) => ({ items: current.items.filter((other) => other.id !== item.id) }))
    if (activeBefore !== item.id) return
    if (next) {
      await open(next)
    } else {
      leave()
      showMenu('dashboard')
    }
  }

  const togglePin = ({ id }: RecentWorkItem) =>
    change((current) => ({
      items: pruneRecentWork(
        current.items.map((item) => (item.id === id ? { ...item, pinned: !item.pinned } : item)),
      ),
    }))

  /** The user goes elsewhere: nothing is to be restored, no tab is the current one. */
  const leave = useCallback(() => change(() => ({ activeId: null, pending: null })), [change])

  const forgetDeleted = useEffectEvent((deletion: WorkspaceResourcesDeleted) => {
    if (deletion.workspaceId !== workspaceId) return
    clearDocsViewStateForDeletedResources(deletion)
    const current = read()
    const gone = current.items.filter((item) => isRecentWorkItemAffectedByDeletion(item, deletion))
    const goneIds = gone.map((item) => item.id)
    const editors = docs.read()
    const left = removeInstances(
      editors,
      (page) =>
        goneIds.includes(page.recentWorkItemId ?? '') ||
        isRestoreAffectedByDeletion(page.restore, deletion),
    )
    if (gone.length === 0 && left === editors) return
    docs.update(() => left)
    const remaining = current.items.filter((item) => !gone.includes(item))
    change(() => ({
      items: remaining,
      pending: goneIds.includes(current.pending?.item.id ?? '') ? null : current.pending,
    }))
    const wasShown = editors.activeId !== null && left.activeId === null && isDocsMenu(activeMenu)
    if (!wasShown && !goneIds.includes(current.activeId ?? '')) return
    leave()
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
  useEffect(() => {
    updateDocs((editors) =>
      pruneInstances(
        editors,
        items.map((item) => item.id),
      ),
    )
  }, [items, updateDocs])

  return {
    items: items.map((item) => ({ ...item, unavailable: !isMenuVisible(item.menu, workspace) })),
    activeItem: items.find((item) => item.id === activeId) ?? null,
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
      record(report)
    },
    open,
    close,
    togglePin,
    leave,
    openDocument: ({ id, title, versionId }: DocumentTarget) =>
      recordAndOpen({
        menu: 'docs',
        kind: 'document',
        label: title,
        detail: translate('API 문서'),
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
        detail: translate('배포 문서'),
        targetKey: `published-document:${publishedDocumentId}`,
        restore: { publishedDocumentId },
      }),
  }
}

function closeQuestion(): string {
  return translate('저장하지 않은 변경사항이 있습니다.\n최근 작업에서 닫을까요?')
}
