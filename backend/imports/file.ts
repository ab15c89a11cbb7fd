import { z } from 'zod'
import { Failure } from '../base/errors.ts'
import { cut } from '../base/text.ts'
import { complete } from '../content/complete.ts'
import { type StoredContent, toStored } from '../content/stored.ts'
import type { Origin } from '../documents/origin.ts'
import { line, unread } from '../http/input.ts'
import {
  type Analysis,
  categoryName,
  type ImportedCategory,
  type ImportedOperation,
} from './analysis.ts'
import { download } from './download.ts'
import { importFailure } from './failures.ts'
import { analyseOpenApi } from './openapi/analyse.ts'
import { hasHost, wholeAddress } from './places/addresses.ts'
import { analysePostman } from './postman/analyse.ts'
import { readJson, readJsonOrYaml } from './source.ts'
import { guideHtml } from './texts/guideHtml.ts'
import { plainText } from './texts/plainText.ts'

const text = z
  .string()
  .nullish()
  .transform((sent) => sent ?? '')

const fileMembers = {
  content: text,
  fileName: unread,
  uncategorizedCategoryName: text.transform((name) => categoryName(name) || '미분류'),
}

export const openApiBody = z.object({
  ...fileMembers,
  sourceUrl: text,
  skipDuplicateOperations: unread,
  ownCode: z.boolean().nullish(),
})

export const postmanBody = z
  .object(fileMembers)
  .transform((sent) => ({ ...sent, sourceUrl: '', ownCode: false }))

export type ImportBody = z.infer<typeof openApiBody> | z.infer<typeof postmanBody>

export type ImportFormat = 'OPENAPI' | 'POSTMAN'

export interface ImportedFile extends Analysis {
  /** The category for what has none in the file. */
  readonly uncategorizedName: string
  /** Null when it describes the team's own code. */
  readonly origin: Origin | null
  readonly categories: readonly DescribedCategory[]
  readonly operations: readonly SavedOperation[]
}

/** Its description is read with the file: that may take long, and others wait during a write. */
interface DescribedCategory extends ImportedCategory {
  readonly plainText: string
  readonly guide: string
}

export interface SavedOperation extends ImportedOperation {
  /**
   * As a save from the editor would store it, so that the same content is found to be the same. Made
   * when first asked for: it takes as long as reading the file, and a preview needs few of them.
   */
  readonly stored: () => StoredContent
}

export async function readImport(
  format: ImportFormat,
  body: ImportBody,
  allowPrivate: boolean,
): Promise<ImportedFile> {
  const { text, address } = await sourceOf(format, body, allowPrivate)
  const { uncategorizedCategoryName, ownCode } = body
  return toImportedFile(analyse(format, text), uncategorizedCategoryName, ownCode === true, address)
}

const LONGEST_TITLE = 300

export function toImportedFile(
  analysis: Analysis,
  uncategorizedName: string,
  isOwnCode: boolean,
  sourceAddress: string | null = null,
): ImportedFile {
  const addressOf = (server: string | null) => {
    const address = wholeAddress(server ?? '/', sourceAddress)
    if (server !== null && !hasHost(address)) analysis.warnings.add('noHost', address)
    // A part of an address would lead somewhere else.
    return (address !== '/' && line.safeParse(address).data) || null
  }
  const serverUrl = addressOf(analysis.serverUrl)
  const apiTitle = cut(analysis.documentTitle.trim(), LONGEST_TITLE) || null
  return {
    ...analysis,
    serverUrl,
    uncategorizedName,
    origin: isOwnCode ? null : { apiTitle, apiServer: serverUrl },
    categories: analysis.categories.map((category) => ({
      ...category,
      plainText: plainText(category.description),
      guide: guideHtml(category.description),
    })),
    operations: analysis.operations.map((operation) => ({
      ...operation,
      serverUrl: addressOf(operation.serverUrl),
      stored: storedWhenAsked(operation),
    })),
  }
}

function storedWhenAsked({ content }: ImportedOperation): SavedOperation['stored'] {
  let stored: StoredContent | undefined
  return () => {
    stored ??= toStored(complete(content))
    return stored
  }
}

async function sourceOf(
  format: ImportFormat,
  { content, sourceUrl }: ImportBody,
  allowPrivate: boolean,
): Promise<{ readonly text: string; readonly address: string | null }> {
  // Kept as typed: YAML counts the blanks at the beginning, and mistakes are named by their line.
  if (content.trim() !== '') return { text: content, address: null }
  if (format === 'POSTMAN') throw importFailure('POSTMAN_EMPTY')
  if (sourceUrl.trim() === '') throw importFailure('OPENAPI_EMPTY')
  return download(sourceUrl.trim(), allowPrivate)
}

function analyse(format: ImportFormat, content: string): Analysis {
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
