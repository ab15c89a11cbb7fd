import { errorText } from '../../core/errorText.ts'
import { refusalOf } from '../../core/http/refusalOf.ts'
import { lossOf } from '../../core/screens/lossOf.ts'
import { KINDS } from './kinds.ts'
import type { Page } from './page.ts'
import { NOTHING, type Open, type Target, targetKeyOf } from './pageState.ts'

/** False when the failure says nothing about the target itself. */
export function tellLoss(page: Page, target: Target, failure: unknown): boolean {
  const loss = lossOf(failure)
  if (loss) page.onLost(targetKeyOf(target), loss)
  return loss !== null
}

type ReadDraft = `GET /api/${'drafts' | 'category-drafts'}/:draftId`

/** What stands in the place of a target that could not be read. */
export function unreadable(target: Target, failure: unknown): Open {
  const isWithoutDrafts = refusalOf<ReadDraft, true>(failure, {
    DRAFTS_FORBIDDEN: true,
    CATEGORY_DRAFTS_FORBIDDEN: true,
  })
  if (isWithoutDrafts) return NOTHING
  return { kind: 'failed', target, failure: errorText(failure, KINDS[target.kind].readFailure) }
}
