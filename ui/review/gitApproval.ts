import type { DocumentDraft } from '../../contract/api/drafts.ts'
import { translate } from '../core/language/translate.ts'
import { translateComment } from '../editors/comparison/translateComment.ts'

// What the backend writes into such a draft.
const GIT_AUTHOR = /^Git 자동 동기화$/
const GIT_MEMO = /^(Git 자동 승인|Git에서 삭제된 API) · /

type Decided = Pick<DocumentDraft, 'status' | 'actorName' | 'reviewComment'>

/** A commit's change that the Git sync applied without a reviewer. */
export function isGitAutoSyncMerge({ status, actorName, reviewComment }: Decided): boolean {
  return status === 'MERGED' && GIT_AUTHOR.test(actorName) && GIT_MEMO.test(reviewComment ?? '')
}

/** Those of the Git sync are texts of the system. Names and memos of people stay as written. */
export function authorAndMemo(draft: Decided): { author: string; memo: string } {
  const { actorName, reviewComment } = draft
  const memo = reviewComment ?? ''
  return isGitAutoSyncMerge(draft)
    ? { author: translate(actorName), memo: translateComment(memo) }
    : { author: actorName, memo }
}
