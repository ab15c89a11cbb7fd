import { FlaskConical, History, type LucideIcon } from 'lucide-react'
import type { DraftStatus } from '../../../contract/api/drafts.ts'
import type { ListRows } from '../lists/rows.ts'
import { deleteOpenCategory, saveCategory } from '../operations/categories.ts'
import {
  continueDraft,
  deleteOpenDocument,
  saveDocument,
  setMode,
  startEditing,
} from '../operations/documents.ts'
import { DRAFT_KINDS } from '../operations/draftKinds.ts'
import { removeDraft, saveDraft, startDraft, withdrawReviewRequest } from '../operations/drafts.ts'
import { sendToTestConsole } from '../operations/testConsole.ts'
import { openDialog, type Page } from '../page/page.ts'
import type { DraftKind, Opened, Operation } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'

/** One thing at the end of the strip. All texts are source texts. */
export type HeaderItem = HeaderAction | HeaderBadge

export interface HeaderAction {
  /** Stays when the label changes, and the focus with it. */
  readonly key: string
  /** A `danger` stands in the menu behind the buttons. */
  readonly look: 'primary' | 'default' | 'ghost' | 'danger'
  readonly label: string
  readonly icon?: LucideIcon
  readonly run: (page: Page) => void | Promise<void>
  /** What the page is busy with while it runs. */
  readonly operation?: Operation
  /** It may be used while the page is busy. */
  readonly isHarmless?: boolean
  /** Why it cannot be used now. */
  readonly obstacle?: string | false
}

export interface HeaderBadge {
  readonly look: 'waiting' | 'note'
  readonly label: string
}

export interface HeaderFacts {
  readonly isTeam: boolean
  readonly rights: Rights
  readonly isUnsaved: boolean
  /** A draft of the open official thing, by this user, waits for its review. */
  readonly hasPendingOwnReview: boolean
}

type Row = readonly (HeaderItem | false)[]

/** What the strip of the open thing offers, in its order. */
export function headerActions(open: Opened, facts: HeaderFacts): HeaderItem[] {
  return rowOf(open, facts).filter((item) => item !== false)
}

export function hasPendingOwnReview(open: Opened, lists: ListRows, username: string): boolean {
  if (open.kind !== 'document' && open.kind !== 'category') return false
  return DRAFT_KINDS[`${open.kind}-draft`]
    .ofSource(lists, open.record.id)
    .some(({ actorName, status }) => actorName === username && status === 'REVIEW_REQUESTED')
}

const BACK: HeaderAction = {
  key: 'back',
  look: 'ghost',
  label: '뒤로가기',
  run: (page) => setMode(page, 'view'),
  isHarmless: true,
}
const TEST: HeaderAction = {
  key: 'test',
  look: 'ghost',
  label: '테스트 콘솔',
  icon: FlaskConical,
  run: sendToTestConsole,
  isHarmless: true,
}
const VERSIONS: HeaderAction = {
  key: 'versions',
  look: 'default',
  label: '버전 보기',
  icon: History,
  run: (page) => openDialog(page, { name: 'versions', versionId: null }),
}
const EDIT: HeaderAction = {
  key: 'edit',
  look: 'primary',
  label: '수정 시작',
  run: startEditing,
  operation: 'start',
}
const SAVE: HeaderAction = {
  key: 'save-document',
  look: 'primary',
  label: '저장',
  run: saveDocument,
  operation: 'save',
}
const SAVE_CATEGORY: HeaderAction = {
  key: 'save-category',
  look: 'primary',
  label: '카테고리 설정 저장',
  run: saveCategory,
  operation: 'save',
}
const START_DRAFT: HeaderAction = {
  key: 'start-draft',
  look: 'primary',
  label: '수정 시작',
  run: startDraft,
  operation: 'start',
}
const CONTINUE: HeaderAction = {
  key: 'continue',
  look: 'primary',
  label: '계속 편집',
  run: continueDraft,
  isHarmless: true,
}
const SAVE_DRAFT: HeaderAction = {
  key: 'save-draft',
  look: 'default',
  label: '수정본 저장',
  run: saveDraft,
  operation: 'save',
}
const REQUEST_REVIEW: HeaderAction = {
  key: 'request-review',
  look: 'primary',
  label: '검토 요청',
  run: (page) => openDialog(page, { name: 'review-request' }),
}
const WITHDRAW: HeaderAction = {
  key: 'withdraw',
  look: 'default',
  label: '검토요청 취소',
  run: withdrawReviewRequest,
  operation: 'withdraw',
}
const HIDE: HeaderAction = {
  key: 'hide',
  look: 'default',
  label: '변경안에서 숨김',
  run: (page) => removeDraft(page, 'hide'),
  operation: 'hide',
}
const DELETE: HeaderAction = {
  key: 'delete-document',
  look: 'danger',
  label: '삭제',
  run: deleteOpenDocument,
  operation: 'delete',
}
const DELETE_DRAFT: HeaderAction = {
  key: 'delete-draft',
  look: 'danger',
  label: '수정본 삭제',
  run: (page) => removeDraft(page, 'delete'),
  operation: 'delete',
}
const DELETE_CATEGORY: HeaderAction = {
  key: 'delete-category',
  look: 'danger',
  label: '카테고리 삭제',
  run: deleteOpenCategory,
  operation: 'delete',
}
const WAITING: HeaderBadge = { look: 'waiting', label: '검토 결과 대기중' }
const OWN_WAITING: HeaderBadge = { look: 'waiting', label: '내 검토 요청본 결과 대기중' }
const NOTHING_TO_SAVE = '변경된 내용이 없어 새 버전을 만들지 않습니다.'

function rowOf(open: Opened, facts: HeaderFacts): Row {
  switch (open.kind) {
    case 'document':
      return open.mode === 'edit' ? documentEditorRow(open, facts) : documentRow(open, facts)
    case 'category':
      return categoryRow(facts)
    case 'document-draft':
      return documentDraftRows(open, facts)[open.record.status]
    case 'category-draft':
      return categoryDraftRows(open, facts)[open.record.status]
  }
}

function documentEditorRow(open: Opened<'document'>, { isUnsaved }: HeaderFacts): Row {
  const obstacle = !hasVersion(open) && '문서를 먼저 저장하면 버전 관리를 열 수 있습니다.'
  return [
    BACK,
    isApi(open) && TEST,
    { ...VERSIONS, label: '버전 관리', obstacle },
    { ...SAVE, obstacle: !isUnsaved && NOTHING_TO_SAVE },
    DELETE,
  ]
}

function documentRow(open: Opened<'document'>, facts: HeaderFacts): Row {
  const obstacle = !hasVersion(open) && '문서를 먼저 저장하면 버전 보기를 열 수 있습니다.'
  const reading: Row = [isApi(open) && TEST, { ...VERSIONS, obstacle }]
  if (!facts.isTeam) return [...reading, EDIT, DELETE]
  const [badge, start] = draftStartOf(open, facts)
  return [
    ...reading,
    badge,
    facts.rights.canEditDocument && start,
    facts.rights.canDelete && DELETE,
  ]
}

function draftStartOf(
  open: Opened<'document'>,
  facts: HeaderFacts,
): [HeaderBadge | false, HeaderAction] {
  if (facts.hasPendingOwnReview) {
    const obstacle = '검토 결과가 나오기 전에는 같은 문서를 다시 수정 시작할 수 없습니다.'
    return [OWN_WAITING, { ...START_DRAFT, label: WAITING.label, obstacle }]
  }
  if (hasVersion(open)) return [false, START_DRAFT]
  const obstacle = '문서를 먼저 저장해 첫 버전을 만든 뒤 수정 시작할 수 있습니다.'
  return [
    { look: 'note', label: '첫 저장 후 수정 시작 가능' },
    { ...START_DRAFT, label: '먼저 저장', obstacle },
  ]
}

function categoryRow({ isTeam, rights, hasPendingOwnReview }: HeaderFacts): Row {
  const step: HeaderItem | false = isTeam
    ? hasPendingOwnReview
      ? OWN_WAITING
      : rights.canEditCategory && START_DRAFT
    : SAVE_CATEGORY
  return [VERSIONS, step, rights.canDelete && DELETE_CATEGORY]
}

function documentDraftRows(
  open: Opened<'document-draft'>,
  facts: HeaderFacts,
): Record<DraftStatus, Row> {
  const test = isApi(open) && TEST
  const save = { ...SAVE_DRAFT, obstacle: !facts.isUnsaved && NOTHING_TO_SAVE }
  const editable: Row =
    open.mode === 'edit'
      ? [BACK, test, save, reviewRequest(open, facts), DELETE_DRAFT]
      : [test, CONTINUE, DELETE_DRAFT]
  const obstacle =
    open.record.sourceDocumentId === null &&
    '새 문서 초안은 반영 완료 후 공식 문서에서 다시 시작할 수 있습니다.'
  const restart = facts.rights.canEditDocument && {
    ...START_DRAFT,
    label: '새 수정 시작',
    obstacle,
  }
  return {
    WORKING: editable,
    REJECTED: editable,
    REVIEW_REQUESTED: [test, WITHDRAW, WAITING],
    MERGED: [test, restart, HIDE],
  }
}

function categoryDraftRows(
  open: Opened<'category-draft'>,
  facts: HeaderFacts,
): Record<DraftStatus, Row> {
  const editable: Row = [SAVE_DRAFT, reviewRequest(open, facts), DELETE_DRAFT]
  return {
    WORKING: editable,
    REJECTED: editable,
    REVIEW_REQUESTED: [WITHDRAW, WAITING],
    MERGED: [facts.rights.canEditCategory && { ...START_DRAFT, label: '새 수정 시작' }, HIDE],
  }
}

function reviewRequest(open: Opened<DraftKind>, { isUnsaved }: HeaderFacts): HeaderAction {
  const hasChanges = isUnsaved || open.record.changedSections.length > 0
  const obstacle = !hasChanges && DRAFT_KINDS[open.kind].texts.nothingToReview
  return { ...REQUEST_REVIEW, obstacle }
}

function isApi({ form }: Opened<'document' | 'document-draft'>): boolean {
  return form.documentType === 'API'
}

function hasVersion({ record }: Opened<'document'>): boolean {
  return (record.latestVersionNumber ?? 0) > 0
}
