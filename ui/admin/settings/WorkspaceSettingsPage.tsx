/*
 * Builds the settings page of the current workspace: identity, tabs, the active panel and a save
 * bar. Without a workspace it shows a placeholder; with one, it mounts an inner component keyed by
 * the workspace id, which holds the state. Edits of the name and the writing policy are kept at
 * that level and passed down, so they outlive a change of tab. Team and usage data come in from
 * outside and are reloaded together.
 */
import { Building2, Gauge, Settings, SlidersHorizontal, Users } from 'lucide-react'
import { useRef, useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { Count } from '../../core/components/Count.tsx'
import { Dot } from '../../core/components/Dot.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { type TabItem, TabPanel, Tabs } from '../../core/components/Tabs.tsx'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { ScrollingPage } from '../../core/layout/ScrollingPage.tsx'
import type { Team, Usage, WorkspaceSettings } from '../../core/screens/administration.ts'
import { useEarlyScreenContext, useIsScreenShown } from '../../core/screens/screenContext.ts'
import { useMessageAbout } from '../../core/state/useMessageAbout.ts'
import { isAdminRole } from '../../core/workspaces/roles.ts'
import { GeneralTab } from './GeneralTab.tsx'
import { ManagementTab } from './ManagementTab.tsx'
import { MembersTab } from './MembersTab.tsx'
import { SaveBar } from './SaveBar.tsx'
import { countSeats } from './teamFacts.ts'
import { UsageTab } from './UsageTab.tsx'
import { useDisplayName } from './useDisplayName.ts'
import { useWritingPolicy } from './useWritingPolicy.ts'
import { WorkspaceIdentity } from './WorkspaceIdentity.tsx'
import './WorkspaceSettingsPage.css'

interface WorkspaceSettingsPageProps {
  readonly team: Team
  readonly settings: WorkspaceSettings
  readonly usage: Usage
}

type SettingsTab = 'general' | 'members' | 'usage' | 'management'

/**
 * Shared by Tabs and TabPanel; both must get the same id for the tabs to point at their panel.
 */
const PANEL_ID = 'workspace-settings-panel'

/**
 * The check for a workspace sits in this outer component so that the hooks of SettingsOf, which
 * need one, run only when it exists.
 */
export function WorkspaceSettingsPage(inputs: WorkspaceSettingsPageProps) {
  const t = useTranslator()
  const { user, workspace } = useEarlyScreenContext()
  // Tabs, typed text, dialogs and open questions belong to one workspace.
  if (workspace) return <SettingsOf key={workspace.id} {...{ user, workspace, ...inputs }} />
  return (
    <div className="admin-no-workspace">
      <p className="app-page-caption">Workspace</p>
      <EmptyState icon={Settings} title={t('설정할 워크스페이스가 없습니다.')}>
        {t('상단에서 워크스페이스를 선택하면 이 영역에서 작성 정책을 관리할 수 있습니다.')}
      </EmptyState>
    </div>
  )
}

function SettingsOf({
  user,
  workspace,
  team,
  settings,
  usage,
}: WorkspaceSettingsPageProps & { readonly user: CurrentUser; readonly workspace: Workspace }) {
  const t = useTranslator()
  // The whole screen may be hidden while it stays mounted. This is joined with the tab below, so
  // the dialogs of the members tab learn of either kind of hiding.
  const isShown = useIsScreenShown()
  const scroller = useRef<HTMLDivElement>(null)
  // Takes the focus after a press in the save bar, whose buttons may vanish. Its tabIndex of -1
  // lets code focus it while the Tab key skips it.
  const panel = useRef<HTMLDivElement>(null)
  const [tab, setTab] = useState<SettingsTab>('general')
  // Turns true on the first visit to the members tab and never goes back. Until then the tab isn't
  // mounted; afterwards it is just hidden, so a half-typed invitation or an open dialog survives a
  // look at another tab.
  const [wereMembersOpened, setMembersOpened] = useState(false)
  // Called here and not in GeneralTab, which unmounts when another tab is chosen and would lose
  // the typed text. The same holds for the policy.
  const name = useDisplayName(user, team.updateProfile)
  const policy = useWritingPolicy(workspace, settings)
  const message = useMessageAbout(policy.message, tab)

  // Every change of tab goes through here.
  const choose = (next: SettingsTab) => {
    setTab(next)
    if (next === 'members') setMembersOpened(true)
    // The tabs share one scroller, so a new tab would otherwise open at the depth where the last
    // one was left.
    if (scroller.current) scroller.current.scrollTop = 0
  }
  // What kept one of them from loading kept the other, too.
  const reload = () => {
    team.reload()
    usage.reload()
  }

  // Falls back to 0 while the seats are unknown, which hides the count on the members tab instead
  // of showing a guess.
  const invited = countSeats(usage.byId.get(workspace.id), team)?.invited ?? 0
  // For administrators alone. The bar is part of the general tab, and follows to the others while
  // changes are unsaved or being saved: edit the policy, go to usage, and the bar stays until the
  // save has ended.
  const hasSaveBar =
    isAdminRole(workspace.currentUserRole) &&
    (policy.isUnsaved || policy.isSaving || tab === 'general')
  // The policy message appears in one place at a time: in the save bar if there is one, otherwise
  // in a status line below the panel. So the result of a save made from another tab is still seen
  // after the bar has gone.
  return (
    <ScrollingPage
      ref={scroller}
      width="form"
      caption={t('워크스페이스 설정')}
      title={workspace.name}
      lead={t('워크스페이스의 작성 환경과 공유, 멤버 권한을 관리합니다.')}
      bar={hasSaveBar && <SaveBar policy={policy} nextFocus={panel} />}
    >
      <WorkspaceIdentity workspace={workspace} />
      <Tabs
        label={t('설정 항목')}
        panelId={PANEL_ID}
        tabs={tabsOf(workspace, policy.isUnsaved, invited)}
        active={tab}
        onChange={choose}
      />
      <div ref={panel} tabIndex={-1} className="admin-settings-panel">
        <TabPanel id={PANEL_ID} active={tab}>
          {tab === 'general' && <GeneralTab {...{ user, workspace, name, policy }} />}
          {wereMembersOpened && (
            <HiddenScreenContext value={!isShown || tab !== 'members'}>
              <div hidden={tab !== 'members'}>
                <MembersTab {...{ user, workspace, team }} onReload={reload} />
              </div>
            </HiddenScreenContext>
          )}
          {tab === 'usage' && <UsageTab {...{ workspace, team, usage }} onReload={reload} />}
          {tab === 'management' && <ManagementTab {...{ user, workspace, team }} />}
        </TabPanel>
        {!hasSaveBar && <StatusLine tone={message.tone}>{t(message.text)}</StatusLine>}
      </div>
    </ScrollingPage>
  )
}

/**
 * A plain function and not a component, so it calls translate() directly instead of the hook. It
 * runs on each render of SettingsOf, which keeps the dot and the count current.
 */
function tabsOf({ scope }: Workspace, isUnsaved: boolean, invited: number) {
  const general = (
    <>
      {translate('일반')}
      {isUnsaved && <Dot role="img" aria-label={translate('저장하지 않은 변경사항')} />}
    </>
  )
  // The count has a spoken label with role "img", since a bare number wouldn't say what is
  // counted.
  const members = (
    <>
      {translate('멤버 및 권한')}
      {invited > 0 && (
        <span role="img" aria-label={translate('대기 초대 {0}건', { 0: invited })}>
          <Count value={invited} />
        </span>
      )}
    </>
  )
  const tabs: readonly TabItem<SettingsTab>[] = [
    { id: 'general', icon: SlidersHorizontal, label: general },
    { id: 'members', icon: Users, label: members },
    { id: 'usage', icon: Gauge, label: translate('사용량') },
    { id: 'management', icon: Building2, label: translate('워크스페이스 관리') },
  ]
  // Inviting and managing members make sense for a team alone, so a personal workspace gets three
  // tabs. The order of the rest is unchanged.
  return tabs.filter(({ id }) => id !== 'members' || scope === 'TEAM')
}
