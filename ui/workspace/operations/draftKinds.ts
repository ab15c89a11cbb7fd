/*
 * Gathers what differs between document drafts and category drafts in one table, so that an
 * operation can be written once and look up its calls, list changes and sentences by kind. The
 * rules get records and list rows handed in and return new values, leaving it to the caller to
 * apply them to the page. Requests that depend on the draft's state carry a stamp taken from the
 * record the user last saw. A few helpers beside the table build these stamps and find the names
 * that questions use.
 */
import type { Id } from '../../../contract/api/common.ts'
import type {
  DocumentDraft,
  ExpectedDraft,
  ExpectedText,
  ReviewRequestBody,
} from '../../../contract/api/drafts.ts'
import * as categoryDrafts from '../../core/api/categoryDrafts.ts'
import * as documentDrafts from '../../core/api/documentDrafts.ts'
import { readCurrentUser } from '../../core/session/currentUser.ts'
import { buildCategoryBody } from '../../model/categoryForm.ts'
import { buildDocumentPayload } from '../../model/payload.ts'
import { colleagueOf } from '../drafts/authors.ts'
import { type ListRows, withoutRow, withRow } from '../lists/rows.ts'
import type { DraftKind, Opened, OpenedOf, Records } from '../page/pageState.ts'

/**
 * Drafts of documents and of categories run the same course, with these calls and words. What takes
 * the draft as `seen` is refused when it has moved on since.
 */
export interface DraftRules<K extends DraftKind> {
  readonly start: (sourceId: Id) => Promise<Records[K]>
  /**
   * Takes the whole open draft, since the form supplies the text and the record supplies the id
   * and the stamps. The record has to be the one the form is to be stored over.
   */
  readonly save: (open: OpenedOf<K>) => Promise<Records[K]>
  readonly requestReview: (
    id: Id,
    body: ReviewRequestBody,
    seen: ExpectedDraft,
  ) => Promise<Records[K]>
  readonly withdraw: (id: Id, seen: ExpectedDraft) => Promise<Records[K]>
  readonly delete: (id: Id, seen: ExpectedDraft) => Promise<void>
  /** Nothing changes a merged draft. */
  readonly hide: (id: Id) => Promise<void>
  /** The listed drafts of an official document or category. */
  readonly ofSource: (
    rows: ListRows,
    sourceId: Id,
  ) => readonly Pick<DocumentDraft, 'id' | 'actorName' | 'status'>[]
  /**
   * Returns just the list that changes, in the shape `page.lists.change` takes from its callback.
   * The other lists are not mentioned in it.
   */
  readonly list: (rows: ListRows, record: Records[K]) => Partial<ListRows>
  readonly unlist: (rows: ListRows, id: Id) => Partial<ListRows>
  readonly nameOf: (open: OpenedOf<K>) => string
  readonly texts: DraftTexts
}

/**
 * Sentences are kept whole for each kind and not put together from parts. The three `ask` entries
 * are arrays: the first line has the name filled in, and the further lines are translated without
 * one, so a {0} belongs in the first line only.
 */
interface DraftTexts {
  readonly started: string
  readonly notStarted: string
  readonly unchanged: string
  readonly notSaved: string
  readonly nothingToReview: string
  readonly requested: string
  readonly savedAndRequested: string
  readonly withdrawn: string
  readonly notDeleted: string
  readonly notHidden: string
  /** The lines of a question; {0} is the draft's name. */
  readonly askWithdraw: readonly string[]
  readonly askDelete: readonly string[]
  readonly askHide: readonly string[]
}

const AFTER_WITHDRAWAL = '취소하면 수정본은 작업중으로 돌아가고 변경 검토에서는 사라집니다.'

/**
 * The mapped type demands an entry for each kind of draft, so a new kind does not compile until
 * its rules are written.
 */
export const DRAFT_KINDS: { readonly [K in DraftKind]: DraftRules<K> } = {
  'document-draft': {
    start: documentDrafts.startDocumentDraft,
    // The form holds the text, while status, category and order are passed on from the record.
    // `documentStatus` is the status of the document and differs from the draft's own `status`.
    // The version number stays null here, and what the text was based on travels in `asWritten`
    // instead.
    save: ({ record, form }) =>
      documentDrafts.updateDocumentDraft(
        record.id,
        buildDocumentPayload(form, {
          status: record.documentStatus,
          categoryId: record.categoryId,
          sortOrder: record.sortOrder,
          expectedLatestVersionNumber: null,
        }),
        asWritten(record),
      ),
    requestReview: documentDrafts.requestDocumentDraftReview,
    withdraw: documentDrafts.cancelDocumentDraftReviewRequest,
    delete: documentDrafts.deleteDocumentDraft,
    hide: documentDrafts.hideDocumentDraftFromDrafts,
    // Compares with the id of the source, not of the draft. Drafts of several authors can match,
    // so a caller who wants the user's own has to filter further.
    ofSource: ({ drafts }, id) => drafts.filter((draft) => draft.sourceDocumentId === id),
    list: (rows, record) => ({ drafts: withRow(rows.drafts, record) }),
    unlist: (rows, id) => ({ drafts: withoutRow(rows.drafts, id) }),
    // Prefers the name being typed, so a question shows what the editor shows. With "  " in the
    // field it gives the stored title.
    nameOf: ({ form, record }) => form.title.trim() || record.title,
    texts: {
      started: '공식 문서를 기준으로 수정본을 바로 열었습니다.',
      notStarted: '수정본을 열지 못했습니다.',
      unchanged: '변경된 내용이 없어 수정본을 다시 저장하지 않았습니다.',
      notSaved: '수정본을 저장하지 못했습니다.',
      nothingToReview: '변경된 내용이 있는 수정본만 검토 요청할 수 있습니다.',
      requested: '수정본을 검토 요청 상태로 전환했습니다.',
      savedAndRequested: '수정본을 저장하고 검토 요청했습니다.',
      withdrawn: '검토 요청을 취소했습니다. 수정본을 다시 편집할 수 있습니다.',
      notDeleted: '수정본을 삭제하지 못했습니다.',
      notHidden: '승인된 수정본을 변경안에서 숨기지 못했습니다.',
      askWithdraw: ['수정본 "{0}"의 검토 요청을 취소할까요?', AFTER_WITHDRAWAL],
      askDelete: ['수정본 "{0}"을 삭제할까요?'],
      askHide: [
        '승인된 수정본 "{0}"을 변경안에서 숨길까요?',
        '변경 검토 이력과 공식 문서는 유지됩니다.',
      ],
    },
  },
  'category-draft': {
    start: categoryDrafts.startCategoryDraft,
    // Unlike a document's, the body is built from the form alone, with nothing added from the
    // record.
    save: ({ record, form }) =>
      categoryDrafts.updateCategoryDraft(record.id, buildCategoryBody(form), asWritten(record)),
    requestReview: categoryDrafts.requestCategoryDraftReview,
    withdraw: categoryDrafts.cancelCategoryDraftReviewRequest,
    delete: categoryDrafts.deleteCategoryDraft,
    hide: categoryDrafts.hideCategoryDraftFromDrafts,
    ofSource: (rows, id) => rows.categoryDrafts.filter((draft) => draft.sourceCategoryId === id),
    list: (rows, record) => ({ categoryDrafts: withRow(rows.categoryDrafts, record) }),
    unlist: (rows, id) => ({ categoryDrafts: withoutRow(rows.categoryDrafts, id) }),
    nameOf: ({ form, record }) => form.name.trim() || record.name,
    texts: {
      started: '카테고리 수정본을 열었습니다. 저장 후 검토 요청으로 이어갈 수 있습니다.',
      notStarted: '카테고리 수정본을 열지 못했습니다.',
      unchanged: '변경된 내용이 없어 카테고리 수정본을 다시 저장하지 않았습니다.',
      notSaved: '카테고리 수정본을 저장하지 못했습니다.',
      nothingToReview: '변경된 내용이 있는 카테고리 수정본만 검토 요청할 수 있습니다.',
      requested: '카테고리 수정본을 검토 요청 상태로 전환했습니다.',
      savedAndRequested: '카테고리 수정본을 저장하고 검토 요청했습니다.',
      withdrawn: '검토 요청을 취소했습니다. 카테고리 수정본을 다시 편집할 수 있습니다.',
      notDeleted: '카테고리 수정본을 삭제하지 못했습니다.',
      notHidden: '승인된 카테고리 수정본을 변경안에서 숨기지 못했습니다.',
      askWithdraw: ['카테고리 수정본 "{0}"의 검토 요청을 취소할까요?', AFTER_WITHDRAWAL],
      askDelete: ['카테고리 수정본 "{0}"을 삭제할까요?'],
      askHide: [
        '승인된 카테고리 수정본 "{0}"을 변경안에서 숨길까요?',
        '변경 검토 이력과 공식 카테고리는 유지됩니다.',
      ],
    },
  },
}

/**
 * The stamp must come from the latest known record. After a save that answered with `updatedAt`
 * "saved", a review request has to carry "saved", or it counts as made on an older state.
 */
export function asSeen({ updatedAt }: Pick<DocumentDraft, 'updatedAt'>): ExpectedDraft {
  return { expectedUpdatedAt: updatedAt }
}

/**
 * Saving text adds the version that the draft is based on to the time stamp, so the request names
 * both states the text was written against.
 */
function asWritten(record: Pick<DocumentDraft, 'updatedAt' | 'sourceVersionId'>): ExpectedText {
  return { ...asSeen(record), sourceVersionId: record.sourceVersionId }
}

/**
 * Callers holding a draft of either kind pass `DraftKind` as the type argument, because
 * `open.kind` alone does not tell the compiler which entry fits which form.
 */
export function draftName<K extends DraftKind>(open: OpenedOf<K>): string {
  return DRAFT_KINDS[open.kind].nameOf(open)
}

/** The author's username, unless the draft is the user's own. */
export function colleagueBehind({ record }: Opened<DraftKind>): string | null {
  // Without a signed-in user the result is null, the same as for an own draft, so callers then ask
  // nothing and name no author.
  const user = readCurrentUser()
  return user && colleagueOf(record, user.username)
}
