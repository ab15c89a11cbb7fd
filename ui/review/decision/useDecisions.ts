import { useState } from 'react'
import type { ExpectedReview } from '../../../contract/api/drafts.ts'
import { useQuestion } from '../../core/dialogs/useQuestion.ts'
import { errorText } from '../../core/errorText.ts'
import { deleteOwn } from '../../core/events/ownDeletions.ts'
import { isOvertaken } from '../../core/http/isOvertaken.ts'
import { translate } from '../../core/language/translate.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import { keepUnsentText } from '../../core/state/unsentTexts.ts'
import type { Proposal } from '../detail/useReviewDetail.ts'
import type { ReviewQueueEntry } from '../entries.ts'
import { REVIEW_KINDS, targetKeyOf } from '../kinds.ts'

export interface ReviewDecisionInFlight {
  readonly key: string
  readonly type: 'reject' | 'merge'
}

/**
 * Each decision names its own request: the selection may have moved since it began. Only the draft
 * as `shown` can be decided on.
 */
export interface Decisions {
  readonly inFlight: ReviewDecisionInFlight | null
  /** The outcome of the last decision. */
  readonly message: Message
  /** The request that the message speaks of. */
  readonly decided: ReviewQueueEntry | null
  /** Asks first. */
  readonly approve: (entry: ReviewQueueEntry, shown: Proposal['draft']) => Promise<void>
  readonly reject: (
    entry: ReviewQueueEntry,
    shown: Proposal['draft'],
    reason: string,
  ) => Promise<Outcome>
}

interface Outcome {
  readonly message: Message
  /** The request still waits, but no longer as it was shown. */
  readonly isOutdated: boolean
}

interface DecisionListeners {
  /** The draft is its author's again, and the history shows the request under an id of its own. */
  readonly onRejected: (entry: ReviewQueueEntry) => void
  readonly onDecided: (entry: ReviewQueueEntry) => void
  readonly onOutdated: (entry: ReviewQueueEntry) => void
}

const FAILURE_TEXTS = {
  merge: '검토 요청을 승인하지 못했습니다.',
  reject: '검토 요청을 반려하지 못했습니다.',
}

const draftKeyOf = ({ kind, draft: { id } }: ReviewQueueEntry) => targetKeyOf({ kind, id })

/** Of the unsent reason: the draft's own key is that of the memo to its reviewers. */
export const reasonKeyOf = (entry: ReviewQueueEntry) => `${draftKeyOf(entry)}:reason`

const NO_DECISION = { message: NO_MESSAGE, decided: null }

export function useDecisions({ onRejected, onDecided, onOutdated }: DecisionListeners): Decisions {
  const [inFlight, setInFlight] = useState<ReviewDecisionInFlight | null>(null)
  const [last, setLast] = useState<Pick<Decisions, 'message' | 'decided'>>(NO_DECISION)
  const ask = useQuestion()

  const decide = async (
    entry: ReviewQueueEntry,
    type: ReviewDecisionInFlight['type'],
    call: () => Promise<unknown>,
    doneText: string,
  ): Promise<Outcome> => {
    setInFlight({ key: entry.key, type })
    let message = muted(doneText)
    let isOutdated = false
    try {
      await call()
      // What else was begun about the draft would wait where nobody looks.
      for (const about of [draftKeyOf(entry), reasonKeyOf(entry)]) keepUnsentText(about, '')
      onDecided(entry)
    } catch (failure) {
      message = failed(errorText(failure, FAILURE_TEXTS[type]))
      isOutdated = isOvertaken(failure)
      if (isOutdated) onOutdated(entry)
    }
    setLast({ message, decided: entry })
    setInFlight(null)
    return { message, isOutdated }
  }

  return {
    inFlight,
    ...last,
    async approve(entry, shown) {
      const { name, approveQuestion, approvedMessage, merge } = REVIEW_KINDS[entry.kind]
      const title = entry.title || translate(name)
      if (!(await ask(translate(approveQuestion, { 0: title })))) return
      await decide(entry, 'merge', () => merge(shown.id, asSeen(shown)), approvedMessage)
    },
    reject(entry, shown, reason) {
      const { name, reject } = REVIEW_KINDS[entry.kind]
      const doneText = translate('{0} 검토 요청을 반려했습니다.', { 0: () => translate(name) })
      const send = () =>
        deleteOwn(targetKeyOf({ kind: entry.kind, id: shown.id }), async () => {
          await reject(shown.id, { reason }, asSeen(shown))
          onRejected(entry)
        })
      return decide(entry, 'reject', send, doneText)
    },
  }
}

function asSeen({ updatedAt, reviewBaselineVersionId }: Proposal['draft']): ExpectedReview {
  return { expectedUpdatedAt: updatedAt, expectedBaselineVersionId: reviewBaselineVersionId }
}
