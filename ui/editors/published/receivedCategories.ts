import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import type { ReceivedSharedDocument } from '../../../contract/api/shares.ts'
import { groupBy } from '../../../contract/groupBy.ts'
import { toEpochMillis } from '../../core/display/dates.ts'
import { compareInKorean } from '../../core/display/koreanOrder.ts'
import {
  type Branch,
  buildBranches,
  filterBranches,
  publishedSubtreeDocuments,
} from './branches.ts'

/** A received document that also fits wherever a published one is asked for. */
export type ReceivedDocument = ReceivedSharedDocument & PublishedDocument
export type ReceivedBranch = Branch<ReceivedDocument>

/** One root for each workspace that sent something. On every level the latest delivery is first. */
export function buildReceivedTree(
  documents: readonly ReceivedDocument[],
): readonly ReceivedBranch[] {
  return [...groupBy(documents, ({ sourceWorkspaceId }) => sourceWorkspaceId)]
    .map(([workspaceId, sent]) =>
      buildBranches(sent[0]?.sourceWorkspaceName ?? '', sent, {
        keyOf: (path) => receivedBranchKey(workspaceId, path),
        compareBranches,
        breakTie: compareTitles,
      }),
    )
    .sort(compareBranches)
}

export function filterReceivedTree(
  tree: readonly ReceivedBranch[],
  search: string,
): readonly ReceivedBranch[] {
  return filterBranches(tree, search, (document) => [
    document.title,
    document.method,
    document.endpoint,
    document.sourceWorkspaceName,
    document.categoryPath.join(' / '),
    document.sharedByDisplayName,
    document.sharedByUsername,
    ...document.receivedVia.map(({ label }) => label),
  ])
}

export function collectCategoryDocuments(category: ReceivedBranch): readonly ReceivedDocument[] {
  return publishedSubtreeDocuments(category, compareTitles)
}

/** Every branch has a document somewhere below it. */
export function senderNameOf({ documents: [own], children: [child] }: ReceivedBranch): string {
  return own?.sourceWorkspaceName ?? (child ? senderNameOf(child) : '')
}

export function toReceivedDocument(record: ReceivedSharedDocument): ReceivedDocument {
  return {
    ...record,
    id: record.publishedDocumentId,
    updatedAt: record.latestSharedAt,
    hasUnseenUpdate: receivedDocumentHasUpdate(record),
  }
}

function receivedDocumentHasUpdate(record: ReceivedSharedDocument): boolean {
  return (toEpochMillis(record.publishedAt) ?? 0) > (toEpochMillis(record.latestSharedAt) ?? 0)
}

/** Of a category, and with an empty path of the workspace itself. */
export function receivedBranchKey(workspaceId: Id, path: readonly string[]): string {
  const workspace = `workspace:${workspaceId}`
  if (path.length === 0) return workspace
  return `${workspace}/category:${path.map(encodeURIComponent).join('/')}`
}

/** The workspace that a `receivedBranchKey` names. */
export function senderOfBranch(key: string): Id {
  return Number(/\d+/.exec(key))
}

/** From the workspace down to the category itself. */
export function receivedAncestorKeys(workspaceId: Id, path: readonly string[]): readonly string[] {
  return Array.from({ length: path.length + 1 }, (_, length) =>
    receivedBranchKey(workspaceId, path.slice(0, length)),
  )
}

export function receivedDocumentKey(id: Id): string {
  return `received-document:${id}`
}

function compareBranches(a: ReceivedBranch, b: ReceivedBranch): number {
  return b.latestAt - a.latestAt || compareInKorean(a.name, b.name)
}

function compareTitles(a: ReceivedDocument, b: ReceivedDocument): number {
  return compareInKorean(a.title, b.title)
}
