/*
 * Puts together the members side of the settings: a header with counts, the invite form, the
 * member and invitation lists and, for administrators, the permissions dialog. It keeps no state
 * of its own; the data and the actions come from the team object passed on to its parts. A failed
 * load shows up as an error panel with a reload button.
 */
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team } from '../../core/screens/administration.ts'
import { isAdminRole } from '../../core/workspaces/roles.ts'
import { formatCountWithUnit } from '../labels.ts'
import { PermissionsDialog } from '../permissions/PermissionsDialog.tsx'
import { InvitationList } from './InvitationList.tsx'
import { InviteForm } from './InviteForm.tsx'
import { MemberList } from './MemberList.tsx'
import { countPending } from './teamFacts.ts'
import './MembersTab.css'

interface MembersTabProps {
  readonly user: CurrentUser
  readonly workspace: Workspace
  readonly team: Team
  /**
   * Called from the error panel; the page decides what is loaded again.
   */
  readonly onReload: () => void
}

export function MembersTab({ user, workspace, team, onReload }: MembersTabProps) {
  const t = useTranslator()
  const isAdmin = isAdminRole(workspace.currentUserRole)
  // Counted from the invitation list itself. At 0 the badge is left out.
  const pending = countPending(team.invitations)
  // Three cases follow from isLoaded and message. Loading without a message shows the lists with
  // their placeholders; a failed first load shows the error panel in their stead; a message after
  // a load shows the panel above the lists already there.
  return (
    <div className="admin-stack admin-members">
      <header className="admin-section-header">
        <h2>
          {t('멤버 및 권한')}{' '}
          <small>
            {formatCountWithUnit(team.isLoaded ? team.members.length : null, '{0}명::figure')}
          </small>
          {pending > 0 && <Badge tone="warning">{t('초대 {0}건 대기', { 0: pending })}</Badge>}
        </h2>
        <p className="admin-note">{t('함께 작업할 멤버를 초대하고 역할을 관리하세요.')}</p>
      </header>
      <InviteForm team={team} isAdmin={isAdmin} />
      {team.message && (
        <ErrorPanel
          message={t(team.message)}
          reloadLabel={t('다시 불러오기')}
          onReload={onReload}
        />
      )}
      {(team.isLoaded || !team.message) && (
        <>
          <MemberList team={team} userId={user.id} isAdmin={isAdmin} />
          <InvitationList team={team} />
        </>
      )}
      {isAdmin && <PermissionsDialog workspaceId={workspace.id} />}
    </div>
  )
}
