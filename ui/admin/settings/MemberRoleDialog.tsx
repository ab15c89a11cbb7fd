/*
 * Lets an administrator pick a new role for one member, showing the present role above and the
 * picked one with its description below. The picked role is local state until it is submitted; the
 * team object then makes the change and reports through the member channel. Success closes the
 * dialog, while failure keeps it open with the choice intact and shows the channel's message.
 */
import { useState } from 'react'
import type { WorkspaceMember } from '../../../contract/api/workspaces.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { SelectField } from '../../core/components/SelectField.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../core/dialogs/FormActions.tsx'
import { accountName } from '../../core/display/accountName.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team } from '../../core/screens/administration.ts'
import { ROLE_DESCRIPTIONS } from '../../core/workspaces/roleDescriptions.ts'
import { getRoleLabel, roleOptions } from '../../core/workspaces/roles.ts'
import { RoleBadge } from '../RoleBadge.tsx'

interface MemberRoleDialogProps {
  readonly member: WorkspaceMember
  readonly team: Team
  /**
   * Called on cancel, on closing and after a successful change; the owner must unmount the dialog
   * in response.
   */
  readonly onClose: () => void
}

export function MemberRoleDialog({ member, team, onClose }: MemberRoleDialogProps) {
  const t = useTranslator()
  // Read from the member on the first render only. A later change of member.role moves the card
  // for the present role but not this choice, so the owner mounts a new dialog for each member.
  const [role, setRole] = useState(member.role)
  const { running, message } = team.memberChannel
  // True for any action on the member channel, not just for this change.
  const isBusy = running !== null
  const apply = async () => {
    // Guards the submit itself, whatever state the buttons are in: no second request while one
    // runs, and none that would change nothing.
    if (isBusy || role === member.role) return
    // Relies on a truthy result for success. Otherwise the dialog stays, so the error has a place
    // to appear.
    if (await team.updateMemberRole(member.id, role)) onClose()
  }
  // Right after opening, the picked role equals the member's, so isEmpty is true and there is
  // nothing to apply. Messages of another tone than 'error' are left out here; the member list
  // behind the dialog shows those.
  return (
    <Dialog
      eyebrow="Member Role"
      title={t('멤버 권한 변경')}
      description={t('{0} 님의 역할을 바꾸면 접근 가능한 메뉴와 운영 권한이 바로 반영됩니다.', {
        0: member.displayName,
      })}
      closeLabel={t('멤버 권한 변경 닫기')}
      isBusy={isBusy}
      onClose={onClose}
      onSubmit={apply}
      footer={
        <FormActions
          isBusy={isBusy}
          busyText={t('변경 중...')}
          isEmpty={role === member.role}
          onCancel={onClose}
        >
          {t('권한 적용')}
        </FormActions>
      }
    >
      <div className="admin-stack">
        <div className="admin-role-card">
          <div>
            <RowName>{member.displayName}</RowName>
            <RowFact>{accountName(member.username)}</RowFact>
          </div>
          <RoleBadge of={member.role}>{t('현재 {0}', { 0: getRoleLabel(member.role) })}</RoleBadge>
        </div>
        <SelectField
          label={t('변경할 권한')}
          options={roleOptions()}
          busy={isBusy}
          value={role}
          onChange={setRole}
        />
        <div className="admin-role-card">
          <div>
            <RowFact>{t('변경 후 역할')}</RowFact>
            <RowName>{getRoleLabel(role)}</RowName>
            <p className="admin-note">{ROLE_DESCRIPTIONS[role]}</p>
          </div>
          <RoleBadge of={role}>{t('즉시 반영')}</RoleBadge>
        </div>
        {message.tone === 'error' && (
          <Banner tone="danger" title={t('변경 실패')}>
            {t(message.text)}
          </Banner>
        )}
      </div>
    </Dialog>
  )
}
