import type { Id } from '../../contract/api/common.ts'
import type { OpenApiCommitResult, PostmanCommitResult } from '../../contract/api/imports.ts'
import type { Membership } from '../base/access.ts'
import type { Change } from '../base/change.ts'
import { saveNewDocument, saveVersion } from '../documents/rules.ts'
import { tellAuthorAndAdmins } from '../drafts/rules.ts'
import { proposeChange, proposeDocument } from '../drafts/start.ts'
import { CategoryPaths } from './categoryPaths.ts'
import { type ComparedOperation, compareOperations, pathOf } from './compare.ts'
import type { ImportedFile, SavedOperation } from './file.ts'

type Importer = Change & Pick<Membership, 'user' | 'member' | 'workspace'>

/** What is to be written, and how. */
interface Plan {
  readonly file: ImportedFile
  readonly comment: string
  readonly fresh: readonly SavedOperation[]
  readonly changed: readonly ComparedOperation[]
}

interface Written {
  readonly createdCategoryCount: number
  readonly freshIds: readonly Id[]
  readonly changedIds: readonly Id[]
}

/** Changed operations become new versions; a document that somebody is changing is left alone. */
export function commitOpenApi(importer: Importer, file: ImportedFile): OpenApiCommitResult {
  const { database, workspace } = importer
  const compared = compareOperations(database, workspace.id, file)
  const { createdCategoryCount, freshIds, changedIds } = write(importer, {
    file,
    comment: 'OpenAPI 가져오기',
    fresh: compared.filter(({ existing }) => !existing),
    changed: compared.filter((one) => one.existing && one.changeStatus === 'CHANGED'),
  })
  const official = writesOfficially(importer)
  return {
    createdCategoryCount,
    createdDocumentCount: freshIds.length,
    updatedDocumentCount: official ? changedIds.length : 0,
    createdDraftCount: official ? 0 : changedIds.length,
    skippedDocumentCount: compared.length - freshIds.length - changedIds.length,
    createdDraftIds: official ? [] : [...freshIds, ...changedIds],
    firstCreatedDocumentId: official ? (freshIds[0] ?? null) : null,
    updatedDocumentIds: official ? changedIds : [],
  }
}

/** Every request becomes a new document. */
export function commitPostman(importer: Importer, file: ImportedFile): PostmanCommitResult {
  const { freshIds } = write(importer, {
    file,
    comment: 'Postman 가져오기',
    fresh: file.operations,
    changed: [],
  })
  return {
    createdDocumentCount: freshIds.length,
    firstCreatedDocumentId: writesOfficially(importer) ? (freshIds[0] ?? null) : null,
  }
}

const writesOfficially = ({ member }: Importer) => member.role === 'ADMIN'

function write(importer: Importer, plan: Plan): Written {
  return writesOfficially(importer) ? writeDocuments(importer, plan) : writeDrafts(importer, plan)
}

function writeDocuments(importer: Importer, plan: Plan): Written {
  const { database, workspace, send } = importer
  const categories = new CategoryPaths(database, workspace.id)
  let createdCategoryCount = 0
  const freshIds: Id[] = []
  for (const operation of plan.fresh) {
    const path = pathOf(operation, plan.file.uncategorizedName)
    const category = categories.ensure(importer, workspace.id, path, plan.file)
    createdCategoryCount += category.createdCount
    freshIds.push(saveNewDocument(importer, category.id, operation.stored(), plan.comment))
  }
  const changedIds: Id[] = []
  for (const operation of plan.changed) {
    if (!operation.existing) continue
    saveVersion(importer, operation.existing.id, operation.stored(), plan.comment)
    changedIds.push(operation.existing.id)
  }
  if (freshIds.length + changedIds.length > 0) {
    send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
  }
  return { createdCategoryCount, freshIds, changedIds }
}

/** Who may not write official documents proposes them, so that a long analysis is never lost. */
function writeDrafts(importer: Importer, plan: Plan): Written {
  const { database, workspace, user } = importer
  const categories = new CategoryPaths(database, workspace.id)
  const freshIds: Id[] = []
  for (const operation of plan.fresh) {
    const categoryId = categories.find(pathOf(operation, plan.file.uncategorizedName))
    freshIds.push(proposeDocument(importer, categoryId, operation.stored()))
  }
  const changedIds: Id[] = []
  for (const operation of plan.changed) {
    const { existing } = operation
    const draftId = existing ? proposeChange(importer, existing.id, operation.stored()) : null
    if (draftId !== null) changedIds.push(draftId)
  }
  if (freshIds.length + changedIds.length > 0) {
    tellAuthorAndAdmins(importer, { workspaceId: workspace.id, authorId: user.id })
  }
  return { createdCategoryCount: 0, freshIds, changedIds }
}
