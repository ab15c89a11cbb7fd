import { Mail } from 'lucide-react'
import { type RefObject, useRef, useState } from 'react'
import type { PendingInvitation } from '../../../contract/api/workspaces.ts'
import { Button } from '../../core/components/Button.tsx'
import { Count } from '../../core/components/Count.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { Popover } from '../../core/dialogs/Popover.tsx'
import { formatSeoulDateTime, toEpochMillis } from '../../core/display/dates.ts'
import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { getRoleLabel } from '../../core/workspaces/roles.ts'
import { HeaderText } from '../frame/HeaderText.tsx'
import { workspaceKindLabel } from './workspaceNames.ts'
import '../frame/inbox.css'
import './InvitationInbox.css'

interface InvitationInboxProps {
  readonly invitations: readonly PendingInvitation[]
  readonly isLoading: boolean
  /** The invitation that is being answered. */
  readonly updatingInvitationId: number | null
  readonly onOpen: () => void
  readonly onAccept: (id: number) => Promise<unknown>
  readonly onDecline: (id: number) => Promise<unknown>
}

/** The header's button for invitations to other workspaces, with its panel. */
export function InvitationInbox({
  invitations,
  isLoading,
  updatingInvitationId,
  onOpen,
  onAccept,
  onDecline,
}: InvitationInboxProps) {
  useAppLanguage()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  const [error, setError] = useState('')
  const toggle = () => {
    if (!isOpen) onOpen()
    setIsOpen(!isOpen)
    setError('')
  }
  const answer = async (call: Promise<unknown>, otherwise: string) => {
    setError('')
    await call.catch((failure: unknown) => setError(errorText(failure, otherwise)))
  }
  return (
    <>
      <Button
        ref={button}
        kind="ghost"
        icon={Mail}
        title={translate('워크스페이스 초대함')}
        aria-expanded={isOpen}
        onClick={toggle}
      >
        <HeaderText isCounted>{translate('초대')}</HeaderText>
        <Count value={invitations.length} unread />
      </Button>
      {isOpen && (
        <Popover
          anchor={button}
          label={translate('워크스페이스 초대::many')}
          layer="inbox"
          width={384}
          onClose={() => setIsOpen(false)}
        >
          <div className="app-inbox-head">
            <div>
              <h2>{translate('워크스페이스 초대::many')}</h2>
              <p>{translate('수락하면 목록에 바로 추가됩니다.')}</p>
            </div>
          </div>
          <StatusLine tone="error" className="app-invitation-failure">
            {error}
          </StatusLine>
          {invitations.length === 0 ? (
            <p className="app-inbox-empty">
              {isLoading
                ? translate('초대를 불러오는 중입니다.')
                : translate('대기 중인 초대가 없습니다.')}
            </p>
          ) : (
            <ul className="app-inbox-list">
              {invitations.map((invitation) => (
                <InvitationCard
                  key={invitation.id}
                  invitation={invitation}
                  isUpdating={invitation.id === updatingInvitationId}
                  nextFocus={button}
                  onAccept={() =>
                    void answer(onAccept(invitation.id), translate('초대를 수락하지 못했습니다.'))
                  }
                  onDecline={() =>
                    void answer(onDecline(invitation.id), translate('초대를 거절하지 못했습니다.'))
                  }
                />
              ))}
            </ul>
          )}
        </Popover>
      )}
    </>
  )
}

function InvitationCard({
  invitation,
  isUpdating,
  nextFocus,
  onAccept,
  onDecline,
}: {
  readonly invitation: PendingInvitation
  readonly isUpdating: boolean
  /** An answered invitation leaves the list, and its buttons with it. */
  readonly nextFocus: RefObject<HTMLElement | null>
  readonly onAccept: () => void
  readonly onDecline: () => void
}) {
  useAppLanguage()
  const { workspaceName, workspaceScope, invitedByName, role, expiresAt } = invitation
  const kind = workspaceKindLabel(workspaceScope)
  const expiry = formatSeoulDateTime(expiresAt, translate('만료 정보 없음'))
  // A time that cannot be read gives nobody the right to come in.
  const isExpired = expiresAt !== null && (toEpochMillis(expiresAt) ?? 0) <= Date.now()
  return (
    <li className="app-invitation">
      <strong>{workspaceName}</strong>
      <span>{translate('{0} · {1} 님 초대', { 0: kind, 1: invitedByName })}</span>
      <span>{translate('권한: {0}', { 0: getRoleLabel(role) })}</span>
      {isExpired ? (
        <span className="app-invitation-expired">
          {translate('만료됨 · {0}', { 0: expiry })}
          <br />
          {translate('수락하려면 관리자에게 다시 초대를 요청해 주세요.')}
        </span>
      ) : (
        <span>{expiresAt ? translate('만료 {0}', { 0: expiry }) : expiry}</span>
      )}
      <div className="app-invitation-actions">
        <Button busy={isUpdating} nextFocus={nextFocus} onClick={onDecline}>
          {isUpdating ? translate('처리 중...') : translate('거절')}
        </Button>
        <Button
          kind="primary"
          busy={isUpdating && !isExpired}
          disabled={isExpired}
          nextFocus={nextFocus}
          onClick={onAccept}
        >
          {isUpdating ? translate('처리 중...') : translate('수락')}
        </Button>
      </div>
    </li>
  )
}
