/** What the store keeps. Whatever follows from these is worked out for each answer. */

import type { CategoryVersionDetail } from '../contract/api/categories.ts'
import type { Id, Time } from '../contract/api/common.ts'
import type { DocumentBody, DocumentDetail } from '../contract/api/documents.ts'
import type { CategoryDraftDetail, DocumentDraftDetail } from '../contract/api/drafts.ts'
import type { PublicLinkCreateResult } from '../contract/api/links.ts'
import type {
  ResourcePermissionBody,
  ResourcePermissionQuery,
} from '../contract/api/permissions.ts'
import type { DirectShare } from '../contract/api/shares.ts'

export type StoredCategory = Omit<CategoryVersionDetail, 'versionNumber' | 'createdAt'>

export interface StoredDocument extends Pick<DocumentDetail, 'id' | 'categoryId' | 'sortOrder'> {
  readonly body: DocumentBody
  readonly latestVersionNumber: number
  /** Null for what the visitor imported. */
  readonly publishedVersionNumber: number | null
  /** Of the latest version. */
  readonly versionComment: string | null
  readonly createdAt: Time
  readonly updatedAt: Time
}

interface Hideable {
  /** Approved, and taken off the list of drafts. */
  readonly isHidden?: true
}

export interface StoredDraft
  extends Hideable,
    Omit<
      DocumentDraftDetail,
      'sourceDocumentTitle' | 'documentHeaders' | 'replacedSections' | 'isOpen'
    > {}

export interface StoredCategoryDraft
  extends Hideable,
    Omit<CategoryDraftDetail, 'sourceCategoryName' | 'replacedSections' | 'isOpen'> {
  readonly sourceCategoryId: Id
}

export type AnyDraft = StoredDraft | StoredCategoryDraft

export interface StoredLink extends Omit<PublicLinkCreateResult, 'documentCount'> {
  readonly documentIds: readonly [lead: Id, ...Id[]]
  readonly categoryId: Id
}

export type StoredShare = Pick<
  DirectShare,
  | 'shareId'
  | 'shareStatus'
  | 'sourceType'
  | 'sourceDocumentId'
  | 'sharedAt'
  | Extract<keyof DirectShare, `target${string}`>
>

export type StoredGrant = ResourcePermissionQuery & ResourcePermissionBody['members'][number]
