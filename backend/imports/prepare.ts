import type { ImportOperation } from '../../contract/api/imports.ts'
import { Failure } from '../base/errors.ts'
import { documentContent } from '../documents/content.ts'
import { type StoredContent, toStored } from '../documents/stored.ts'
import type { Analysis, ImportedOperation } from './analysis.ts'
import { importFailure } from './failures.ts'
import { analyseOpenApi } from './openapi/analyse.ts'
import { analysePostman } from './postman/analyse.ts'
import { readJson, readJsonOrYaml } from './source.ts'

export interface ImportSource {
  readonly format: 'OPENAPI' | 'POSTMAN'
  readonly text: string
  /** A preview needs no contents, which may be large. */
  readonly withContents: boolean
}

/** What a file describes, ready to be compared and stored without further work. */
export interface PreparedImport extends Omit<Analysis, 'operations'> {
  readonly operations: readonly PreparedOperation[]
}

export interface PreparedOperation extends Pick<ImportedOperation, 'categoryPath'> {
  readonly item: Omit<
    ImportOperation,
    'operationKey' | 'duplicate' | 'changeStatus' | 'changedSections'
  >
  readonly stored: StoredContent
}

/** Reads and analyses a source. Large ones take seconds: `Services.prepareImport` does it aside. */
export function prepareImport({ format, text, withContents }: ImportSource): PreparedImport {
  const analysis = analyse(format, text)
  return {
    ...analysis,
    operations: analysis.operations.map(({ categoryPath, content }) => {
      // The form in which a save would arrive, so that the same content is found to be the same.
      const stored = toStored(documentContent.parse(content))
      return {
        categoryPath,
        item: describe(content),
        stored: withContents ? stored : { ...stored, searchText: '', content: '' },
      }
    }),
  }
}

function analyse(format: ImportSource['format'], text: string): Analysis {
  try {
    return format === 'OPENAPI'
      ? analyseOpenApi(readJsonOrYaml(text))
      : analysePostman(readJson(text))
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
