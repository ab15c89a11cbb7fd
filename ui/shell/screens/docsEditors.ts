import { hasSameMembers } from '../../core/hasSameMembers.ts'
import type { DocsPage } from '../../core/screens/frameOffer.ts'
import type { DocsSidebarMode, RecentWorkRestore } from '../../core/screens/recentWork.ts'

/** One documents page. Pages stay mounted while hidden, so that returning to one loses nothing. */
export interface DocsEditorInstance extends DocsPage {
  /** The recent-work item it shows. */
  readonly recentWorkItemId: string | null
  readonly isDirty: boolean
}

export interface DocsEditors {
  readonly instances: readonly DocsEditorInstance[]
  readonly activeId: string | null
  readonly lastNumber: number
}

export const NO_DOCS_EDITORS: DocsEditors = { instances: [], activeId: null, lastNumber: 0 }

export function activeInstance(editors: DocsEditors): DocsEditorInstance | undefined {
  return editors.instances.find((instance) => instance.id === editors.activeId)
}

export function hasUnsavedWork(editors: DocsEditors): boolean {
  return editors.instances.some((instance) => instance.isDirty)
}

/** Of several pages with one item, the one with unsaved changes: nothing else leads back to it. */
export function instanceOfItem(
  editors: DocsEditors,
  itemId: string,
): DocsEditorInstance | undefined {
  const bound = editors.instances.filter((instance) => instance.recentWorkItemId === itemId)
  const unsaved = bound.filter((instance) => instance.isDirty)
  const candidates = unsaved.length > 0 ? unsaved : bound
  return candidates.find((instance) => instance.id === editors.activeId) ?? candidates[0]
}

/** Adds a page and shows it. */
export function addInstance(
  editors: DocsEditors,
  fields: Partial<Pick<DocsEditorInstance, 'recentWorkItemId' | 'sidebarMode' | 'restore'>> = {},
  now = Date.now(),
): DocsEditors {
  const lastNumber = editors.lastNumber + 1
  const id = `docs-editor:${lastNumber}`
  const instance: DocsEditorInstance = {
    id,
    recentWorkItemId: null,
    sidebarMode: 'documents',
    restore: null,
    restoreKey: now,
    isDirty: false,
    ...fields,
  }
  return { instances: [...editors.instances, instance], activeId: id, lastNumber }
}

/** Gives the same record when nothing differs, so that a page may report from an effect. */
export function changeInstance(
  editors: DocsEditors,
  id: string,
  change: Partial<Omit<DocsEditorInstance, 'id'>>,
): DocsEditors {
  const page = editors.instances.find((instance) => instance.id === id)
  if (!page) return editors
  const { restore = page.restore } = change
  const isSameRestore = restore && page.restore && hasSameMembers(restore, page.restore)
  const changed = { ...page, ...change, restore: isSameRestore ? page.restore : restore }
  if (hasSameMembers(changed, page)) return editors
  return {
    ...editors,
    instances: editors.instances.map((instance) => (instance === page ? changed : instance)),
  }
}

/** Shows the page bound to the item, or a new one. `isNew` tells which of the two happened. */
export function showItem(
  editors: DocsEditors,
  itemId: string,
  sidebarMode: DocsSidebarMode,
  restore: RecentWorkRestore | null,
  now = Date.now(),
): { readonly editors: DocsEditors; readonly isNew: boolean } {
  const bound = instanceOfItem(editors, itemId)
  if (!bound) {
    return {
      editors: addInstance(editors, { recentWorkItemId: itemId, sidebarMode, restore }, now),
      isNew: true,
    }
  }
  // A page without edits may have lost its target since; one that still shows it stays as it is.
  const isRestored = !bound.isDirty || mustRestore(bound, sidebarMode, restore)
  const change = { sidebarMode, ...(isRestored && { restore, restoreKey: now }) }
  return {
    editors: { ...changeInstance(editors, bound.id, change), activeId: bound.id },
    isNew: false,
  }
}

/** Whether a page that is there already must open its target anew, and so drop what it shows. */
export function mustRestore(
  page: DocsEditorInstance,
  sidebarMode: DocsSidebarMode,
  restore: RecentWorkRestore | null,
): boolean {
  // With another list the selection is lost.
  if (page.sidebarMode !== sidebarMode) return true
  const versionId = restore?.documentVersionId
  // Unsaved changes to that very version are what the user comes back to.
  return versionId != null && !(page.isDirty && page.restore?.documentVersionId === versionId)
}

export function removeInstances(
  editors: DocsEditors,
  isRemoved: (instance: DocsEditorInstance) => boolean,
): DocsEditors {
  const instances = editors.instances.filter((instance) => !isRemoved(instance))
  if (instances.length === editors.instances.length) return editors
  const isActiveLeft = instances.some((instance) => instance.id === editors.activeId)
  return { ...editors, instances, activeId: isActiveLeft ? editors.activeId : null }
}

/** Drops hidden pages whose item left the recent-work list, but never one with unsaved changes. */
export function pruneInstances(
  editors: DocsEditors,
  listedItemIds: readonly string[],
): DocsEditors {
  return removeInstances(
    editors,
    (instance) =>
      instance.id !== editors.activeId &&
      !instance.isDirty &&
      instance.recentWorkItemId !== null &&
      !listedItemIds.includes(instance.recentWorkItemId),
  )
}
