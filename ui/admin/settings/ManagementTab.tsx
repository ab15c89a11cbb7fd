/*
 * Offers the two ways to end one's part in a workspace: leaving it, which exists for teams alone,
 * and deleting it, which needs the administrator role. Both actions run on the team object and
 * report through its management channel, so one message line at the bottom serves both. While
 * either runs, both buttons are locked. Leaving is put to the user as a question first and is
 * blocked for the last administrator.
 */
import { Building2, LogOut, Trash2 } from 'lucide-react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { cardClassName } from '../../core/components/SectionCard.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { useQuestion } from '../../core/dialogs/useQuestion.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Team } from '../../core/screens/administration.ts'
import { isAdminRole } from '../../core/workspaces/roles.ts'
import { SettingsSectionHeader } from './SettingsSectionHeader.tsx'
import { isLastAdministrator } from './teamFacts.ts'

interface ManagementTabProps {
  readonly user: CurrentUser
  readonly workspace: Workspace
  readonly team: Team
}

export function ManagementTab({ user, workspace, team }: ManagementTabProps) {
  const t = useTranslator()
  // Shows a question and resolves to the answer, so callers await it before they act.
  const confirm = useQuestion()
  // Here running is the bare name of the action, 'leave' or 'delete', or null. The member and
  // invitation channels hold an object with a kind instead.
  const { running, message } = team.managementChannel
  // Decides the header text and whether there is a card for leaving. Any other scope gets a plain
  // note in its place.
  const isTeam = workspace.scope === 'TEAM'
  // Gates deletion alone; a member without this role can still leave a team.
  const isAdmin = isAdminRole(workspace.currentUserRole)
  // Compared by the account's id, not by a membership id. When true, the leave button is disabled
  // and a warning says why, since a team must keep an administrator.
  const isLast = isLastAdministrator(team.members, user.id)

  // The workspace name is filled into the {0} of the translated text. Declining the question ends
  // the function with nothing sent.
  const leave = async () => {
    const question = t(
      '"{0}" 워크스페이스에서 나갈까요?\n다시 참여하려면 관리자의 초대가 필요할 수 있습니다.',
      { 0: workspace.name },
    )
    if (await confirm(question)) await team.leave()
  }

  // The delete card stays visible to people who may not use it, with a disabled button and a line
  // that names the reason. In a personal workspace it is the sole action on the tab.
  return (
    <div className="admin-stack">
      <SettingsSectionHeader
        icon={Building2}
        title={t('워크스페이스 관리')}
        description={
          isTeam
            ? t(
                '팀 워크스페이스에서는 나가기와 삭제를 여기서 처리합니다. 마지막 관리자는 먼저 다른 관리자를 남겨야 나갈 수 있습니다.',
              )
            : t(
                '개인 워크스페이스는 삭제만 가능합니다. 삭제하면 문서와 공유 정보가 함께 정리됩니다.',
              )
        }
      />
      <div className="admin-exits">
        {isTeam ? (
          <section className={cardClassName()}>
            <h3>{t('워크스페이스 나가기')}</h3>
            <p className="admin-note">
              {t(
                '팀에서 빠지면 문서와 설정 접근 권한이 바로 제거됩니다. 다시 참여하려면 관리자의 초대가 필요할 수 있습니다.',
              )}
            </p>
            {isLast && (
              <Banner tone="warning">
                {t('마지막 관리자는 바로 나갈 수 없습니다. 다른 관리자를 먼저 남겨 주세요.')}
              </Banner>
            )}
            <Button
              size="md"
              className="admin-exit"
              icon={LogOut}
              disabled={isLast || running !== null}
              busy={running === 'leave'}
              busyText={t('나가는 중...')}
              onClick={leave}
            >
              {t('워크스페이스 나가기')}
            </Button>
          </section>
        ) : (
          <section className={cardClassName()}>
            <p className="admin-note">
              {t(
                '개인 워크스페이스는 초대나 나가기 기능 없이 직접 관리합니다. 삭제하면 개인 문서와 공유 링크가 함께 정리됩니다.',
              )}
            </p>
          </section>
        )}
        <section className={cardClassName('is-danger')}>
          <h3>{t('워크스페이스 삭제')}</h3>
          <p className="admin-note">
            {t(
              '현재 워크스페이스의 문서, 공개 URL, 공유 이력, 초대 정보가 함께 삭제되며 되돌릴 수 없습니다.',
            )}
          </p>
          {!isAdmin && (
            <p className="admin-note">{t('삭제는 워크스페이스 관리자만 수행할 수 있습니다.')}</p>
          )}
          <Button
            size="md"
            className="admin-exit"
            icon={Trash2}
            disabled={!isAdmin || running !== null}
            busy={running === 'delete'}
            busyText={t('삭제하는 중...')}
            onClick={() => void team.deleteWorkspace()}
          >
            {t('워크스페이스 삭제')}
          </Button>
        </section>
      </div>
      <StatusLine tone={message.tone}>{t(message.text)}</StatusLine>
    </div>
  )
}
