import type { CategoryDetail } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentDraft, DraftStatus } from '../../../contract/api/drafts.ts'
import { getCategory } from '../../core/api/categories.ts'
import { getCategoryDraft, startCategoryDraft } from '../../core/api/categoryDrafts.ts'
import { getDocumentDraft, startDocumentDraft } from '../../core/api/documentDrafts.ts'
import { getDocument } from '../../core/api/documents.ts'
import type { ApiRequestOptions } from '../../core/http/apiCall.ts'
import { readCurrentUser } from '../../core/session/currentUser.ts'
import { buildCategoryBody, EMPTY_CATEGORY_FORM, toCategoryForm } from '../../model/categoryForm.ts'
import { buildDocumentBody, EMPTY_DOCUMENT_FORM, toDocumentForm } from '../../model/payload.ts'
import type { DraftKind, Forms, Kind, OpenedOf, Records, StoredOf, Target } from './pageState.ts'

/** All in which the four kinds of open things differ while they are read and shown. */
interface KindRules<K extends Kind> {
  /** A draft opens in its editor, so it is never taken from the cache, whatever the options say. */
  readonly read: (workspaceId: Id, id: Id, options: ApiRequestOptions) => Promise<Records[K]>
  readonly toForm: (record: Records[K]) => Forms[K]
  /** What a form is where nothing is stored. */
  readonly blank: Forms[K]
  /** What a save of the form would store. */
  readonly toBody: (form: Forms[K]) => object
  /** Null for what is official. */
  readonly draftOf: (record: Records[K]) => DraftFacts<K> | null
  readonly readFailure: string
  readonly saved: string
}

interface DraftFacts<K extends Kind> {
  /** What its author reads of it also while they have unsaved edits. */
  readonly news: Pick<DocumentDraft, 'status' | 'reviewComment' | 'rejectionReason' | 'savedBy'>
  readonly categoryId: Id | null
  /** Puts the user's own draft on the latest official version; null when it lies there, or is not theirs to go on with. */
  readonly restart: (() => Promise<Records[K]>) | null
}

const FRESH = { fresh: true }

export const KINDS: { readonly [K in Kind]: KindRules<K> } = {
  document: {
    read: (_, id, options) => getDocument(id, options),
    toForm: toDocumentForm,
    blank: EMPTY_DOCUMENT_FORM,
    toBody: buildDocumentBody,
    draftOf: () => null,
    readFailure: '문서를 불러오지 못했습니다.',
    saved: '문서가 저장되었습니다.',
  },
  'document-draft': {
    read: (_, id) => getDocumentDraft(id, FRESH),
    toForm: toDocumentForm,
    blank: EMPTY_DOCUMENT_FORM,
    toBody: buildDocumentBody,
    draftOf: (draft) => ({
      news: newsOf(draft),
      categoryId: draft.categoryId,
      restart: restartOf(draft, draft.sourceDocumentId, startDocumentDraft),
    }),
    readFailure: '수정본을 불러오지 못했습니다.',
    saved: '수정본이 저장되었습니다.',
  },
  category: {
    read: getCategory,
    toForm: toCategoryForm,
    blank: EMPTY_CATEGORY_FORM,
    toBody: buildCategoryBody,
    draftOf: () => null,
    readFailure: '카테고리 정보를 불러오지 못했습니다.',
    saved: '카테고리 변경사항이 저장되었습니다.',
  },
  'category-draft': {
    read: (_, id) => getCategoryDraft(id, FRESH),
    toForm: toCategoryForm,
    blank: EMPTY_CATEGORY_FORM,
    toBody: buildCategoryBody,
    draftOf: (draft) => ({
      news: newsOf(draft),
      categoryId: draft.sourceCategoryId,
      restart: restartOf(draft, draft.sourceCategoryId, startCategoryDraft),
    }),
    readFailure: '카테고리 수정본을 불러오지 못했습니다.',
    saved: '카테고리 수정본이 저장되었습니다.',
  },
}

/**
 * What the user opens. Their own draft then has what was approved since they wrote it, as at the start of editing:
 * whoever went on in the old text would replace the new one.
 */
export async function readToOpen<K extends Kind>(
  workspaceId: Id,
  { kind, id }: Target<K>,
  options: ApiRequestOptions = FRESH,
): Promise<StoredOf<K>> {
  const { read, draftOf } = KINDS[kind]
  const record = await read(workspaceId, id, options)
  const restart = draftOf(record)?.restart
  // Without an answer it may have been done all the same.
  const latest = restart ? await restart().catch(() => read(workspaceId, id, FRESH)) : record
  return withCategory(workspaceId, kind, latest)
}

export async function readStored<K extends Kind>(
  workspaceId: Id,
  { kind, id }: Target<K>,
): Promise<StoredOf<K>> {
  return withCategory(workspaceId, kind, await KINDS[kind].read(workspaceId, id, FRESH))
}

/** A draft is worth showing also without what its category passes down. */
export async function withCategory<K extends Kind>(
  workspaceId: Id,
  kind: K,
  record: Records[K],
): Promise<StoredOf<K>> {
  const categoryId = KINDS[kind].draftOf(record)?.categoryId ?? null
  const category: CategoryDetail | null =
    categoryId === null ? null : await getCategory(workspaceId, categoryId).catch(() => null)
  return { kind, record, category }
}

/** As it opens: a draft that can be edited in its editor, all else for reading. */
export function toOpened<K extends Kind>(stored: StoredOf<K>): OpenedOf<K> {
  const rules: KindRules<K> = KINDS[stored.kind]
  const form = rules.toForm(stored.record)
  const news = rules.draftOf(stored.record)?.news
  const mode = news && isEditableStatus(news.status) ? 'edit' : 'view'
  return {
    ...stored,
    form,
    saved: form,
    sent: [],
    formKey: 0,
    mode,
  }
}

function newsOf({ status, reviewComment, rejectionReason, savedBy }: Records[DraftKind]) {
  return { status, reviewComment, rejectionReason, savedBy }
}

function restartOf<Draft extends Records[DraftKind]>(
  { actorName, isOpen, status, sourceVersionId, reviewBaselineVersionId }: Draft,
  sourceId: Id | null,
  start: (sourceId: Id) => Promise<Draft>,
) {
  const isOwn = actorName === readCurrentUser()?.username && isOpen && isEditableStatus(status)
  const isBehind = sourceVersionId !== reviewBaselineVersionId
  return sourceId !== null && isOwn && isBehind ? () => start(sourceId) : null
}

export function isEditableStatus(status: DraftStatus): boolean {
  return status === 'WORKING' || status === 'REJECTED'
}
