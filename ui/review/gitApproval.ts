import type { DocumentDraft } from '../../contract/api/drafts.ts'

// What the backend writes into such a draft; never shown as texts of the interface.
const GIT_AUTHOR = /^Git 자동 동기화$/
const GIT_MEMO = /^(Git 자동 승인|Git에서 삭제된 API) · /

/** A commit's change that the Git sync applied without a reviewer. */
export function isGitAutoSyncMerge({
  status,
  actorName,
  reviewComment,
}: Pick<DocumentDraft, 'status' | 'actorName' | 'reviewComment'>): boolean {
  return status === 'MERGED' && GIT_AUTHOR.test(actorName) && GIT_MEMO.test(reviewComment ?? '')
}
