import type { DocumentBodyInput, DocumentIdentity } from '../../contract/api/documents.ts'
import { complete } from './complete.ts'
import { documentComparison } from './documentChanges.ts'
import { searchText } from './search.ts'

/** A content as its columns hold it. */
export interface StoredContent extends DocumentIdentity {
  readonly fingerprint: string
  readonly searchText: string
  /** The whole content as JSON text, for `fromStored`. */
  readonly content: string
}

export function toStored(
  content: DocumentBodyInput,
  fingerprint = documentComparison.fingerprint(content),
): StoredContent {
  return {
    title: content.title,
    documentType: content.documentType,
    method: content.method,
    endpoint: content.endpoint,
    fingerprint,
    searchText: searchText(content),
    content: JSON.stringify(content, withoutEmpty),
  }
}

export function fromStored(content: string): DocumentBodyInput {
  return complete(JSON.parse(content))
}

/** More than half of most rows says nothing; reading puts it back. */
function withoutEmpty(_name: string, value: unknown): unknown {
  return value === '' || value === false ? undefined : value
}
