import type { Id } from '../../contract/api/common.ts'
import type {
  ExpectedImport,
  OpenApiCommitResult,
  PostmanCommitResult,
} from '../../contract/api/imports.ts'
import type { Change } from '../base/change.ts'
import { keepFileAddress } from '../categories/fileAddress.ts'
import { replaceCategory } from '../categories/rules.ts'
import { readCategory } from '../content/categories.ts'
import { keepDraftImportBase, keepImportBases } from '../documents/importBases.ts'
import { keepDraftOrigin, keepOrigin } from '../documents/origin.ts'
import { saveNewDocument, saveVersion } from '../documents/rules.ts'
import { IMPORT_COMMENTS, withReplacedEdits } from '../documents/versionComments.ts'
import { tellAuthorAndAdmins } from '../drafts/rules.ts'
import { proposeChange, proposeDocument } from '../drafts/start.ts'
import { type Comparison, compareFile, type Importer, writesOfficially } from './compare.ts'
import { requireConfirmed } from './confirmation.ts'
import type { ImportedFile, SavedOperation } from './file.ts'
import type { Outcome } from './outcome.ts'
import type { AddressChanges } from './places/addressChanges.ts'
import { MissingCategories } from './places/missingCategories.ts'

type Writing = Change & Importer & { readonly body: ExpectedImport }

/** What is to be written, and how. */
interface Plan {
  readonly file: ImportedFile
  readonly comment: string
  readonly comparison: Comparison
  readonly fresh: readonly SavedOperation[]
  readonly changed: readonly ChangedOperation[]
  /** The documents that the file describes and that stay as they are. */
  readonly unchangedIds: readonly Id[]
}

interface ChangedOperation extends SavedOperation {
  readonly documentId: Id
  readonly outcome: Outcome
}

interface Written {
  readonly createdCategoryCount: number
  readonly fresh: readonly WrittenOperation[]
  readonly changed: readonly WrittenOperation[]
}

interface WrittenOperation extends SavedOperation {
  /** Of the document, or of the draft that proposes it. */
  readonly id: Id
}

/** Changed operations become new versions; a document in which somebody changes the same thing is left alone. */
export function commitOpenApi(importer: Writing, file: ImportedFile): OpenApiCommitResult {
  const comparison = compareFile(importer.database, importer, file, 'OPENAPI')
  requireConfirmed(file, comparison, importer.body)
  const { operations } = comparison
  const known = operations.flatMap(({ existing, ...operation }) =>
    existing && existing.id !== null ? [{ ...operation, existing, documentId: existing.id }] : [],
  )
  const { createdCategoryCount, fresh, changed } = write(importer, {
    file,
    comment: IMPORT_COMMENTS.OPENAPI,
    comparison,
    fresh: operations.filter(({ existing }) => !existing),
    changed: known.flatMap(({ outcome, ...operation }) =>
      outcome?.changeStatus === 'CHANGED' ? [{ ...operation, outcome }] : [],
    ),
    unchangedIds: known.flatMap(({ outcome, documentId }) =>
      outcome?.changeStatus === 'CHANGED' ? [] : [documentId],
    ),
  })
  const official = writesOfficially(importer)
  if (official) {
    // What a conflict leaves out has to come with the next import.
    const taken = known.filter(({ outcome }) => outcome?.changeStatus !== 'CONFLICT')
    keepImportBases(importer, [
      ...fresh.map(({ id, stored }) => ({ documentId: id, stored: stored() })),
      ...taken.map(({ documentId, existing, stored }) => ({
        documentId,
        stored: stored(),
        before: existing,
      })),
    ])
  } else {
    for (const { id, stored } of [...fresh, ...changed]) keepDraftImportBase(importer, id, stored())
  }
  const [freshIds, changedIds] = [idsOf(fresh), idsOf(changed)]
  return {
    createdCategoryCount,
    createdDocumentCount: freshIds.length,
    updatedDocumentCount: official ? changedIds.length : 0,
    createdDraftCount: official ? 0 : changedIds.length,
    skippedDocumentCount: operations.length - freshIds.length - changedIds.length,
    createdDraftIds: official ? [] : [...freshIds, ...changedIds],
    firstCreatedDocumentId: official ? (freshIds[0] ?? null) : null,
    updatedDocumentIds: official ? changedIds : [],
    changedCategoryIds: comparison.addressChanges.changed.map(({ categoryId }) => categoryId),
  }
}

/** Every request becomes a new document. */
export function commitPostman(importer: Writing, file: ImportedFile): PostmanCommitResult {
  const comparison = compareFile(importer.database, importer, file, 'POSTMAN')
  requireConfirmed(file, comparison, importer.body)
  const { fresh } = write(importer, {
    file,
    comment: IMPORT_COMMENTS.POSTMAN,
    comparison,
    fresh: file.operations,
    changed: [],
    unchangedIds: [],
  })
  return {
    createdDocumentCount: fresh.length,
    firstCreatedDocumentId: writesOfficially(importer) ? (fresh[0]?.id ?? null) : null,
  }
}

function write(importer: Writing, plan: Plan): Written {
  return writesOfficially(importer) ? writeDocuments(importer, plan) : writeDrafts(importer, plan)
}

function writeDocuments(importer: Writing, plan: Plan): Written {
  const { workspace, send } = importer
  const { file, comparison, comment } = plan
  changeAddresses(importer, comparison.addressChanges)
  const categories = new MissingCategories(importer, workspace.id, file, comparison)
  const fresh = plan.fresh.map((operation) => {
    const categoryId = categories.idOf(comparison.addresses.pathOf(operation))
    const id = saveNewDocument(importer, categoryId, operation.stored(), comment)
    return { ...operation, id }
  })
  const changed = plan.changed.map(({ documentId, outcome, ...operation }) => {
    const note = withReplacedEdits(comment, outcome.replacedSections)
    saveVersion(importer, documentId, outcome.result.stored(), note)
    return { ...operation, id: documentId }
  })
  if (file.origin) {
    keepOrigin(importer, [...idsOf(fresh), ...idsOf(changed), ...plan.unchangedIds], file.origin)
  }
  if (fresh.length + changed.length > 0) {
    send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
  }
  return { createdCategoryCount: categories.createdCount, fresh, changed }
}

function changeAddresses(change: Change, { changed }: AddressChanges) {
  for (const { categoryId, name, baseUrl } of changed) {
    replaceCategory(change, categoryId, {
      ...readCategory(change.database, categoryId),
      name,
      baseUrl,
    })
    keepFileAddress(change, categoryId)
  }
}

/** Who may not write official documents proposes them, so that a long analysis is never lost. */
function writeDrafts(importer: Writing, plan: Plan): Written {
  const { workspace, user } = importer
  const { file, comparison } = plan
  const { categories, addresses } = comparison
  const fresh = plan.fresh.map((operation) => {
    const categoryId = categories.find(addresses.pathOf(operation))?.id ?? null
    return { ...operation, id: proposeDocument(importer, categoryId, operation.stored()) }
  })
  const changed = plan.changed.flatMap(({ documentId, outcome, ...operation }) => {
    const id = proposeChange(importer, documentId, outcome.result.stored())
    return id === null ? [] : [{ ...operation, id }]
  })
  if (file.origin) keepDraftOrigin(importer, idsOf([...fresh, ...changed]), file.origin)
  if (fresh.length + changed.length > 0) {
    tellAuthorAndAdmins(importer, { workspaceId: workspace.id, authorId: user.id })
  }
  return { createdCategoryCount: 0, fresh, changed }
}

const idsOf = (written: readonly WrittenOperation[]) => written.map(({ id }) => id)
