import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { WorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import type { Loss, Place } from '../../core/screens/place.tsx'
import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import type { RecentWorkItem } from '../recentWork/items.ts'
import {
  changePage,
  isAvailable,
  listShown,
  type Places,
  type Shown,
  tabsOf,
  without,
} from './places.ts'

/** Something is taken from the user: deleted, closed to them, or of a menu that their role has lost. */
export interface Taking {
  /** Of the targets' tabs. */
  readonly ids: readonly string[]
  readonly why: Loss | 'role'
  /** The user deletes it, on the screen that is open. */
  readonly isOwn: boolean
}

type Fate =
  /** Its text may be nowhere else: page and tab stay, under a notice. */
  | 'stays'
  /** Page and tab go. */
  | 'goes'
  /** The tab goes, and the screen stays open with nothing chosen. */
  | 'is emptied'
  /** The tab goes. The page is about to show the official document in place of its draft. */
  | 'moves on'

/** The one decision about every place whose target is taken away. */
function fateOf({ page, target }: Shown, why: Taking['why'], isOwn: boolean): Fate {
  const isDraft = target.kind === 'document-draft' || target.kind === 'category-draft'
  if (!page) return 'is emptied'
  if (isOwn) return isDraft ? 'moves on' : 'goes'
  if (page.isUnsaved) return 'stays'
  // With the draft everything went that was saved in it.
  return isDraft && why === 'deleted' && page.isRead ? 'stays' : 'goes'
}

export function takeAway(
  places: Places,
  { ids, why, isOwn }: Taking,
  onScreen: Place | null,
): Places {
  const taken = listShown(places)
    .filter(({ id }) => ids.includes(id))
    .map((one) => ({ ...one, fate: fateOf(one, why, isOwn && one.place === onScreen) }))
  const staying = taken.filter(({ fate }) => fate === 'stays')
  const going = taken.filter(({ fate }) => fate === 'goes' || fate === 'is emptied')

  const loss = why === 'role' ? null : why
  const marked = staying.reduce((now, { place }) => changePage(now, place, { loss }), places)
  const goneIds = ids.filter((id) => !staying.some((one) => one.id === id))
  const items = places.items.filter(({ id }) => !goneIds.includes(id))
  return without(
    { ...marked, items },
    going.map(({ place }) => place),
  )
}

/** All that is gone with the documents and categories, also where only a tab is left of it. */
export function idsDeletedWith(
  places: Places,
  { deletedCategoryIds, deletedDocumentIds }: WorkspaceResourcesDeleted,
): readonly string[] {
  const isDeleted = ({ kind, restore, sourceDocumentId }: RecentWorkReport) => {
    switch (kind) {
      case 'document':
        return deletedDocumentIds.some((id) => id === restore?.documentId)
      case 'document-draft':
        return deletedDocumentIds.some((id) => id === sourceDocumentId)
      case 'category':
      case 'category-draft':
        return deletedCategoryIds.some((id) => id === restore?.categoryId)
      default:
        return false
    }
  }
  const shown = listShown(places).map(({ id, target }) => ({ ...target, id }))
  return [...places.items, ...shown].filter(isDeleted).map(({ id }) => id)
}

/**
 * What is open of menus that the role has lost, once nothing in it is unsaved. What is only a tab
 * waits for the role to come back.
 */
export function idsLostWithRole(places: Places, workspace: Workspace): readonly string[] {
  return listShown(places).flatMap(({ id, target, page }) =>
    isMenuVisible(target.menu, workspace) || page?.isUnsaved ? [] : id,
  )
}

/** What opens in the place of a page that went, if anything is left. */
export function nextAfterLoss(
  places: Places,
  workspace: Workspace | null,
): RecentWorkItem | undefined {
  return tabsOf(places).find((tab) => isAvailable(places, tab, workspace))
}
