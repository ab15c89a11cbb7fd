import { z } from 'zod'
import type { ImportOperation } from '../../contract/api/imports.ts'
import { Failure } from '../base/errors.ts'
import { parseBody } from '../base/input.ts'
import { documentContent } from '../documents/content.ts'
import { type StoredContent, toStored } from '../documents/stored.ts'
import { type Analysis, categoryName, type ImportedOperation } from './analysis.ts'
import { download } from './download.ts'
import { importFailure } from './failures.ts'
import { analyseOpenApi } from './openapi/analyse.ts'
import { analysePostman } from './postman/analyse.ts'
import { readJson, readJsonOrYaml } from './source.ts'

export interface ImportSource {
  readonly format: 'OPENAPI' | 'POSTMAN'
  /** The body of the call in the pieces that arrived. */
  readonly body: readonly Uint8Array[]
  /** A preview needs none. */
  readonly withContents: boolean
  /** Whether a file may be fetched from the own network. */
  readonly privateAddresses: boolean
}

/** What a file describes, ready to be compared and stored without further work. */
export interface PreparedImport extends Omit<Analysis, 'operations'> {
  /** The category for what has none in the file. */
  readonly uncategorizedName: string
  readonly operations: readonly PreparedOperation[]
}

export interface PreparedOperation extends Pick<ImportedOperation, 'categoryPath'> {
  readonly item: Omit<
    ImportOperation,
    'operationKey' | 'duplicate' | 'changeStatus' | 'changedSections'
  >
  readonly fingerprint: string
  /** Bytes until it is written: thousands of contents as objects would hold up the main thread. */
  readonly packed: Uint8Array
}

export function unpack({ packed }: PreparedOperation): StoredContent {
  return JSON.parse(new TextDecoder().decode(packed))
}

const text = z
  .string()
  .nullish()
  .transform((sent) => sent?.trim() ?? '')
const importBody = z.object({
  content: text,
  sourceUrl: text,
  uncategorizedCategoryName: text.transform((name) => categoryName(name) || '미분류'),
})

/** Reads and analyses a file. Large ones take seconds: `Services.prepareImport` does it aside. */
export async function prepareImport(source: ImportSource): Promise<PreparedImport> {
  const { format, withContents } = source
  const body = parseBody(importBody, source.body)
  const analysis = analyse(format, await textOf(source, body))
  return {
    ...analysis,
    uncategorizedName: body.uncategorizedCategoryName,
    operations: analysis.operations.map(({ categoryPath, content }) => {
      // The form in which a save would arrive, so that the same content is found to be the same.
      const stored = toStored(documentContent.parse(content))
      return {
        categoryPath,
        item: describe(content),
        fingerprint: stored.fingerprint,
        packed: new TextEncoder().encode(withContents ? JSON.stringify(stored) : ''),
      }
    }),
  }
}

async function textOf(
  { format, privateAddresses }: ImportSource,
  { content, sourceUrl }: z.infer<typeof importBody>,
): Promise<string> {
  if (content !== '') return content
  if (format === 'POSTMAN') throw importFailure('POSTMAN_EMPTY')
  if (sourceUrl === '') throw importFailure('OPENAPI_EMPTY')
  return download(sourceUrl, privateAddresses)
}

function analyse(format: ImportSource['format'], content: string): Analysis {
  try {
    return format === 'OPENAPI'
      ? analyseOpenApi(readJsonOrYaml(content))
      : analysePostman(readJson(content))
  } catch (error) {
    // Aliases that multiply or levels without end are no document either.
    if (error instanceof Failure) throw error
    throw importFailure(format === 'OPENAPI' ? 'NOT_OPENAPI' : 'NOT_POSTMAN')
  }
}

function describe(content: ImportedOperation['content']): PreparedOperation['item'] {
  return {
    method: content.method ?? 'GET',
    endpoint: content.endpoint ?? '',
    title: content.title,
    requestBodyFormat: content.requestBodyFormat,
    responseBodyFormat: content.responseBodyFormat,
    parameterCount: content.pathParameters.length + content.queryParameters.length,
    headerCount: content.headers.length,
    errorResponseCount: content.errorResponses.length,
  }
}
