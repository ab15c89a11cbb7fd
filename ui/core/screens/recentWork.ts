import type { AppMenuId } from '../../../contract/menus.ts'

/** Which list the documents page shows beside the document. */
export type DocsSidebarMode = 'documents' | 'drafts'

export const RECENT_WORK_KINDS = [
  'category',
  'document',
  'document-draft',
  'category-draft',
  'review-draft',
  'endpoint-request',
  'published-category',
  'published-document',
  'received-category',
  'received-document',
] as const

export type RecentWorkKind = (typeof RECENT_WORK_KINDS)[number]

/** Where a screen reopens a target; each screen uses its own members. */
export interface RecentWorkRestore {
  readonly sidebarMode?: DocsSidebarMode
  readonly categoryId?: number | null
  readonly documentId?: number | null
  readonly documentVersionId?: number | null
  readonly documentDraftId?: number | null
  readonly categoryDraftId?: number | null
  readonly publishedDocumentId?: number | null
  readonly categoryKey?: string
  readonly reviewKind?: 'documents' | 'categories'
  readonly reviewItemId?: number
  readonly requestId?: string
  /** A share request that waits for an answer, by the document it is about. */
  readonly shareRequestDocumentId?: number
}

/** What a screen tells the frame about the target it shows. */
export interface RecentWorkReport {
  readonly menu: AppMenuId
  readonly kind: RecentWorkKind
  readonly label: string
  /** A Korean source text, translated when shown. */
  readonly detail?: string
  /** The screen's own key of the target, "document:12". */
  readonly targetKey: string
  readonly restore?: RecentWorkRestore
  /** Of a draft: the document that it changes, and with which it would be deleted. */
  readonly sourceDocumentId?: number | null
}
