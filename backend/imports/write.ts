import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { mostCommon } from '../base/groups.ts'
import { newToken } from '../base/secrets.ts'
import { keepFileAddress } from '../categories/fileAddress.ts'
import { replaceCategory } from '../categories/rules.ts'
import { readCategory } from '../content/categories.ts'
import { keepImportBases } from '../documents/importBases.ts'
import type { KeptOrigin, Origin } from '../documents/origin.ts'
import { addSavedDocument, addVersion, type SavedVersion } from '../documents/rules.ts'
import { withReplacedEdits } from '../documents/versionComments.ts'
import type { ComparedOperation, ExistingDocument, FoundDocument } from './compare.ts'
import type { AddressChanges } from './places/addressChanges.ts'
import { publicAddress } from './places/addresses.ts'

// What files bring, by import or by push, is written here.

export interface WrittenVersion extends SavedVersion {
  readonly title: string
  readonly comment: string
}

interface Writing<Operation> {
  readonly workspaceId: Id
  readonly comment: string
  readonly categoryIdOf: (operation: Operation) => Id | null
  /** Tells the team. */
  readonly record: (version: WrittenVersion, before: ExistingDocument | undefined) => void
}

/** Answers the document of each operation. One in which somebody else changes the same thing is left alone. */
export function writeDocuments<Operation extends ComparedOperation<FoundDocument>>(
  change: Change,
  operations: readonly Operation[],
  { workspaceId, comment, categoryIdOf, record }: Writing<Operation>,
): readonly Id[] {
  return operations.map((operation) => {
    const { outcome, stored } = operation
    // Nobody writes officially what they have only proposed.
    const existing = operation.existing?.draftId === null ? operation.existing : undefined
    if (existing && outcome?.changeStatus !== 'CHANGED') return existing.id
    const result = (outcome?.result.stored ?? stored)()
    const note = withReplacedEdits(comment, outcome?.replacedSections ?? [])
    const version = existing
      ? addVersion(change, existing.id, result, note)
      : addSavedDocument(change, workspaceId, categoryIdOf(operation), result, note)
    record({ ...version, title: result.title, comment: note }, existing)
    return version.documentId
  })
}

/** What a conflict leaves out has to come with the next file. */
export function keepBases(
  change: Change,
  operations: readonly ComparedOperation<FoundDocument>[],
  documentIds: readonly Id[],
) {
  const contents = operations.flatMap(({ existing, outcome, stored }, index) => {
    const documentId = documentIds[index]
    if (documentId === undefined || outcome?.changeStatus === 'CONFLICT') return []
    return { documentId, stored: stored(), before: existing }
  })
  keepImportBases(change, contents)
}

/** What to keep with the documents of these operations. `ofApi` are those of the same API. */
export function keptOrigin(
  origin: Origin | null,
  operations: readonly ComparedOperation<FoundDocument>[],
  ofApi: ReadonlySet<FoundDocument>,
): KeptOrigin {
  const found = operations.flatMap(({ existing }) =>
    existing && ofApi.has(existing) ? existing : [],
  )
  const foundId = mostCommon(found.flatMap(({ apiId }) => apiId ?? []))
  if (!origin) {
    // An analysis may find a few documents of another API.
    const isMost = found.length > operations.length / 2
    return { apiTitle: null, apiServer: null, apiId: (isMost && foundId) || newToken() }
  }
  const { apiServer } = origin
  const isLocal = publicAddress(apiServer) === null
  // The files of one API may have no operation in common.
  const beside = isLocal ? undefined : [...ofApi].find((one) => one.apiServer === apiServer)
  // An API is known by its public server, also after a file for the own computer.
  const hasPublicServer = found.some((one) => publicAddress(one.apiServer))
  return {
    ...origin,
    apiServer: isLocal && hasPublicServer ? null : apiServer,
    apiId: foundId ?? beside?.apiId ?? newToken(),
  }
}

export function changeAddresses(change: Change, { changed }: AddressChanges) {
  for (const { categoryId, name, baseUrl } of changed) {
    const category = readCategory(change.database, categoryId)
    replaceCategory(change, categoryId, { ...category, name, baseUrl })
    keepFileAddress(change, categoryId)
  }
}
