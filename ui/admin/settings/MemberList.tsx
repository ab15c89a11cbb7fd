/*
 * Shows the members of a workspace and lets an administrator change another member's role or
 * remove them. A role change opens a dialog for the chosen member, while a removal asks a question
 * and then calls the team object. The list and the dialog share the team's member channel, so they
 * see the same running action and the same message. That is why an old message has to be cleared
 * before the dialog opens.
 */
import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { WorkspaceMember } from '../../../contract/api/workspaces.ts'
import { Avatar } from '../../core/components/Avatar.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { cardClassName } from '../../core/components/SectionCard.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useQuestion } from '../../core/dialogs/useQuestion.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team } from '../../core/screens/administration.ts'
import { formatCountWithUnit } from '../labels.ts'
import { RoleBadge } from '../RoleBadge.tsx'
import { MemberRoleDialog } from './MemberRoleDialog.tsx'
import { PeopleRegion } from './PeopleRegion.tsx'

interface MemberListProps {
  readonly team: Team
  /**
   * The account id of the signed-in user. It is matched against member.userId and not against
   * member.id, which names the membership and is what the team's calls take.
   */
  readonly userId: Id
  /**
   * Without it the rows carry no buttons at all, instead of disabled ones.
   */
  readonly isAdmin: boolean
}

export function MemberList({ team, userId, isAdmin }: MemberListProps) {
  const t = useTranslator()
  const confirm = useQuestion()
  // Holds the id and not the member object, so that the dialog follows the list when it is loaded
  // anew.
  const [changedId, setChangedId] = useState<Id | null>(null)
  // Undefined while no dialog is wanted, and also once the member has gone from the list. In that
  // case the dialog unmounts without a call to its onClose.
  const changed = team.members.find(({ id }) => id === changedId)
  // Here running carries the kind of action and the member's id, which lets a single row show
  // itself as busy during a removal.
  const { running, message, clearMessage } = team.memberChannel
  // The channel knows one running action, so the other rows wait.
  const isLocked = running !== null || team.managementChannel.running === 'delete'

  const changeRole = ({ id }: WorkspaceMember) => {
    // The dialog would take an older failure for its own.
    clearMessage()
    // Opening the dialog is nothing more than setting this id: the next render finds the member
    // and mounts the dialog.
    setChangedId(id)
  }
  // The display name serves the question alone; the removal itself goes by the membership id.
  // Nothing is sent unless the user agrees.
  const remove = async ({ id, displayName }: WorkspaceMember) => {
    const question = t('"{0}" 멤버를 워크스페이스에서 내보낼까요?', { 0: displayName })
    if (await confirm(question)) await team.removeMember(id)
  }

  // One's own row has no buttons, so administrators can't demote or remove themselves from here.
  // The dialog is keyed by member id, so another member gets a fresh one and not the role picked
  // for the previous member.
  return (
    <section aria-label={t('현재 멤버')}>
      <h3>
        {t('현재 멤버')}{' '}
        <small>
          {formatCountWithUnit(team.isLoaded ? team.members.length : null, '{0}명::figure')}
        </small>
      </h3>
      <div className={cardClassName('admin-people-card')}>
        <div className="admin-member admin-member-columns">
          <span>{t('멤버')}</span>
          <span>{t('역할')}</span>
        </div>
        <PeopleRegion
          label={t('현재 멤버 목록')}
          isLoaded={team.isLoaded}
          loadingText={t('멤버 목록을 불러오는 중입니다.')}
          emptyText={t('아직 참여 중인 멤버가 없습니다.')}
        >
          {team.members.map((member) => (
            <li key={member.id} className="admin-member">
              <MemberName member={member} isOwn={member.userId === userId} />
              <RoleBadge of={member.role} className="admin-member-role" />
              {isAdmin && member.userId !== userId && (
                <div className="admin-row-actions">
                  <Button kind="ghost" disabled={isLocked} onClick={() => changeRole(member)}>
                    {t('권한 변경')}
                  </Button>
                  <Button
                    kind="ghost"
                    disabled={isLocked}
                    busy={running?.kind === 'remove' && running.id === member.id}
                    busyText={t('내보내는 중...::member')}
                    onClick={() => remove(member)}
                  >
                    {t('내보내기')}
                  </Button>
                </div>
              )}
            </li>
          ))}
        </PeopleRegion>
      </div>
      <StatusLine tone={message.tone}>{t(message.text)}</StatusLine>
      {changed && (
        <DialogPortal key={changed.id}>
          <MemberRoleDialog member={changed} team={team} onClose={() => setChangedId(null)} />
        </DialogPortal>
      )}
    </section>
  )
}

/**
 * The avatar needs a name with visible characters: a display name of two spaces trims to nothing,
 * so the username is used. The text beside it still shows the display name as it is.
 */
function MemberName({
  member: { displayName, username },
  isOwn,
}: {
  readonly member: WorkspaceMember
  readonly isOwn: boolean
}) {
  const t = useTranslator()
  return (
    <div className="admin-person">
      <Avatar name={displayName.trim() || username} />
      <div>
        <div className="admin-person-name">
          <RowName truncated>{displayName}</RowName>
          {isOwn && <Badge tone="accent">{t('나')}</Badge>}
        </div>
        <RowFact truncated>{username}</RowFact>
      </div>
    </div>
  )
}
