import type { Id } from '../../contract/api/common.ts'
import type {
  ExpectedImport,
  OpenApiCommitResult,
  PostmanCommitResult,
} from '../../contract/api/imports.ts'
import type { Change } from '../base/change.ts'
import { keepDraftImportBase } from '../documents/importBases.ts'
import { keepDraftOrigin, keepOrigin } from '../documents/origin.ts'
import { recordSave } from '../documents/rules.ts'
import { IMPORT_COMMENTS } from '../documents/versionComments.ts'
import { tellAuthorAndAdmins } from '../drafts/rules.ts'
import { proposeChange, proposeDocument } from '../drafts/start.ts'
import { type Comparison, compareFile, type Importer, type PlacedOperation } from './compare.ts'
import { requireConfirmed } from './confirmation.ts'
import type { ImportedFile, ImportFormat } from './file.ts'
import { MissingCategories } from './places/missingCategories.ts'
import { changeAddresses, keepBases, keptOrigin, writeDocuments } from './write.ts'

type Writing = Change & Importer & { readonly body: ExpectedImport }

interface Written {
  readonly createdCategoryCount: number
  /** Of documents, or of the drafts that propose them. */
  readonly freshIds: readonly Id[]
  readonly changedIds: readonly Id[]
}

/** Changed operations become new versions; a document in which somebody changes the same thing is left alone. */
export function commitOpenApi(importer: Writing, file: ImportedFile): OpenApiCommitResult {
  const { comparison, written } = commit(importer, file, 'OPENAPI')
  const { freshIds, changedIds, createdCategoryCount } = written
  const { isOfficial, operations, addressChanges } = comparison
  return {
    createdCategoryCount,
    createdDocumentCount: freshIds.length,
    updatedDocumentCount: isOfficial ? changedIds.length : 0,
    createdDraftCount: isOfficial ? 0 : changedIds.length,
    skippedDocumentCount: operations.length - freshIds.length - changedIds.length,
    createdDraftIds: isOfficial ? [] : [...freshIds, ...changedIds],
    firstCreatedDocumentId: isOfficial ? (freshIds[0] ?? null) : null,
    updatedDocumentIds: isOfficial ? changedIds : [],
    changedCategoryIds: addressChanges.changed.map(({ categoryId }) => categoryId),
  }
}

/** Every request becomes a new document. */
export function commitPostman(importer: Writing, file: ImportedFile): PostmanCommitResult {
  const { comparison, written } = commit(importer, file, 'POSTMAN')
  const [first = null] = comparison.isOfficial ? written.freshIds : []
  return { createdDocumentCount: written.freshIds.length, firstCreatedDocumentId: first }
}

function commit(importer: Writing, file: ImportedFile, format: ImportFormat) {
  const comparison = compareFile(importer.database, importer, file, format)
  requireConfirmed(file, comparison, importer.body)
  const write = comparison.isOfficial ? writeOfficially : propose
  return { comparison, written: write(importer, file, comparison, IMPORT_COMMENTS[format]) }
}

function writeOfficially(
  importer: Writing,
  file: ImportedFile,
  { ofApi, operations, addressChanges, updatesDocuments }: Comparison,
  comment: string,
): Written {
  const { workspace, send } = importer
  changeAddresses(importer, addressChanges)
  const categories = new MissingCategories(importer, workspace.id, file)
  const freshIds: Id[] = []
  const changedIds: Id[] = []
  const ids = writeDocuments(importer, operations, {
    workspaceId: workspace.id,
    comment,
    categoryIdOf: ({ place }) => categories.idOf(place),
    record: (version, before) => {
      const written = before ? changedIds : freshIds
      written.push(version.documentId)
      recordSave(importer, version.title, version)
    },
  })
  if (updatesDocuments) keepBases(importer, operations, ids)
  keepOrigin(importer, ids, keptOrigin(file.origin, operations, ofApi))
  if (freshIds.length + changedIds.length > 0) {
    send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
  }
  return { createdCategoryCount: categories.createdCount, freshIds, changedIds }
}

/** Who may not write official documents proposes them, so that a long analysis is never lost. */
function propose(
  importer: Writing,
  file: ImportedFile,
  { ofApi, operations, updatesDocuments }: Comparison,
): Written {
  const { workspace, user } = importer
  const proposeAll = (some: readonly PlacedOperation[]) =>
    some.flatMap((operation) => {
      const draftId = proposeOperation(importer, operation)
      if (draftId === null) return []
      if (updatesDocuments) keepDraftImportBase(importer, draftId, operation.stored())
      return draftId
    })
  const freshIds = proposeAll(operations.filter(({ existing }) => !existing))
  const changedIds = proposeAll(operations.filter(({ existing }) => existing))
  keepDraftOrigin(importer, freshIds, keptOrigin(file.origin, operations, ofApi))
  if (freshIds.length + changedIds.length > 0) {
    tellAuthorAndAdmins(importer, { workspaceId: workspace.id, authorId: user.id })
  }
  return { createdCategoryCount: 0, freshIds, changedIds }
}

/** Null where there is nothing to propose. */
function proposeOperation(
  importer: Writing,
  { existing, outcome, place, stored }: PlacedOperation,
): Id | null {
  if (!existing) return proposeDocument(importer, place.category?.id ?? null, stored())
  if (existing.id === null || outcome?.changeStatus !== 'CHANGED') return null
  return proposeChange(importer, existing.id, outcome.result.stored())
}
