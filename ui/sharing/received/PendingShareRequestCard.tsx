/*
 * Draws one waiting share request: its kind, its facts and the two answers. The card keeps no
 * state; which answer is running, whether it is pointed at and whether it is leaving come in as
 * props, and a click goes out through `onAnswer`. Its two effects touch the DOM, one to scroll the
 * card into view and one to pass on the keyboard focus.
 */
import { Check, Folder, X } from 'lucide-react'
import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import type { ReceivedShareRequest } from '../../../contract/api/shares.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { accountName } from '../../core/display/accountName.ts'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { motionDurationMs } from '../../core/display/motion.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { publishedPathLabel } from '../../editors/published/publishedCategories.ts'
import type { RequestAnswer } from './useShareRequests.ts'

interface PendingShareRequestCardProps {
  readonly request: ReceivedShareRequest
  /**
   * The answer under way for this request. It disables both buttons but shows only its own as
   * busy, so during an accept the decline button is disabled and keeps its usual text.
   */
  readonly busyAction: RequestAnswer | null
  /** A notification points at it. */
  readonly focused: boolean
  /** Answered, here or by somebody else: the keyboard focus goes on to `nextFocus`. */
  readonly isLeaving: boolean
  /**
   * Must point at something that outlives the card. While it is null, the focus is not moved.
   */
  readonly nextFocus: RefObject<HTMLElement | null>
  readonly onAnswer: (request: ReceivedShareRequest, answer: RequestAnswer) => void
}

/**
 * Indexed by source type, then by target type. A new source type needs a row here, or the lookup
 * in `Kind` throws. The texts go through the translator only there.
 */
const ROUTE_TOOLTIPS = {
  CATEGORY: { USER: '카테고리 직접 요청', WORKSPACE: '카테고리 워크스페이스 요청' },
  DOCUMENT: { USER: '문서 직접 요청', WORKSPACE: '문서 워크스페이스 요청' },
}

export function PendingShareRequestCard({
  request,
  busyAction,
  focused,
  isLeaving,
  nextFocus,
  onAnswer,
}: PendingShareRequestCardProps) {
  const t = useTranslator()
  const card = useRef<HTMLElement>(null)

  // Runs when `focused` changes and not on each render, so the user can scroll away afterwards
  // without being pulled back. `nearest` does not move a card that is already fully in view.
  useEffect(() => {
    if (!focused) return
    // The panel may still be opening.
    const timer = setTimeout(
      () => card.current?.scrollIntoView({ block: 'nearest' }),
      motionDurationMs('--ui-motion-disclosure', 360),
    )
    // Cancels the scroll if the card is unmounted or no longer pointed at before the delay is
    // over.
    return () => clearTimeout(timer)
  }, [focused])

  // Runs before the browser paints, while the leaving card is still in the DOM. The focus moves
  // only if it lies inside this card, so an answer given by somebody else does not pull the user
  // out of another field.
  useLayoutEffect(() => {
    if (isLeaving && card.current?.contains(document.activeElement)) nextFocus.current?.focus()
  }, [isLeaving, nextFocus])

  const { title } = request
  return (
    <article
      ref={card}
      aria-label={title}
      aria-current={focused || undefined}
      className="share-request"
    >
      <Kind request={request} />
      <Facts request={request} />
      <div className="share-request-actions">
        <Button
          className="share-request-action"
          icon={X}
          aria-label={t('{0} 공유 요청 거절', { 0: title })}
          busy={busyAction === 'decline'}
          disabled={busyAction !== null}
          onClick={() => onAnswer(request, 'decline')}
        >
          {t(busyAction === 'decline' ? '거절 중...' : '거절')}
        </Button>
        <Button
          className="share-request-action"
          kind="primary"
          icon={Check}
          aria-label={t('{0} 공유 요청 수락', { 0: title })}
          busy={busyAction === 'accept'}
          disabled={busyAction !== null}
          onClick={() => onAnswer(request, 'accept')}
        >
          {t(busyAction === 'accept' ? '수락 중...' : '수락')}
        </Button>
      </div>
    </article>
  )
}

/**
 * A category is described by its number of documents, a document by its kind and version, with a
 * dash for a missing version. Only a document sent straight to a user gets the `accent` tone; a
 * category, or anything sent to a workspace, gets `success`.
 */
function Kind({ request }: { readonly request: ReceivedShareRequest }) {
  const t = useTranslator()
  const { sourceType, targetType } = request
  const isCategory = sourceType === 'CATEGORY'
  return (
    <div className="share-request-kind">
      {isCategory ? (
        <>
          <b className="share-request-category">
            <Folder />
            {t('카테고리')}
          </b>
          <span>{t('{0}건', { 0: request.documentCount })}</span>
        </>
      ) : (
        <>
          <DocumentKindMark
            size="text"
            documentType={request.documentType}
            method={request.method}
          />
          <span>v{request.versionNumber ?? '-'}</span>
        </>
      )}
      <Badge
        className="share-request-state"
        tone={isCategory || targetType === 'WORKSPACE' ? 'success' : 'accent'}
        title={t(ROUTE_TOOLTIPS[sourceType][targetType])}
      >
        {t(targetType === 'USER' ? '직접 공유::one' : '워크스페이스::one')}
      </Badge>
    </div>
  )
}

/**
 * The truncated lines repeat their full text as the title, so a shortened one can still be read.
 */
function Facts({ request }: { readonly request: ReceivedShareRequest }) {
  const t = useTranslator()
  const { title, sharedByUsername, sourceWorkspaceName, targetWorkspaceName } = request
  // `||` and not `??`, so an empty endpoint gets the placeholder text too.
  const endpoint = request.endpoint || t('경로 없음')
  const path =
    request.sourceType === 'CATEGORY'
      ? `${publishedPathLabel(request.categoryPath)} · ${endpoint}`
      : endpoint
  const account = accountName(sharedByUsername)
  // An empty display name falls back to the username. The account is shown beside it in either
  // case, which tells apart senders with the same display name.
  const sender = request.sharedByDisplayName || sharedByUsername
  // The arrow needs a workspace target and its name: from Moa to Shop it reads `Moa → Shop`. A
  // request to a user, or one without a target name, reads `Moa`.
  const way =
    request.targetType === 'WORKSPACE' && targetWorkspaceName
      ? `${sourceWorkspaceName} → ${targetWorkspaceName}`
      : sourceWorkspaceName
  const time = formatSeoulDateTime(request.requestedAt)
  return (
    <>
      <strong className="ui-truncate" title={title}>
        {title}
      </strong>
      <code className="ui-truncate" title={path}>
        {path}
      </code>
      <p className="ui-truncate" title={`${sender} (${account})`}>
        <b>{sender}</b> · {account}
      </p>
      <p className="ui-truncate" title={way}>
        {way}
      </p>
      <time dateTime={request.requestedAt} title={t('요청 시각 {0}', { 0: time })}>
        {time}
      </time>
    </>
  )
}
