import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { cut } from '../base/text.ts'
import { deleteThings } from '../documents/deletion.ts'
import { forgetOrigin, keepOrigin } from '../documents/origin.ts'
import { documentIdsIn, renumber } from '../documents/rules.ts'
import type { ComparedOperation, ExistingDocument } from '../imports/compare.ts'
import type { AddressChanges } from '../imports/places/addressChanges.ts'
import { MissingCategories } from '../imports/places/missingCategories.ts'
import { changeAddresses, keepBases, keptOrigin, writeDocuments } from '../imports/write.ts'
import { countVersion, disclaimDocuments, findUntouched, rememberDocuments } from './documents.ts'
import { gitFailure } from './failures.ts'
import { type Commit, History } from './history.ts'
import type { Plan } from './plan.ts'

export interface Applied {
  readonly created: number
  readonly updated: number
  readonly deleted: number
  /** Of the above, or that the category was made. */
  readonly hasChanges: boolean
  /** SHARED: the file names another one, but readers outside or another API use that of today. */
  readonly baseUrl: 'CHANGED' | 'SHARED' | 'UNCHANGED'
  /** Of the documents that stay although the file has dropped their operations. */
  readonly keptTitles: readonly string[]
}

/** Writes all of a plan, or throws. It publishes nothing. */
export function applyPlan(change: Change, commit: Commit, plan: Plan): Applied {
  const { connection, job } = commit
  const { id, workspaceId, documentSource, headCommitSha } = connection
  const { operations, ofApi, unmentioned, dropped, addressChanges } = plan
  refuseConflicts(operations)
  // What only an earlier file had has not left this one.
  if (headCommitSha === null) disclaimDocuments(change, unmentioned)
  // An analysis may have overlooked an operation; only a file says that one is gone.
  const isFile = documentSource === 'OPENAPI'
  const deleted = new Set(isFile ? findUntouched(change.database, id, unmentioned) : [])
  changeAddresses(change, addressChanges)
  const categoryId = new MissingCategories(change, workspaceId).idOf(plan.place)
  if (categoryId === null) throw gitFailure('CATEGORY_DELETED')
  const history = new History(change, commit)
  const documentIds = writeDocuments(change, operations, {
    workspaceId,
    comment: history.comment,
    categoryIdOf: () => categoryId,
    record: (version, before) => {
      countVersion(change, id, version.documentId, !before)
      history.recordVersion(version, before)
    },
  })
  rememberDocuments(change, id, documentIds)
  keepBases(change, operations, documentIds)
  const taken = operations.flatMap(({ existing }) =>
    existing && !ofApi.has(existing) ? existing.id : [],
  )
  // An analysis names no API to which they could belong instead.
  if (plan.origin) forgetOrigin(change, taken)
  keepOrigin(change, documentIds, keptOrigin(plan.origin, operations, ofApi))
  for (const document of deleted) history.recordDeletion(document)
  deleteDocuments(change, workspaceId, [...deleted])
  history.notifyTeam()
  change.database.run`
    UPDATE git_connections
    SET category_id = ${categoryId}, planned_category_name = NULL, head_commit_sha = ${job.commitSha}
    WHERE id = ${id}`
  const created = operations.filter(({ existing }) => !existing).length
  const updated = operations.filter(({ outcome }) => outcome).length
  return {
    created,
    updated,
    deleted: deleted.size,
    hasChanges: created + updated + deleted.size + plan.place.missing.length > 0,
    baseUrl: baseUrlAfter(addressChanges),
    keptTitles: dropped
      .filter((document) => !deleted.has(document))
      .map(({ title }) => cut(title, LONGEST_TITLE)),
  }
}

function baseUrlAfter({ changed, kept }: AddressChanges): Applied['baseUrl'] {
  if (changed.length > 0) return 'CHANGED'
  return kept.some(({ sharedWith }) => sharedWith !== null) ? 'SHARED' : 'UNCHANGED'
}

/** A message names no more. */
export const MOST_NAMED = 5
const LONGEST_TITLE = 100
const LONGEST_AUTHORS = 50

/** Somebody is changing the same thing. */
function refuseConflicts(operations: readonly ComparedOperation[]) {
  const taken = operations.flatMap(({ existing, outcome }) => {
    if (!existing || outcome?.changeStatus !== 'CONFLICT') return []
    const authors = cut(outcome.draftAuthors.join(', '), LONGEST_AUTHORS)
    return `${cut(existing.title, LONGEST_TITLE)} (${authors})`
  })
  if (taken.length === 0) return
  const named = taken.length > MOST_NAMED ? [...taken.slice(0, MOST_NAMED), '…'] : taken
  throw gitFailure('OPEN_DRAFT', named.join(', '))
}

function deleteDocuments(change: Change, workspaceId: Id, documents: readonly ExistingDocument[]) {
  if (documents.length === 0) return
  const deletedDocumentIds = documents.map(({ id }) => id)
  deleteThings(change, workspaceId, { deletedCategoryIds: [], deletedDocumentIds })
  for (const categoryId of new Set(documents.map((document) => document.categoryId))) {
    renumber(change, documentIdsIn(change, workspaceId, categoryId))
  }
}
