import { hash } from 'node:crypto'
import type {
  GitAiOperationStatus,
  GitAiPreview,
  GitAiPreviewOperation,
  GitOperation,
} from '../../contract/api/git.ts'
import { readFileAddress } from '../categories/fileAddress.ts'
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
import { mayFollow } from '../imports/places/addresses.ts'
import { readDocuments } from './documents.ts'
import type { Connection } from './queries.ts'
import type { Specification } from './specification.ts'

/** What a specification would change. */
export interface Plan {
  /** Null until the first commit makes it. */
  readonly category: CategoryRow | null
  readonly baseUrl: string | null
  readonly operations: readonly ComparedOperation[]
  /** The connection's documents that the specification says nothing of. */
  readonly others: readonly ExistingDocument[]
}

export function planChanges(
  database: Reader,
  connection: Connection,
  { operations, serverUrl }: Specification,
): Plan {
  const { categoryId, documentSource } = connection
  const category = categoryId === null ? null : readCategory(database, categoryId)
  const documents = readDocuments(database, connection)
  // They stand in the order in which they are taken.
  const paired = pairOperations(documents, operations, () => undefined)
  const matched = new Set(paired.map(({ existing }) => existing))
  return {
    category,
    baseUrl: nextBaseUrl(database, category, serverUrl, documentSource),
    operations: withOutcomes(database, paired, {
      isAnalysis: documentSource === 'AI_CODE',
      proposerId: null,
    }),
    others: documents.filter((document) => !matched.has(document)),
  }
}

/** A push changes no address that a person has set. An analysis is applied as its preview showed it. */
function nextBaseUrl(
  database: Reader,
  category: CategoryRow | null,
  serverUrl: string | null,
  documentSource: Connection['documentSource'],
): string | null {
  const baseUrl = category?.baseUrl ?? null
  if (serverUrl === null) return baseUrl
  if (category === null || documentSource === 'AI_CODE') return serverUrl
  const fileBaseUrl = readFileAddress(database, category.id)
  return mayFollow({ baseUrl, fileBaseUrl }, serverUrl) ? serverUrl : baseUrl
}

/** Differs as soon as the category or a matched document is no longer what a preview has shown. */
export function baselineOf({ category, operations }: Plan): string {
  const documents = operations.map(({ existing }) => [existing?.id, existing?.latestVersionNumber])
  // Saves that follow each other closely share a version of the category.
  const state = [category?.id, category?.latestVersionNumber, category?.baseUrl, documents]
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
    previousBaseUrl: plan.category?.baseUrl ?? null,
    nextBaseUrl: plan.baseUrl,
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
