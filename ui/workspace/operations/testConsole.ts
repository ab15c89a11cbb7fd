import { translate } from '../../core/language/translate.ts'
import { toReadingDocument } from '../../editors/reading/readingDocument.ts'
import { categoryPathNames } from '../../model/categoryTree.ts'
import { buildEndpointTestSeed } from '../../model/request/endpointTestSeed.ts'
import { categoryInForce } from '../page/categoryInForce.ts'
import type { Page } from '../page/page.ts'
import { type DocumentKind, type Opened, sourcesOf } from '../page/pageState.ts'

/** Hands the open document to the API test console as it is shown, unsaved edits included. */
export function sendToTestConsole(page: Page): void {
  const { open } = page.read()
  if (open.kind !== 'document' && open.kind !== 'document-draft') return
  const { documentId, categoryId } = sourcesOf(open)
  const document = toReadingDocument(open.form, categoryInForce(open))
  const categoryPath = categoryPathNames(page.lists.read().categories, categoryId)
  page.openEndpointTest(
    buildEndpointTestSeed({ ...document, documentId, categoryPath }, labelOf(open, document.title)),
  )
}

function labelOf(open: Opened<DocumentKind>, title: string): string {
  if (open.kind === 'document-draft') return translate('{0} 수정본', { 0: title })
  const version = open.record.latestVersionNumber
  return version ? `${title} v${version}` : title
}
