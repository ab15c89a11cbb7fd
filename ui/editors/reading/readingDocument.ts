import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import type { HeaderRowBody } from '../../../contract/api/rows.ts'
import type { HeaderSource } from '../../model/request/headers.ts'

/** A document as it is read. Its rows are those of a save, so that a record fits, and a form with unsaved edits. */
export interface ReadingDocument extends DocumentBodyInput {
  readonly baseUrl: string | null
  /** All that a request is sent with; where the reader may know, with where each comes from. */
  readonly headers: readonly (HeaderRowBody & { readonly source?: HeaderSource })[]
}
