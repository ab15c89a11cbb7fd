/*
 * Lists the invitations sent for a workspace and, while one is pending, offers to copy its link,
 * send it again or cancel it. The list holds a single piece of state, the id of the row whose link
 * was last copied, and hands each row a flag and a callback made from it. Resending and cancelling
 * go from the row straight to the team object, whose invitation channel tells the rows which
 * action is running. The invite form reads the same channel, so sending a new invitation also
 * locks these buttons.
 */
import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { InvitationStatus, WorkspaceInvitation } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button, ButtonLabel } from '../../core/components/Button.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { cardClassName } from '../../core/components/SectionCard.tsx'
import { copyToClipboard } from '../../core/display/clipboard.ts'
import { toEpochMillis } from '../../core/display/dates.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team } from '../../core/screens/administration.ts'
import { formatCountWithUnit, formatDateTimeOrUnknown } from '../labels.ts'
import { RoleBadge } from '../RoleBadge.tsx'
import { PeopleRegion } from './PeopleRegion.tsx'

export function InvitationList({ team }: { readonly team: Team }) {
  const t = useTranslator()
  // One id for the whole list, so copying a second link takes the "copied" label off the first
  // row. No timer resets it: the label stays until another copy ends or the list unmounts.
  const [copiedId, setCopiedId] = useState<Id | null>(null)
  // The mark is set after the clipboard has answered, not on the press. A failed copy clears it
  // even if it belonged to another row: with row A marked, a failure on row B leaves no row
  // marked.
  const copy = (id: Id, link: string) =>
    copyToClipboard(link).then(
      () => setCopiedId(id),
      () => setCopiedId(null),
    )
  // Until the team is loaded the count is passed as null instead of 0, so a list still on its way
  // isn't counted as an empty one.
  return (
    <section aria-label={t('보낸 초대')}>
      <h3>
        {t('보낸 초대')}{' '}
        <small>
          {formatCountWithUnit(team.isLoaded ? team.invitations.length : null, '{0}건')}
        </small>
      </h3>
      <p className="admin-note">{t('초대의 수락 상태와 부여한 권한을 확인하세요.')}</p>
      <div className={cardClassName('admin-people-card')}>
        <PeopleRegion
          label={t('보낸 초대 목록')}
          isLoaded={team.isLoaded}
          loadingText={t('초대 목록을 불러오는 중입니다.')}
          emptyText={t('보낸 초대가 없습니다.')}
        >
          {team.invitations.map((invitation) => (
            <SentInvitationRow
              key={invitation.id}
              {...{ invitation, team }}
              isCopied={invitation.id === copiedId}
              onCopy={(link) => copy(invitation.id, link)}
            />
          ))}
        </PeopleRegion>
      </div>
    </section>
  )
}

interface SentInvitationRowProps {
  readonly invitation: WorkspaceInvitation
  readonly team: Team
  /**
   * True for the one row whose id equals the list's copied id.
   */
  readonly isCopied: boolean
  /**
   * Takes just the link; the list has already bound the invitation's id to it.
   */
  readonly onCopy: (link: string) => void
}

/**
 * Rows that are no longer pending keep the name, status, role and time of sending, but lose the
 * mail and expiry badges and the actions.
 */
function SentInvitationRow({ invitation, team, isCopied, onCopy }: SentInvitationRowProps) {
  const t = useTranslator()
  const { id, status, mailSent, inviteUrl, expiresAt } = invitation
  // An empty email falls through to the username as well, which ?? would not do. With neither, the
  // row shows an empty text.
  const address = invitation.invitedEmail || invitation.invitedUsername || ''
  // Expiry plays no part here: an invitation past its date is still PENDING, so it can still be
  // sent again or cancelled.
  const isOpen = status === 'PENDING'
  // No expiry date means not expired. A date that toEpochMillis can't turn into a number counts as
  // 0, which lies before now, so it shows as expired. The clock is read on render, so the badge
  // doesn't change by itself at the moment of expiry.
  const isExpired = Boolean(expiresAt) && (toEpochMillis(expiresAt) ?? 0) <= Date.now()
  // The channel knows one running action, so the other rows wait.
  const { running } = team.invitationChannel
  // The kind of action running on this very row, or null. If a resend runs for row A, A gets
  // 'resend' and shows that button as busy, while row B gets null and is merely disabled. A
  // running 'invite' belongs to the form and to no row, so it is ruled out before the id is
  // compared.
  const own = running && running.kind !== 'invite' && running.id === id ? running.kind : null
  // When the mail didn't go out, the link is the other way to reach the person: the copy button
  // then loses its ghost look and the mail note is set strong. Without an inviteUrl there is no
  // copy button.
  return (
    <li className="admin-invitation">
      <div>
        <div className="admin-invitation-name">
          <RowName truncated>{invitation.invitedDisplayName}</RowName>
          <RowFact truncated>{address}</RowFact>
        </div>
        <InvitationStatusBadge status={status} />
      </div>
      <div>
        {isOpen && (
          <>
            <Badge tone={mailSent ? 'success' : 'neutral'}>
              {mailSent ? t('메일 전송됨') : t('메일 재전송 필요')}
            </Badge>
            <Badge tone={isExpired ? 'danger' : 'outline'}>
              {isExpired
                ? t('링크 만료됨')
                : t('만료 {0}', { 0: formatDateTimeOrUnknown(expiresAt) })}
            </Badge>
            <p className={joinClassNames('admin-note', !mailSent && 'is-strong')}>
              {t(invitation.mailStatusMessage || '메일 상태 정보가 없습니다.')}
            </p>
          </>
        )}
      </div>
      <div>
        <RoleBadge of={invitation.role} />
        <span className="admin-note">
          {t('보낸 시각 {0}', { 0: formatDateTimeOrUnknown(invitation.createdAt) })}
        </span>
        {isOpen && (
          <div className="admin-row-actions">
            {inviteUrl && (
              <Button kind={mailSent ? 'ghost' : 'default'} onClick={() => onCopy(inviteUrl)}>
                <ButtonLabel other={isCopied ? t('초대 링크 복사') : t('링크 복사됨')}>
                  {isCopied ? t('링크 복사됨') : t('초대 링크 복사')}
                </ButtonLabel>
              </Button>
            )}
            <Button
              kind="ghost"
              disabled={running !== null}
              busy={own === 'resend'}
              busyText={t('재전송 중...')}
              onClick={() => team.resendInvitation(id)}
            >
              {t('다시 보내기')}
            </Button>
            <Button
              kind="ghost"
              disabled={running !== null}
              busy={own === 'cancel'}
              busyText={t('취소 중...::invitation')}
              onClick={() => team.cancelInvitation(id)}
            >
              {t('초대 취소')}
            </Button>
          </div>
        )}
      </div>
    </li>
  )
}

function InvitationStatusBadge({ status }: { readonly status: InvitationStatus }) {
  const t = useTranslator()
  switch (status) {
    case 'PENDING':
      return <Badge>{t('대기 중')}</Badge>
    case 'ACCEPTED':
      return <Badge tone="success">{t('수락됨')}</Badge>
    case 'DECLINED':
      return <Badge tone="danger">{t('거절됨')}</Badge>
    // Whatever is not one of the three cases above reads as cancelled, including a status added
    // later.
    default:
      return <Badge>{t('취소됨')}</Badge>
  }
}
