import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { cut } from '../base/text.ts'
import { keepFileAddress } from '../categories/fileAddress.ts'
import { addCategory, replaceCategory } from '../categories/rules.ts'
import { deleteThings } from '../documents/deletion.ts'
import { keepImportBases } from '../documents/importBases.ts'
import { addSavedDocument, addVersion, documentIdsIn, renumber } from '../documents/rules.ts'
import { withReplacedEdits } from '../documents/versionComments.ts'
import type { ComparedOperation, ExistingDocument } from '../imports/compare.ts'
import { countVersion, disclaimDocuments, findUntouched, rememberDocuments } from './documents.ts'
import { gitFailure } from './failures.ts'
import { type Commit, History } from './history.ts'
import type { Plan } from './plan.ts'
import type { Connection } from './queries.ts'

export interface Applied {
  readonly created: number
  readonly updated: number
  readonly deleted: number
  readonly hasChangedCategory: boolean
}

/** Writes all of a plan, or throws. It publishes nothing. */
export function applyPlan(change: Change, commit: Commit, plan: Plan): Applied {
  const { connection, job } = commit
  refuseConflicts(plan.operations)
  // What only an earlier file had has not left this one.
  if (connection.headCommitSha === null) disclaimDocuments(change, plan.others)
  // An analysis may have overlooked an operation; only a file says that one is gone.
  const gone = connection.documentSource === 'OPENAPI' ? findGone(change, connection, plan) : []
  const categoryId = writeCategory(change, connection, plan)
  const history = new History(change, commit)
  const write = ({ existing, outcome, stored }: ComparedOperation): Id => {
    if (existing && !outcome) return existing.id
    const result = (outcome?.result.stored ?? stored)()
    const comment = withReplacedEdits(history.comment, outcome?.replacedSections ?? [])
    const version = existing
      ? addVersion(change, existing.id, result, comment)
      : addSavedDocument(change, connection.workspaceId, categoryId, result, comment)
    countVersion(change, connection.id, version.documentId, !existing)
    history.recordVersion({ ...version, title: result.title, comment }, existing)
    return version.documentId
  }
  const contents = plan.operations.map((operation) => ({
    documentId: write(operation),
    stored: operation.stored(),
    before: operation.existing,
  }))
  rememberDocuments(
    change,
    connection.id,
    contents.map(({ documentId }) => documentId),
  )
  keepImportBases(change, contents)
  for (const document of gone) history.recordDeletion(document)
  deleteDocuments(change, connection.workspaceId, gone)
  history.notifyTeam()
  change.database.run`
    UPDATE git_connections
    SET category_id = ${categoryId}, planned_category_name = NULL, head_commit_sha = ${job.commitSha}
    WHERE id = ${connection.id}`
  return {
    created: plan.operations.filter(({ existing }) => !existing).length,
    updated: plan.operations.filter(({ outcome }) => outcome).length,
    deleted: gone.length,
    hasChangedCategory: plan.category?.baseUrl !== plan.baseUrl,
  }
}

const MOST_NAMED = 5
const LONGEST_TITLE = 100

/** Somebody is changing the same thing. */
function refuseConflicts(operations: readonly ComparedOperation[]) {
  const titles = operations.flatMap(({ existing, outcome }) =>
    existing && outcome?.changeStatus === 'CONFLICT' ? cut(existing.title, LONGEST_TITLE) : [],
  )
  if (titles.length === 0) return
  const named = titles.length > MOST_NAMED ? [...titles.slice(0, MOST_NAMED), '…'] : titles
  throw gitFailure('OPEN_DRAFT', named.join(', '))
}

/** What left the file, as far as this connection made it and nobody else has changed, proposed or published. */
function findGone({ database }: Change, connection: Connection, { operations, others }: Plan) {
  if (operations.length === 0 && others.length > 0) throw gitFailure('NO_OPERATIONS')
  return findUntouched(database, connection.id, others)
}

function writeCategory(change: Change, connection: Connection, { category, baseUrl }: Plan): Id {
  if (category) {
    if (category.baseUrl !== baseUrl) {
      replaceCategory(change, category.id, { ...category, baseUrl })
      keepFileAddress(change, category.id)
    }
    return category.id
  }
  const name = connection.plannedCategoryName
  if (name === null) throw gitFailure('CATEGORY_DELETED')
  const content = { name, baseUrl, headers: [], guideContent: '' }
  const categoryId = addCategory(change, connection.workspaceId, null, content)
  keepFileAddress(change, categoryId)
  return categoryId
}

function deleteDocuments(change: Change, workspaceId: Id, documents: readonly ExistingDocument[]) {
  if (documents.length === 0) return
  const deletedDocumentIds = documents.map(({ id }) => id)
  deleteThings(change, workspaceId, { deletedCategoryIds: [], deletedDocumentIds })
  for (const categoryId of new Set(documents.map((document) => document.categoryId))) {
    renumber(change, documentIdsIn(change, workspaceId, categoryId))
  }
}
