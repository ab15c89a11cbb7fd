import type { Id, Time } from '../../contract/api/common.ts'
import type { Writer } from '../database/database.ts'
import { rebaseDraft } from '../documents/rebase.ts'

/** What waits for review lies on the latest version. Earlier ones were left where they had begun. */
export function rebaseWaitingDrafts(database: Writer) {
  const waiting = database.all<{ id: Id; updatedAt: Time }>`
    SELECT id, updated_at AS updatedAt FROM drafts
    WHERE status = 'REVIEW_REQUESTED' AND source_version_id IS NOT NULL`
  // The queue tells by that time when the request came.
  for (const { id, updatedAt } of waiting) rebaseDraft({ database, now: updatedAt }, id)
}
