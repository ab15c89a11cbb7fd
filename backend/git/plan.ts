import { hash } from 'node:crypto'
import type {
  GitAiOperationStatus,
  GitAiPreview,
  GitAiPreviewOperation,
  GitOperation,
} from '../../contract/api/git.ts'
import { type CategoryRow, readCategory } from '../content/categories.ts'
import { withRowIds } from '../content/content.ts'
import { fromStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { readDocument } from '../documents/queries.ts'
import {
  type ComparedOperation,
  type ExistingDocument,
  pairOperations,
  withOutcomes,
} from '../imports/compare.ts'
import { keyWithoutNames } from '../imports/operationKeys.ts'
import { type AddressChanges, findAddressChanges } from '../imports/places/addressChanges.ts'
import { CategoryTree } from '../imports/places/categoryTree.ts'
import type { Place } from '../imports/places/placement.ts'
import { readDocuments } from './documents.ts'
import type { Connection } from './queries.ts'
import type { DescribedOperation, Specification } from './specification.ts'

/** What a specification would change. */
export interface Plan
  extends Pick<GitAiPreview, 'previousBaseUrl' | 'nextBaseUrl'>,
    Pick<Specification, 'origin'> {
  /** Null until the first commit makes it. */
  readonly category: CategoryRow | null
  /** Where new documents lie. */
  readonly place: Place
  readonly addressChanges: AddressChanges
  /** Without those whose document the team has deleted. */
  readonly operations: readonly ComparedOperation[]
  /** The documents of the same API. */
  readonly ofApi: ReadonlySet<ExistingDocument>
  /** The connection's documents that the specification says nothing of. */
  readonly unmentioned: readonly ExistingDocument[]
  /** Those of them that the last applied commit still described. */
  readonly dropped: readonly ExistingDocument[]
}

/** `earlier` is what the last applied commit described. */
export function planChanges(
  database: Reader,
  connection: Connection,
  specification: Specification,
  earlier: readonly DescribedOperation[] = [],
): Plan {
  const { operations, serverUrl } = specification
  const { workspaceId, categoryId, plannedCategoryName, documentSource } = connection
  const tree = new CategoryTree(database, workspaceId)
  const { own, ofApi, others } = readDocuments(database, connection, specification, tree)
  const paired = pairOperations(database, own, operations)
  const matched = new Set(paired.map(({ existing }) => existing))
  const unmentioned = own.filter((document) => !matched.has(document))
  const pairedBefore = pairOperations(database, own, earlier)
  const describedBefore = new Set(pairedBefore.map(({ existing }) => existing))
  // What was described and has no document by now was deleted, and stays so.
  const deletedByTeam = new Set(
    pairedBefore.flatMap(({ existing, content }) => (existing ? [] : keyWithoutNames(content))),
  )
  const wanted = paired.filter(
    ({ existing, content }) => existing || !deletedByTeam.has(keyWithoutNames(content)),
  )
  const planned = { name: plannedCategoryName ?? '', baseUrl: serverUrl, path: [] }
  const place = {
    category: tree.get(categoryId),
    missing: plannedCategoryName === null ? [] : [planned],
  }
  const addressChanges = findAddressChanges(
    database,
    { id: workspaceId, tree, others },
    { serverUrl, operations: [{ serverUrl, place }] },
    'PUSH',
  )
  // One from above counts as the category's own.
  const previousBaseUrl = tree.addressSource(categoryId)?.baseUrl ?? null
  const [changed = { baseUrl: previousBaseUrl }] = [...place.missing, ...addressChanges.changed]
  return {
    origin: specification.origin,
    category: categoryId === null ? null : readCategory(database, categoryId),
    place,
    previousBaseUrl,
    nextBaseUrl: changed.baseUrl,
    addressChanges,
    operations: withOutcomes(database, wanted, {
      isAnalysis: documentSource === 'AI_CODE',
      proposerId: null,
    }),
    ofApi,
    unmentioned,
    dropped: unmentioned.filter((document) => describedBefore.has(document)),
  }
}

/** Differs as soon as the category or a matched document is no longer what a preview has shown. */
export function baselineOf({ category, operations, previousBaseUrl, nextBaseUrl }: Plan): string {
  const documents = operations.map(({ existing }) => [existing?.id, existing?.latestVersionNumber])
  // Saves that follow each other closely share a version of the category.
  const addresses = [previousBaseUrl, nextBaseUrl]
  const state = [category?.id, category?.latestVersionNumber, addresses, documents]
  return hash('sha256', JSON.stringify(state), 'base64url')
}

export function previewOf(database: Reader, plan: Plan): GitAiPreview {
  const operations = plan.operations.map((operation) => describe(database, operation))
  const count = (status: GitAiOperationStatus) =>
    operations.filter((operation) => operation.status === status).length
  return {
    created: count('NEW'),
    updated: count('UPDATED'),
    unchanged: count('UNCHANGED'),
    previousBaseUrl: plan.previousBaseUrl,
    nextBaseUrl: plan.nextBaseUrl,
    baseline: baselineOf(plan),
    operations,
  }
}

function describe(
  database: Reader,
  { content, stored, existing, outcome }: ComparedOperation,
): GitAiPreviewOperation {
  const before = existing ? toOperation(readDocument(database, existing.id)) : null
  const after = outcome || !before ? toOperation((outcome?.result.stored ?? stored)()) : before
  return {
    status: statusOf(existing, outcome),
    method: content.method ?? 'GET',
    endpoint: content.endpoint ?? '',
    title: after.title,
    before,
    after,
    changedSections: outcome?.changedSections ?? [],
  }
}

function statusOf(
  existing: ComparedOperation['existing'],
  outcome: ComparedOperation['outcome'],
): GitAiOperationStatus {
  if (!existing) return 'NEW'
  return outcome ? 'UPDATED' : 'UNCHANGED'
}

function toOperation({ content }: { readonly content: string }): GitOperation {
  return { ...withRowIds(fromStored(content)), documentType: 'API', status: 'PUBLISHED' }
}
