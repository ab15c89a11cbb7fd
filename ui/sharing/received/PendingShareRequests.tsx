/*
 * Shows the waiting share requests in a foldable panel whose toggle carries their count. The
 * loaded list decides what is waiting; a request that drops out of it is still rendered, but in a
 * closed fold. `Cards` compares the two sets and tells a card when it is leaving, and the toggle
 * then takes over the keyboard focus from it.
 */
import { ChevronDown, ChevronUp, Clock } from 'lucide-react'
import { type RefObject, useRef, useState } from 'react'
import type { ReceivedShareRequest } from '../../../contract/api/shares.ts'
import { AnimatedCollapse } from '../../core/components/AnimatedCollapse.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { PendingShareRequestCard } from './PendingShareRequestCard.tsx'
import type { RequestsPanel } from './useRequestsPanel.ts'
import type { ShareRequests } from './useShareRequests.ts'
import './PendingShareRequests.css'

interface PendingShareRequestsProps {
  readonly requests: ShareRequests
  readonly panel: RequestsPanel
}

export function PendingShareRequests({ requests, panel }: PendingShareRequestsProps) {
  const t = useTranslator()
  // The toggle stays mounted while cards fold away, so the focus has somewhere to land.
  const toggle = useRef<HTMLButtonElement>(null)
  // `value` has to be a list even before the first answer, as its length is read right away. The
  // count waits for `isLoaded`, so no early zero is shown.
  const { value: waiting, isLoaded, failure } = requests.list
  return (
    <section aria-label={t('수락 대기')} className="share-requests">
      <button
        ref={toggle}
        type="button"
        className="share-requests-toggle"
        aria-expanded={panel.isOpen}
        onClick={panel.toggle}
      >
        <Clock />
        <span>{t('수락 대기')}</span>{' '}
        <b data-waiting={waiting.length > 0}>{isLoaded && t('{0}건', { 0: waiting.length })}</b>
        {panel.isOpen ? <ChevronUp /> : <ChevronDown />}
      </button>
      <AnimatedCollapse open={panel.isOpen}>
        <Cards requests={requests} panel={panel} nextFocus={toggle} />
        {!isLoaded && failure === null && (
          <EmptyState title={t('{0} 요청을 불러오는 중입니다.', { 0: t('직접 공유::one') })} />
        )}
        {isLoaded && waiting.length === 0 && (
          <EmptyState
            className="share-requests-none"
            title={t('지금 처리할 직접 공유 요청이 없습니다.')}
          />
        )}
      </AnimatedCollapse>
    </section>
  )
}

function Cards({
  requests: { list, answering, answer },
  panel,
  nextFocus,
}: PendingShareRequestsProps & { readonly nextFocus: RefObject<HTMLElement | null> }) {
  const waiting = new Set(list.value.map(({ shareId }) => shareId))
  return (
    <ul>
      {useWithDeparted(list.value).map((request) => {
        // As the row's key, the id lets a departing card keep its element and fold shut instead of
        // being mounted anew.
        const { shareId } = request
        return (
          <li key={shareId}>
            <AnimatedCollapse open={waiting.has(shareId)}>
              <PendingShareRequestCard
                request={request}
                busyAction={answering?.shareId === shareId ? answering.answer : null}
                focused={shareId === panel.focusedShareId}
                isLeaving={!waiting.has(shareId)}
                nextFocus={nextFocus}
                onAnswer={answer}
              />
            </AnimatedCollapse>
          </li>
        )
      })}
    </ul>
  )
}

/** A request that has left the list keeps its place, so that its card can fold away there. */
function useWithDeparted(requests: readonly ReceivedShareRequest[]) {
  // `requests` is the list merged last, `all` is what gets rendered. Departed requests stay in
  // `all` until unmount, and one that returns to the list unfolds again.
  const [known, setKnown] = useState({ requests, all: requests })
  // Compared by identity, so the caller must pass the same array between answers; a new one on
  // each render would set state without end.
  if (known.requests === requests) return known.all
  const waiting = new Set(requests.map(({ shareId }) => shareId))
  const all = [...requests]
  // Going upwards puts each departed request back at its old index. If 4, 5, 6 shrinks to 6, then
  // 4 goes in at index 0 and 5 at index 1, which gives 4, 5, 6 again.
  known.all.forEach((request, place) => {
    if (!waiting.has(request.shareId)) all.splice(place, 0, request)
  })
  // Set during render, so React renders again at once and that pass takes the early return.
  setKnown({ requests, all })
  return all
}
