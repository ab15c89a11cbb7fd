import type { CategoryContent } from '../../contract/api/categories.ts'
import type { Id, Time } from '../../contract/api/common.ts'
import type { DocumentType } from '../../contract/api/documents.ts'
import type {
  CategoryDraft,
  CategoryDraftDetail,
  DocumentDraft,
  DocumentDraftDetail,
  DraftStatus,
} from '../../contract/api/drafts.ts'
import type { HttpMethod } from '../../contract/api/rows.ts'
import type { Rights } from '../base/rights.ts'
import { withRowIds } from '../content/content.ts'
import { ownHeaders } from '../content/inheritance.ts'
import { fromStored } from '../content/stored.ts'
import { list, type Reader } from '../database/database.ts'
import { changedSections, type DraftKind } from '../documents/proposals.ts'

/** A proposed change of a document or a category, without its content. */
export interface Draft {
  readonly id: Id
  readonly workspaceId: Id
  readonly kind: DraftKind
  readonly status: DraftStatus
  /** 0 for what is kept as history. */
  readonly isOpen: 0 | 1
  /** Null for what Git sync changed by itself. */
  readonly authorId: Id | null
  readonly authorUsername: string
  readonly authorName: string
  readonly savedBy: string | null
  /** Null for a new document. */
  readonly sourceId: Id | null
  readonly sourceVersionId: Id | null
  readonly sourceFingerprint: string | null
  /** What a category is called now, whatever the draft proposes; null when it is gone. */
  readonly sourceName: string | null
  /** Those of the source: of a document as it lies now or lay last, of a category as it lay when it was decided on. */
  readonly categoryId: Id | null
  readonly sortOrder: number
  /** The version that the reviewer compares with. */
  readonly baselineVersionId: Id | null
  readonly reviewComment: string | null
  readonly rejectionReason: string | null
  readonly createdAt: Time
  readonly updatedAt: Time
  readonly documentType: DocumentType | null
  readonly method: HttpMethod | null
  readonly endpoint: string | null
  readonly title: string
  readonly fingerprint: string
  /** JSON: version numbers by the names of the sections that replace something there. */
  readonly replaced: string
}

/** Newest first. */
export function readDrafts(database: Reader, draftIds: readonly Id[]): readonly Draft[] {
  return database.all<Draft>`
    SELECT drafts.id, drafts.workspace_id AS workspaceId, kind, status,
      is_open AS isOpen,
      author_user_id AS authorId, coalesce(username, 'Git 자동 동기화') AS authorUsername,
      coalesce(display_name, 'Git 자동 동기화') AS authorName,
      (SELECT username FROM accounts WHERE id = drafts.saved_by) AS savedBy,
      source_id AS sourceId, source_version_id AS sourceVersionId,
      source_fingerprint AS sourceFingerprint, categories.name AS sourceName,
      CASE WHEN documents.id IS NOT NULL THEN documents.category_id
        WHEN kind = 'DOCUMENT' THEN drafts.category_id
        WHEN is_open THEN categories.parent_id ELSE decided.parent_id END AS categoryId,
      coalesce(documents.sort_order, decided.sort_order, categories.sort_order, 0) AS sortOrder,
      CASE WHEN coalesce(documents.id, categories.id) IS NULL THEN NULL
        WHEN NOT is_open THEN baseline_version_id
        WHEN kind = 'DOCUMENT' THEN (SELECT id FROM document_versions
          WHERE document_id = documents.id AND version_number = documents.latest_version_number)
        ELSE (SELECT id FROM category_versions
          WHERE category_id = categories.id AND version_number = categories.latest_version_number)
      END AS baselineVersionId,
      review_comment AS reviewComment, rejection_reason AS rejectionReason,
      drafts.created_at AS createdAt, drafts.updated_at AS updatedAt,
      drafts.document_type AS documentType, drafts.method, drafts.endpoint, drafts.title,
      drafts.fingerprint, (SELECT json_group_object(section, version_number)
        FROM replaced_sections WHERE draft_id = drafts.id) AS replaced
    FROM drafts
      LEFT JOIN accounts ON accounts.id = author_user_id
      LEFT JOIN documents ON kind = 'DOCUMENT' AND documents.id = source_id
      LEFT JOIN categories ON kind = 'CATEGORY' AND categories.id = source_id
      LEFT JOIN category_versions AS decided
        ON kind = 'CATEGORY' AND decided.id = baseline_version_id
    WHERE drafts.id IN (SELECT value FROM json_each(${list(draftIds)}))
    ORDER BY drafts.updated_at DESC, drafts.id DESC`
}

export function readDraft(database: Reader, draftId: Id): Draft {
  const [draft] = readDrafts(database, [draftId])
  if (!draft) throw new Error(`No draft ${draftId}`)
  return draft
}

export function findDraft(database: Reader, kind: DraftKind, draftId: Id): Draft | undefined {
  return readDrafts(database, [draftId]).find((draft) => draft.kind === kind)
}

/**
 * What is open, and of each document or category the newest that was approved: the list has one entry for all of its
 * drafts, and they become thousands. Those of one author, or for null everybody's.
 */
export function listDrafts(
  database: Reader,
  workspaceId: Id,
  kind: DraftKind,
  authorId: Id | null,
): readonly Draft[] {
  const ids = database.all<{ id: Id }>`
    SELECT id FROM drafts
    WHERE workspace_id = ${workspaceId} AND kind = ${kind} AND is_open
      AND (${authorId} IS NULL OR author_user_id = ${authorId})
    UNION ALL SELECT id FROM (
      SELECT id, max(updated_at) FROM drafts
      WHERE workspace_id = ${workspaceId} AND kind = ${kind} AND status = 'MERGED' AND hidden = 0
        AND (${authorId} IS NULL OR author_user_id = ${authorId})
      GROUP BY result_id)`
  return readDrafts(
    database,
    ids.map((row) => row.id),
  )
}

export function mayReview(rights: Rights, draft: Pick<Draft, 'kind' | 'sourceId' | 'categoryId'>) {
  if (draft.kind === 'DOCUMENT') {
    return rights.onDocument('review', { id: draft.sourceId, categoryId: draft.categoryId })
  }
  return draft.sourceId !== null && rights.onCategory('review', draft.sourceId)
}

export function toDocumentDraft(draft: Draft): DocumentDraft {
  // The spread comes last: V8 is many times slower after one, and decided drafts become thousands.
  return {
    sourceDocumentId: draft.sourceId,
    sourceDocumentTitle: draft.title,
    documentType: draft.documentType ?? 'API',
    method: draft.method,
    endpoint: draft.endpoint,
    categoryId: draft.categoryId,
    ...stateOf(draft),
  }
}

export function toCategoryDraft(draft: Draft): CategoryDraft {
  return {
    sourceCategoryId: draft.sourceId,
    sourceCategoryName: draft.sourceName ?? draft.title,
    name: draft.title,
    parentId: draft.categoryId,
    sortOrder: draft.sortOrder,
    ...stateOf(draft),
  }
}

function stateOf(draft: Draft) {
  const changed = changedSections(draft)
  const replaced: Readonly<Record<string, number>> = JSON.parse(draft.replaced)
  return {
    id: draft.id,
    sourceVersionId: draft.sourceVersionId,
    actorName: draft.authorUsername,
    savedBy: draft.savedBy,
    status: draft.status,
    isOpen: draft.isOpen === 1,
    reviewComment: draft.reviewComment,
    rejectionReason: draft.rejectionReason,
    changedSections: changed,
    replacedSections: changed.flatMap((section) => {
      const versionNumber = replaced[section]
      return versionNumber === undefined ? [] : { section, versionNumber }
    }),
    createdAt: draft.createdAt,
    updatedAt: draft.updatedAt,
  }
}

export function documentDraftDetail(database: Reader, draft: Draft): DocumentDraftDetail {
  const body = withRowIds(fromStored(readContent(database, draft.id)))
  return {
    ...toDocumentDraft(draft),
    ...body,
    workspaceId: draft.workspaceId,
    sortOrder: draft.sortOrder,
    documentHeaders: body.headers,
    documentStatus: draft.sourceId === null ? 'DRAFT' : 'PUBLISHED',
    reviewBaselineVersionId: draft.baselineVersionId,
  }
}

export function categoryDraftDetail(database: Reader, draft: Draft): CategoryDraftDetail {
  const content: CategoryContent = JSON.parse(readContent(database, draft.id))
  return {
    ...toCategoryDraft(draft),
    workspaceId: draft.workspaceId,
    reviewBaselineVersionId: draft.baselineVersionId,
    baseUrl: content.baseUrl,
    headers: ownHeaders({ id: draft.sourceId ?? 0, headers: content.headers }),
    guideContent: content.guideContent,
  }
}

/** JSON text. */
export function readContent(database: Reader, draftId: Id): string {
  return (
    database.one<{ content: string }>`SELECT content FROM drafts WHERE id = ${draftId}`?.content ??
    '{}'
  )
}
