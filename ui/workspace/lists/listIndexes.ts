import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentSummary } from '../../../contract/api/documents.ts'
import { buildCategoryTree, type CategoryTreeNode } from '../../model/categoryTree.ts'
import { byListPosition } from '../../model/records.ts'

/** What follows from categories and documents, worked out once for all pages. */
export interface ListIndexes {
  readonly categoriesById: ReadonlyMap<Id, Category>
  readonly documentsById: ReadonlyMap<Id, DocumentSummary>
  readonly roots: readonly CategoryTreeNode[]
  readonly uncategorized: readonly DocumentSummary[]
  readonly branches: ReadonlyMap<Id, BranchFacts>
  readonly documentsNeedingPublish: readonly PublishableDocument[]
}

/** It has a version that readers don't see. */
export interface PublishableDocument extends DocumentSummary {
  readonly latestVersionNumber: number
}

/** Of a category with all that lies under it. */
export interface BranchFacts {
  readonly documentCount: number
  readonly needsPublish: boolean
}

export function buildListIndexes(
  categories: readonly Category[],
  documents: readonly DocumentSummary[],
): ListIndexes {
  const roots = buildCategoryTree(categories, documents)
  return {
    categoriesById: new Map(categories.map((category) => [category.id, category])),
    documentsById: new Map(documents.map((document) => [document.id, document])),
    roots,
    uncategorized: documents.filter(({ categoryId }) => categoryId === null).sort(byListPosition),
    branches: branchFactsOf(roots),
    documentsNeedingPublish: documents.filter(needsPublish),
  }
}

export function needsPublish(document: DocumentSummary): document is PublishableDocument {
  return (document.latestVersionNumber ?? 0) > (document.publishedVersionNumber ?? 0)
}

/** A row that is shown while the backend still creates it. Nothing can be done with it yet. */
export function isBeingCreated(row: { readonly id: Id }): boolean {
  return row.id < 0
}

function branchFactsOf(roots: readonly CategoryTreeNode[]): ReadonlyMap<Id, BranchFacts> {
  const branches = new Map<Id, BranchFacts>()
  const visit = (node: CategoryTreeNode): BranchFacts => {
    const below = node.children.map(visit)
    const facts = {
      documentCount: below.reduce((sum, child) => sum + child.documentCount, node.documents.length),
      needsPublish: node.documents.some(needsPublish) || below.some((child) => child.needsPublish),
    }
    branches.set(node.id, facts)
    return facts
  }
  for (const root of roots) visit(root)
  return branches
}
