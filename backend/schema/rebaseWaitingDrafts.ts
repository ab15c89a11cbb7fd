import type { Id } from '../../contract/api/common.ts'
import type { Writer } from '../database/database.ts'
import { rebaseDraft } from '../documents/rebase.ts'

/** What waits for review lies on the latest version. Earlier ones were left where they had begun. */
export function rebaseWaitingDrafts(database: Writer) {
  const waiting = database.all<{ id: Id }>`
    SELECT id FROM drafts
    WHERE status = 'REVIEW_REQUESTED' AND source_version_id IS NOT NULL`
  for (const { id } of waiting) rebaseDraft({ database }, id)
}
