import type { Id } from '../../contract/api/common.ts'
import type { OpenApiCommitResult, PostmanCommitResult } from '../../contract/api/imports.ts'
import type { Change } from '../base/change.ts'
import { keepDraftOrigin, keepOrigin } from '../documents/origin.ts'
import { saveNewDocument, saveVersion } from '../documents/rules.ts'
import { tellAuthorAndAdmins } from '../drafts/rules.ts'
import { proposeChange, proposeDocument } from '../drafts/start.ts'
import { CategoryPaths } from './categoryPaths.ts'
import { compareFile, type Importer, pathOf, readExisting, writesOfficially } from './compare.ts'
import type { ImportedFile, SavedOperation } from './file.ts'

type Writing = Change & Importer

/** What is to be written, and how. */
interface Plan {
  readonly file: ImportedFile
  readonly comment: string
  readonly categories: CategoryPaths
  readonly fresh: readonly SavedOperation[]
  readonly changed: readonly ChangedOperation[]
  /** The documents that the file describes and that stay as they are. */
  readonly unchangedIds: readonly Id[]
}

interface ChangedOperation extends SavedOperation {
  readonly documentId: Id
}

interface Written {
  readonly createdCategoryCount: number
  readonly freshIds: readonly Id[]
  readonly changedIds: readonly Id[]
}

/** Changed operations become new versions; a document that somebody is changing is left alone. */
export function commitOpenApi(importer: Writing, file: ImportedFile): OpenApiCommitResult {
  const { categories, operations } = compareFile(importer.database, importer, file)
  const known = operations.flatMap(({ existing, ...operation }) =>
    existing && existing.id !== null ? [{ ...operation, documentId: existing.id }] : [],
  )
  const { createdCategoryCount, freshIds, changedIds } = write(importer, {
    file,
    comment: 'OpenAPI 가져오기',
    categories,
    fresh: operations.filter(({ existing }) => !existing),
    changed: known.filter(({ changeStatus }) => changeStatus === 'CHANGED'),
    unchangedIds: known.flatMap(({ changeStatus, documentId }) =>
      changeStatus === 'CHANGED' ? [] : [documentId],
    ),
  })
  const official = writesOfficially(importer)
  return {
    createdCategoryCount,
    createdDocumentCount: freshIds.length,
    updatedDocumentCount: official ? changedIds.length : 0,
    createdDraftCount: official ? 0 : changedIds.length,
    skippedDocumentCount: operations.length - freshIds.length - changedIds.length,
    createdDraftIds: official ? [] : [...freshIds, ...changedIds],
    firstCreatedDocumentId: official ? (freshIds[0] ?? null) : null,
    updatedDocumentIds: official ? changedIds : [],
  }
}

/** Every request becomes a new document. */
export function commitPostman(importer: Writing, file: ImportedFile): PostmanCommitResult {
  const { database, workspace } = importer
  const { freshIds } = write(importer, {
    file,
    comment: 'Postman 가져오기',
    categories: new CategoryPaths(
      database,
      workspace.id,
      file,
      readExisting(database, workspace.id),
    ),
    fresh: file.operations,
    changed: [],
    unchangedIds: [],
  })
  return {
    createdDocumentCount: freshIds.length,
    firstCreatedDocumentId: writesOfficially(importer) ? (freshIds[0] ?? null) : null,
  }
}

function write(importer: Writing, plan: Plan): Written {
  return writesOfficially(importer) ? writeDocuments(importer, plan) : writeDrafts(importer, plan)
}

function writeDocuments(importer: Writing, plan: Plan): Written {
  const { workspace, send } = importer
  const { file, categories, comment } = plan
  let createdCategoryCount = 0
  const freshIds: Id[] = []
  for (const operation of plan.fresh) {
    const path = pathOf(operation, file.uncategorizedName)
    const category = categories.ensure(importer, workspace.id, path)
    createdCategoryCount += category.createdCount
    freshIds.push(saveNewDocument(importer, category.id, operation.stored(), comment))
  }
  const changedIds: Id[] = []
  for (const { documentId, stored } of plan.changed) {
    saveVersion(importer, documentId, stored(), comment)
    changedIds.push(documentId)
  }
  if (file.origin) {
    keepOrigin(importer, [...freshIds, ...changedIds, ...plan.unchangedIds], file.origin)
  }
  if (freshIds.length + changedIds.length > 0) {
    send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
  }
  return { createdCategoryCount, freshIds, changedIds }
}

/** Who may not write official documents proposes them, so that a long analysis is never lost. */
function writeDrafts(importer: Writing, plan: Plan): Written {
  const { workspace, user } = importer
  const { file, categories } = plan
  const freshIds: Id[] = []
  for (const operation of plan.fresh) {
    const categoryId = categories.find(pathOf(operation, file.uncategorizedName))
    freshIds.push(proposeDocument(importer, categoryId, operation.stored()))
  }
  const changedIds: Id[] = []
  for (const { documentId, stored } of plan.changed) {
    const draftId = proposeChange(importer, documentId, stored())
    if (draftId !== null) changedIds.push(draftId)
  }
  if (file.origin) keepDraftOrigin(importer, [...freshIds, ...changedIds], file.origin)
  if (freshIds.length + changedIds.length > 0) {
    tellAuthorAndAdmins(importer, { workspaceId: workspace.id, authorId: user.id })
  }
  return { createdCategoryCount: 0, freshIds, changedIds }
}
