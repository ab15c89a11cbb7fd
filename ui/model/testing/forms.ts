import { type DocumentForm, EMPTY_DOCUMENT_FORM } from '../payload.ts'

/** A new API document, for tests and sheets. */
export function aDocumentForm(values: Partial<DocumentForm> = {}): DocumentForm {
  return { ...EMPTY_DOCUMENT_FORM, ...values }
}
