import { expect, it } from 'vitest'
import type { WorkspaceRole } from '../../../contract/api/workspaces.ts'
import { aWorkspace } from '../../core/testing/records.ts'
import {
  aCategoryDetail,
  aCategoryDraftDetail,
  aDocumentDetail,
  aDocumentDraftDetail,
} from '../../model/testing/details.ts'
import { NO_ROWS } from '../lists/rows.ts'
import { toOpened } from '../page/kinds.ts'
import type { Opened } from '../page/pageState.ts'
import { rightsOf } from '../page/rights.ts'
import { hasPendingOwnReview, headerActions } from './headerActions.ts'

const document = (values = {}) =>
  toOpened({ kind: 'document', record: aDocumentDetail(1, values), category: null })
const category = (values = {}) =>
  toOpened({ kind: 'category', record: aCategoryDetail(1, values), category: null })
const draft = (values = {}) =>
  toOpened({ kind: 'document-draft', record: aDocumentDraftDetail(1, values), category: null })
const categoryDraft = (values = {}) =>
  toOpened({ kind: 'category-draft', record: aCategoryDraftDetail(1, values), category: null })

const UNVERSIONED = { latestVersionNumber: null, documentType: 'TEXT' }
const WAITING = { status: 'REVIEW_REQUESTED' } as const
const MERGED = { status: 'MERGED' }
/** The user's own requests wait on the document 7 and the category 7, a colleague's on those of 1. */
const LISTS = {
  ...NO_ROWS,
  drafts: [7, 1].map((id) =>
    aDocumentDraftDetail(id, { ...WAITING, sourceDocumentId: id, actorName: `user ${id}` }),
  ),
  categoryDrafts: [7, 1].map((id) =>
    aCategoryDraftDetail(id, { ...WAITING, sourceCategoryId: id, actorName: `user ${id}` }),
  ),
}

// (disabled), <badge>
it.each<[WorkspaceRole | 'PERSONAL', Opened, string]>([
  ['PERSONAL', document(), '테스트 콘솔|버전 보기|수정 시작|삭제'],
  ['PERSONAL', document(UNVERSIONED), '(버전 보기)|수정 시작|삭제'],
  ['PERSONAL', { ...document(), mode: 'edit' }, '뒤로가기|테스트 콘솔|버전 관리|(저장)|삭제'],
  ['PERSONAL', category(), '버전 보기|카테고리 설정 저장|카테고리 삭제'],
  ['ADMIN', document(UNVERSIONED), '(버전 보기)|<첫 저장 후 수정 시작 가능>|(먼저 저장)|삭제'],
  [
    'WORKER',
    document({ id: 7 }),
    '테스트 콘솔|버전 보기|<내 검토 요청본 결과 대기중>|(검토 결과 대기중)',
  ],
  ['EDITOR', category({ id: 7 }), '버전 보기|<내 검토 요청본 결과 대기중>'],
  ['WORKER', document(), '테스트 콘솔|버전 보기|수정 시작'],
  ['WORKER', category({ canEdit: true }), '버전 보기|수정 시작'],
  ['WORKER', draft(), '뒤로가기|테스트 콘솔|(수정본 저장)|(검토 요청)|수정본 삭제'],
  [
    'WORKER',
    { ...draft({ status: 'REJECTED' }), mode: 'view' },
    '테스트 콘솔|계속 편집|수정본 삭제',
  ],
  ['WORKER', draft(WAITING), '테스트 콘솔|검토요청 취소|<검토 결과 대기중>'],
  ['WORKER', draft(MERGED), '테스트 콘솔|새 수정 시작|변경안에서 숨김'],
  [
    'WORKER',
    draft({ ...MERGED, sourceDocumentId: null }),
    '테스트 콘솔|(새 수정 시작)|변경안에서 숨김',
  ],
  ['VIEWER', draft(MERGED), '테스트 콘솔|변경안에서 숨김'],
  ['EDITOR', categoryDraft({ changedSections: ['이름'] }), '수정본 저장|검토 요청|수정본 삭제'],
  ['EDITOR', categoryDraft(WAITING), '검토요청 취소|<검토 결과 대기중>'],
  ['EDITOR', categoryDraft(MERGED), '새 수정 시작|변경안에서 숨김'],
])('%#: offers a %s what the open thing allows', (role, open, expected) => {
  const isTeam = role !== 'PERSONAL'
  const workspace = aWorkspace(1, isTeam ? { currentUserRole: role } : { scope: role })
  const items = headerActions(open, {
    isTeam,
    rights: rightsOf(workspace, open),
    isUnsaved: false,
    hasPendingOwnReview: hasPendingOwnReview(open, LISTS, 'user 7'),
  })
  const words = items.map((item) => {
    if (!('run' in item)) return `<${item.label}>`
    return item.obstacle ? `(${item.label})` : item.label
  })
  expect(words.join('|')).toBe(expected)
})
