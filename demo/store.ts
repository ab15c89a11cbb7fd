import type { Id } from '../contract/api/common.ts'
import type { HeaderTemplate } from '../contract/api/documents.ts'
import type { IntegrationPermissionGrant } from '../contract/api/permissions.ts'
import type { Workspace } from '../contract/api/workspaces.ts'
import { forgetCreatedLinks, readDemoCreatedLinks } from './createdLinks.ts'
import type {
  StoredCategory,
  StoredCategoryDraft,
  StoredDocument,
  StoredDraft,
  StoredGrant,
  StoredLink,
  StoredShare,
} from './records.ts'
import { refuse } from './refusals.ts'
import { CATEGORIES } from './story/categories.ts'
import { DOCUMENTS } from './story/documents.ts'
import { CATEGORY_DRAFTS, DRAFTS } from './story/drafts.ts'
import { BUILT_IN_LINKS } from './story/links.ts'
import { INTEGRATION_GRANTS, WORKSPACE } from './story/people.ts'
import { SHARES } from './story/shares.ts'

/** What a visit can change. A change replaces a list and never alters a record, so the story stays whole. */
interface DemoStore {
  workspace: Workspace
  categories: readonly StoredCategory[]
  documents: readonly StoredDocument[]
  /** Newest first, like the category drafts. */
  documentDrafts: readonly StoredDraft[]
  categoryDrafts: readonly StoredCategoryDraft[]
  /** Only those that the visitor saved, newest first. */
  headerTemplates: readonly HeaderTemplate[]
  integrationGrants: IntegrationPermissionGrant
  /** Only those that the visitor gave. */
  resourceGrants: readonly StoredGrant[]
  directShares: readonly StoredShare[]
  publicLinks: readonly StoredLink[]
  nextCategoryId: Id
  nextDocumentId: Id
  nextDraftId: Id
  nextCategoryDraftId: Id
}

const FIRST_STATE: Readonly<DemoStore> = {
  workspace: WORKSPACE,
  categories: CATEGORIES,
  documents: DOCUMENTS,
  documentDrafts: DRAFTS,
  categoryDrafts: CATEGORY_DRAFTS,
  headerTemplates: [],
  integrationGrants: INTEGRATION_GRANTS,
  resourceGrants: [],
  directShares: SHARES,
  publicLinks: BUILT_IN_LINKS,
  nextCategoryId: 9290,
  nextDocumentId: 9540,
  nextDraftId: 9690,
  nextCategoryDraftId: 9680,
}

export const store: DemoStore = {
  ...FIRST_STATE,
  publicLinks: [...BUILT_IN_LINKS, ...readDemoCreatedLinks()],
}

export function resetDemoStore(): void {
  forgetCreatedLinks()
  Object.assign(store, FIRST_STATE)
}

export function findDemoCategory(id: Id): StoredCategory {
  return withId(store.categories, id) ?? refuse('CATEGORY_NOT_FOUND')
}

export function findDemoDocument(id: Id): StoredDocument {
  return withId(store.documents, id) ?? refuse('DOCUMENT_NOT_FOUND')
}

export function findDemoDraft(id: Id): StoredDraft {
  return withId(store.documentDrafts, id) ?? refuse('DRAFT_NOT_FOUND')
}

export function findDemoCategoryDraft(id: Id): StoredCategoryDraft {
  return withId(store.categoryDrafts, id) ?? refuse('CATEGORY_DRAFT_NOT_FOUND')
}

/** The category with all above it, the root first; empty for none. */
export function demoCategoryChain(id: Id | null): readonly StoredCategory[] {
  const chain: StoredCategory[] = []
  let category = withId(store.categories, id)
  while (category && !chain.includes(category)) {
    chain.unshift(category)
    category = withId(store.categories, category.parentId)
  }
  return chain
}

export function demoCategoryPath(id: Id | null): readonly string[] {
  return demoCategoryChain(id).map(({ name }) => name)
}

/** The category itself and all below it. */
export function demoCategorySubtree(id: Id): ReadonlySet<Id> {
  const subtree = new Set([id])
  // The walk also reaches what is added on the way.
  for (const parentId of subtree) {
    for (const child of store.categories) if (child.parentId === parentId) subtree.add(child.id)
  }
  return subtree
}

export function withId<Item extends { readonly id: Id }>(
  items: readonly Item[],
  id: Id | null,
): Item | undefined {
  return items.find((item) => item.id === id)
}

/** The list with these records in the places of those that have their ids. */
export function replaced<Item extends { readonly id: Id }>(
  items: readonly Item[],
  ...changed: readonly Item[]
): readonly Item[] {
  return items.map((item) => withId(changed, item.id) ?? item)
}
