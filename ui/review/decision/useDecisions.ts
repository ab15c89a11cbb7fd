import { use, useState } from 'react'
import type { ExpectedReview } from '../../../contract/api/drafts.ts'
import { LeftScreenContext } from '../../core/dialogs/unsavedWork.ts'
import { useQuestion } from '../../core/dialogs/useQuestion.ts'
import { errorText } from '../../core/errorText.ts'
import { deleteOwn } from '../../core/events/ownDeletions.ts'
import { refusalOf } from '../../core/http/refusalOf.ts'
import { translate } from '../../core/language/translate.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import { alertWhoBegan, whileSignedIn } from '../../core/session/whileSignedIn.ts'
import { useExclusiveRun } from '../../core/state/useExclusiveRun.ts'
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

interface DecisionOptions {
  /** The request that the reviewer can decide on: a question about it goes with it. */
  readonly waitingKey: string | null
  /** The draft is its author's again, and the history shows the request under an id of its own. */
  readonly onRejected: (entry: ReviewQueueEntry) => void
  readonly onDecided: (entry: ReviewQueueEntry) => void
  /** The request is no longer as it was shown, or no longer waits. */
  readonly onOutdated: () => void
}

const FAILURE_TEXTS = {
  merge: '검토 요청을 승인하지 못했습니다.',
  reject: '검토 요청을 반려하지 못했습니다.',
}

/** The server's own sentences advise to refresh, which would cost a typed reason. */
const CHANGED = '검토 요청의 내용이 변경되었습니다. 다시 확인해 주세요.'
const DECIDED = '이미 처리되었거나 취소된 검토 요청입니다.'

type DecidingCall = `POST /api/${'drafts' | 'category-drafts'}/:draftId/${'merge' | 'reject'}`

const refusalText = (failure: unknown) =>
  refusalOf<DecidingCall, typeof CHANGED | typeof DECIDED>(failure, {
    VERSION_CONFLICT: CHANGED,
    CATEGORY_VERSION_CONFLICT: CHANGED,
    MERGE_NOT_REQUESTED: DECIDED,
    REJECT_NOT_REQUESTED: DECIDED,
  })

const NO_DECISION = { message: NO_MESSAGE, decided: null }

export function useDecisions({
  waitingKey,
  onRejected,
  onDecided,
  onOutdated,
}: DecisionOptions): Decisions {
  // Once the screen is left, nobody reads what it says.
  const isLeft = use(LeftScreenContext)
  const { running: inFlight, run } = useExclusiveRun<ReviewDecisionInFlight>(Number(isLeft))
  const [last, setLast] = useState<Pick<Decisions, 'message' | 'decided'>>(NO_DECISION)
  const ask = useQuestion(waitingKey)

  const decide = (
    entry: ReviewQueueEntry,
    type: ReviewDecisionInFlight['type'],
    call: () => Promise<unknown>,
    doneText: string,
  ): Promise<Outcome> =>
    run({ key: entry.key, type }, (signal) =>
      whileSignedIn(async (signedIn) => {
        let message = muted(doneText)
        let refusal: ReturnType<typeof refusalText> = null
        try {
          await call()
          onDecided(entry)
        } catch (failure) {
          refusal = refusalText(failure)
          message = failed(refusal ?? errorText(failure, FAILURE_TEXTS[type]))
          if (refusal) onOutdated()
          if (signal.aborted) {
            await alertWhoBegan(signedIn, `${titleOf(entry)}\n${translate(message.text)}`)
          }
        }
        setLast({ message, decided: entry })
        return { message, isOutdated: refusal === CHANGED }
      }),
    )

  return {
    inFlight,
    ...last,
    async approve(entry, shown) {
      const { approveQuestion, approvedMessage, merge } = REVIEW_KINDS[entry.kind]
      if (!(await ask(translate(approveQuestion, { 0: titleOf(entry) })))) return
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

function titleOf({ title, kind }: ReviewQueueEntry): string {
  return title || translate(REVIEW_KINDS[kind].name)
}

function asSeen({ updatedAt, reviewBaselineVersionId }: Proposal['draft']): ExpectedReview {
  return { expectedUpdatedAt: updatedAt, expectedBaselineVersionId: reviewBaselineVersionId }
}
