import type { DraftStatus } from '../../../contract/api/drafts.ts'
import type { ListRows } from '../lists/rows.ts'
import { DRAFT_KINDS } from '../operations/draftKinds.ts'
import type { DraftKind, Opened } from '../page/pageState.ts'
import type { Rights } from '../page/rights.ts'

/** What a press does; `commands.ts` carries it out. */
export type Command =
  | 'back'
  | 'test'
  | 'versions'
  | 'edit'
  | 'continue'
  | 'save-document'
  | 'save-category'
  | 'delete-document'
  | 'delete-category'
  | 'start-draft'
  | 'save-draft'
  | 'request-review'
  | 'withdraw'
  | 'delete-draft'
  | 'hide-draft'

/** One thing at the end of the strip. All texts are source texts. */
export type HeaderItem = HeaderAction | HeaderBadge

export interface HeaderAction {
  /** A `danger` stands in the menu behind the buttons. */
  readonly look: 'primary' | 'default' | 'ghost' | 'danger'
  readonly label: string
  readonly command: Command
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
  const { id } = open.record
  const drafts = {
    document: () => lists.drafts.filter((draft) => draft.sourceDocumentId === id),
    category: () => lists.categoryDrafts.filter((draft) => draft.sourceCategoryId === id),
  }
  if (open.kind !== 'document' && open.kind !== 'category') return false
  return drafts[open.kind]().some(
    ({ actorName, status }) => actorName === username && status === 'REVIEW_REQUESTED',
  )
}

const BACK: HeaderAction = { look: 'ghost', label: '뒤로가기', command: 'back' }
const TEST: HeaderAction = { look: 'ghost', label: '테스트 콘솔', command: 'test' }
const VERSIONS: HeaderAction = { look: 'default', label: '버전 보기', command: 'versions' }
const START: HeaderAction = { look: 'primary', label: '수정 시작', command: 'start-draft' }
const CONTINUE: HeaderAction = { look: 'primary', label: '계속 편집', command: 'continue' }
const SAVE_DRAFT: HeaderAction = { look: 'default', label: '수정본 저장', command: 'save-draft' }
const WITHDRAW: HeaderAction = { look: 'default', label: '검토요청 취소', command: 'withdraw' }
const HIDE: HeaderAction = { look: 'default', label: '변경안에서 숨김', command: 'hide-draft' }
const DELETE: HeaderAction = { look: 'danger', label: '삭제', command: 'delete-document' }
const DELETE_DRAFT: HeaderAction = { look: 'danger', label: '수정본 삭제', command: 'delete-draft' }
const DELETE_CATEGORY: HeaderAction = {
  look: 'danger',
  label: '카테고리 삭제',
  command: 'delete-category',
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
    {
      look: 'primary',
      label: '저장',
      command: 'save-document',
      obstacle: !isUnsaved && NOTHING_TO_SAVE,
    },
    DELETE,
  ]
}

function documentRow(open: Opened<'document'>, facts: HeaderFacts): Row {
  const obstacle = !hasVersion(open) && '문서를 먼저 저장하면 버전 보기를 열 수 있습니다.'
  const reading: Row = [isApi(open) && TEST, { ...VERSIONS, obstacle }]
  if (!facts.isTeam) return [...reading, { ...START, command: 'edit' }, DELETE]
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
    return [OWN_WAITING, { ...START, label: WAITING.label, obstacle }]
  }
  if (hasVersion(open)) return [false, START]
  const obstacle = '문서를 먼저 저장해 첫 버전을 만든 뒤 수정 시작할 수 있습니다.'
  return [
    { look: 'note', label: '첫 저장 후 수정 시작 가능' },
    { ...START, label: '먼저 저장', obstacle },
  ]
}

function categoryRow({ isTeam, rights, hasPendingOwnReview }: HeaderFacts): Row {
  const step: HeaderItem | false = isTeam
    ? hasPendingOwnReview
      ? OWN_WAITING
      : rights.canEditCategory && START
    : { look: 'primary', label: '카테고리 설정 저장', command: 'save-category' }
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
  const restart = facts.rights.canEditDocument && { ...START, label: '새 수정 시작', obstacle }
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
    MERGED: [facts.rights.canEditCategory && { ...START, label: '새 수정 시작' }, HIDE],
  }
}

function reviewRequest(open: Opened<DraftKind>, { isUnsaved }: HeaderFacts): HeaderAction {
  const hasChanges = isUnsaved || open.record.changedSections.length > 0
  return {
    look: 'primary',
    label: '검토 요청',
    command: 'request-review',
    obstacle: !hasChanges && DRAFT_KINDS[open.kind].texts.nothingToReview,
  }
}

function isApi({ form }: Opened<'document' | 'document-draft'>): boolean {
  return form.documentType === 'API'
}

function hasVersion({ record }: Opened<'document'>): boolean {
  return (record.latestVersionNumber ?? 0) > 0
}
