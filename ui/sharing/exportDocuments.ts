/*
 * Turns one published document, or a category with its documents, into a downloaded file and
 * answers the messages to show. `exportDocuments` narrows the documents to those that the format
 * can hold, reads the details that are not yet there, and passes one request to the builder of
 * that format. For a category in JSON, `readPreviews` first adds the settings of categories that
 * the details leave untold. Errors are not caught here, so a failed or cancelled export reaches
 * the caller as a rejected promise.
 */
import type {
  CategoryPreview,
  PublishedDocument,
  PublishedDocumentDetail,
} from '../../contract/api/published.ts'
import { failed, type Message, muted } from '../core/message.ts'
import type { Branch } from '../editors/published/branches.ts'
import { publishedPathLabel } from '../editors/published/publishedCategories.ts'
import { readDetails } from '../editors/reading/readDetails.ts'
import type { ReadingSource } from '../editors/reading/readingSource.ts'
import { loadAndExportPdf } from '../editors/report/loadAndExportPdf.ts'
import type { PdfBranding } from '../editors/report/request.ts'
import {
  type ApiDocumentDetail,
  buildExportBundle,
  isApiDocumentDetail,
} from '../model/interchange/bundle/buildExportBundle.ts'
import { downloadExportBundle } from '../model/interchange/bundle/downloadExportBundle.ts'
import { categoryIdOf } from '../model/interchange/bundle/placeDocuments.ts'
import { EXPORT_TEXTS, type ExportFormat, type ExportPlace } from './exportTexts.ts'

/** What is exported. `workspaceName` is that of the workspace it was published in. */
export type ExportSubject = { readonly workspaceName: string } & (
  | { readonly sourceType: 'DOCUMENT'; readonly detail: PublishedDocumentDetail }
  | {
      readonly sourceType: 'CATEGORY'
      readonly category: Branch
      /** All in and below it. */
      readonly documents: readonly PublishedDocument[]
    }
)

interface ExportSetting {
  readonly place: ExportPlace
  readonly source: ReadingSource
  /** Of the active workspace, also for documents that it has received. */
  readonly branding: PdfBranding
}

/** Saves one file, and answers what the page says about it. */
export async function exportDocuments(
  format: ExportFormat,
  subject: ExportSubject,
  { place, source, branding }: ExportSetting,
  signal: AbortSignal,
): Promise<readonly Message[]> {
  const { sourceType, workspaceName } = subject
  const isDocument = sourceType === 'DOCUMENT'
  const categoryPath = isDocument ? subject.detail.categoryPath : subject.category.path
  const label = isDocument ? subject.detail.title : publishedPathLabel(categoryPath)
  const all = isDocument ? [subject.detail] : subject.documents
  // The JSON format has no place for guides and interface specifications.
  const ids = all
    .filter(({ documentType }) => format === 'PDF' || documentType === 'API')
    .map(({ id }) => id)
  // Ends before anything is read or saved, as when a guide is asked for as JSON.
  if (ids.length === 0) return [failed('Quorvane JSON으로는 API 문서만 내보낼 수 있습니다.')]

  const details = isDocument ? [subject.detail] : await readDetails(source, ids, signal)
  // Throws if the export has been cancelled by now. A single document awaits nothing above, so for
  // its JSON this is the only check before the download.
  signal.throwIfAborted()
  const request = { sourceType, workspaceName, label, categoryPath, details, branding }
  switch (format) {
    case 'JSON': {
      const apis = details.filter(isApiDocumentDetail)
      const previews = isDocument ? [] : await readPreviews(source, subject.category, apis, signal)
      downloadExportBundle(buildExportBundle({ ...request, details: apis, previews }))
      break
    }
    case 'PDF':
      await loadAndExportPdf(request, signal)
      break
  }

  // A published category goes by the last name of its path, `Orders` for Shop and Orders. An empty
  // path has no last name and falls back to the label, which the other cases use anyway.
  const name = !isDocument && place === 'published' ? (categoryPath.at(-1) ?? label) : label
  const done = muted(EXPORT_TEXTS[place][sourceType][format].done(name, ids.length))
  // A category of 5 documents, 2 of them guides, gives 3 ids in JSON and a second message about
  // the 2. PDF filters nothing out, so there the difference is 0.
  const leftOut = all.length - ids.length
  return leftOut > 0 ? [done, muted(`API 문서가 아닌 ${leftOut}건은 제외했습니다.`)] : [done]
}

/** Of the categories that only lead to the documents: none of these tells their settings. */
async function readPreviews(
  source: ReadingSource,
  exported: Branch,
  details: readonly ApiDocumentDetail[],
  signal: AbortSignal,
): Promise<readonly CategoryPreview[]> {
  const told = new Set(details.map(categoryIdOf))
  const leading = details.flatMap(({ categoryGuides }) =>
    categoryGuides.filter(({ categoryId }, depth) => {
      // `depth` starts at 0 for the outermost category. With an exported path of 2 names, depth 0
      // is dropped as a parent of the export, and depth 1 and deeper are kept.
      const isExported = depth + 1 >= exported.path.length
      return isExported && !told.has(categoryId)
    }),
  )
  const previews: CategoryPreview[] = []
  // Documents that share a category name it more than once. The map keeps one entry for each id,
  // so its preview is read once; the reads run one after another and stop at the first abort.
  for (const [id, path] of new Map(leading.map((one) => [one.categoryId, one.categoryPath]))) {
    signal.throwIfAborted()
    previews.push(await source.readCategory({ ...exported, id, path, documents: [] }, signal))
  }
  return previews
}
