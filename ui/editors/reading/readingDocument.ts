import type { DocumentBodyInput, NO_API } from '../../../contract/api/documents.ts'
import type { HeaderRowBody } from '../../../contract/api/rows.ts'
import { buildDocumentBody, type DocumentForm } from '../../model/payload.ts'
import { type HeaderSource, resolveAppliedHeaders } from '../../model/request/headers.ts'
import { PLACEHOLDER_BASE_URL, trimBaseUrl } from '../../model/request/requestUrl.ts'
import type { CategoryInForce } from '../editing.ts'

/** A document as it is read. Its rows are those of a save, so that a record fits, and a form with unsaved edits. */
export interface ReadingDocument extends DocumentBodyInput {
  readonly baseUrl: string | null
  /** All that a request is sent with. */
  readonly headers: readonly ReadingHeader[]
}

/** What documents of every type say above their content; some places show it in the strip. */
export type LeadTexts = Omit<
  DocumentBodyInput,
  keyof typeof NO_API | 'title' | 'documentType' | 'content'
>

export interface ReadingHeader extends HeaderRowBody {
  /** Only where the reader may know. */
  readonly source?: HeaderSource
}

/** What a save of the form would store, under the base URL and the headers of its category. */
export function toReadingDocument(form: DocumentForm, category: CategoryInForce): ReadingDocument {
  const body = buildDocumentBody(form)
  return {
    ...body,
    // A save makes up a path where none was typed.
    endpoint: form.endpointTemplate.trim() ? body.endpoint : null,
    baseUrl: trimBaseUrl(category.baseUrl) || PLACEHOLDER_BASE_URL,
    headers: resolveAppliedHeaders(category.headers, form.headers).map((header, sortOrder) => ({
      keyName: header.key,
      valueExample: header.value,
      description: header.description,
      source: header.source,
      sortOrder,
    })),
  }
}
