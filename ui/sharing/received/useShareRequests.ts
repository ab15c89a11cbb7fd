import { useEffect } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { ReceivedShareRequest } from '../../../contract/api/shares.ts'
import {
  acceptReceivedShareRequests,
  declineReceivedShareRequests,
  listPendingReceivedShareRequests,
} from '../../core/api/receivedShares.ts'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { isApiRefusal } from '../../core/http/apiError.ts'
import { translate } from '../../core/language/translate.ts'
import { type Message, NO_MESSAGE } from '../../core/message.ts'
import { useActionChannel } from '../../core/state/useActionChannel.ts'
import { type Loaded, useLoaded } from '../../core/state/useLoaded.ts'

export type RequestAnswer = 'accept' | 'decline'

export interface ShareRequests {
  readonly list: Loaded<readonly ReceivedShareRequest[]>
  /** One request is answered at a time. */
  readonly answering: { readonly shareId: Id; readonly answer: RequestAnswer } | null
  /** Why the last answer failed. */
  readonly message: Message
  readonly answer: (request: ReceivedShareRequest, answer: RequestAnswer) => void
}

interface Listeners {
  readonly onCountChange: (count: number) => void
  readonly onAccepted: () => void
}

const NO_REQUESTS: readonly ReceivedShareRequest[] = []
const SEND = { accept: acceptReceivedShareRequests, decline: declineReceivedShareRequests }

/** The shares that wait for the user's answer. */
export function useShareRequests(
  workspaceId: Id,
  { onCountChange, onAccepted }: Listeners,
): ShareRequests {
  const list = useLoaded(
    String(workspaceId),
    (signal) => listPendingReceivedShareRequests(workspaceId, { signal }),
    NO_REQUESTS,
  )
  useWorkspaceNews('received', list.reload)

  const knownRequests = list.isLoaded || isApiRefusal(list.failure) ? list.value : null
  useEffect(() => {
    if (knownRequests) onCountChange(knownRequests.length)
  }, [knownRequests, onCountChange])

  const { running, message, run } =
    useActionChannel<NonNullable<ShareRequests['answering']>>(workspaceId)
  const answer: ShareRequests['answer'] = (request, answer) => {
    if (running) return
    const send = async () => {
      const shareIds = effectiveShareIds(request)
      await SEND[answer]({ shareIds })
      const answered = new Set(shareIds)
      list.change((requests) =>
        requests.filter((other) => !effectiveShareIds(other).some((id) => answered.has(id))),
      )
      if (answer === 'accept') onAccepted()
      return NO_MESSAGE
    }
    const otherwise = translate('{0} 요청을 처리하지 못했습니다.', {
      0: () => translate('직접 공유::one'),
    })
    void run({ shareId: request.shareId, answer }, send, otherwise)
  }
  return { list, answering: running, message, answer }
}

function effectiveShareIds({ shareId, shareIds }: ReceivedShareRequest): readonly Id[] {
  return shareIds.length > 0 ? shareIds : [shareId]
}
