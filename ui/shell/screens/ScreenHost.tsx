import { PublicPage } from '../../../site/PublicPage.tsx'
import { WorkspaceDashboard } from '../../admin/WorkspaceDashboard.tsx'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { BrandingInputs } from '../../core/screens/branding.ts'
import type { RecentWorkInputs } from '../../core/screens/recentWork.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import { roleCanPublishDocuments } from '../../core/workspaces/roles.ts'
import { GitSyncPage } from '../../integrations/GitSyncPage.tsx'
import { LocalAiIntegrationPage } from '../../integrations/LocalAiIntegrationPage.tsx'
import { ReviewCenterPage } from '../../review/ReviewCenterPage.tsx'
import { PublishedDocumentsPage } from '../../sharing/PublishedDocumentsPage.tsx'
import { ReceivedSharedDocumentsPage } from '../../sharing/ReceivedSharedDocumentsPage.tsx'
import { ShareManagementPage } from '../../sharing/ShareManagementPage.tsx'
import { EndpointTestPage } from '../../tools/EndpointTestPage.tsx'
import type { Shell } from '../useShell.ts'
import { DocsPages } from './DocsPages.tsx'
import { KeepMounted } from './KeepMounted.tsx'
import { SettingsScreen } from './SettingsScreen.tsx'

interface ScreenProps {
  readonly shell: Shell
}

/** The main area: the screen of the open menu, and the hidden ones that keep their state. */
export function ScreenHost({ shell }: ScreenProps) {
  useAppLanguage()
  const { activeMenu, user, workspaces, live } = shell
  const workspace = workspaces.activeWorkspace
  const demoMode = user?.demoMode === true
  const owner = ownerKey(shell)
  return (
    <>
      <DocsPages shell={shell} />
      {isMenuVisible('ai-integration', workspace) && (
        <KeepMounted key={`ai:${owner}`} isActive={activeMenu === 'ai-integration'}>
          <LocalAiIntegrationPage
            demoMode={demoMode}
            workspaceId={workspace?.id ?? null}
            onOpenDocuments={() => void shell.navigate('docs')}
          />
        </KeepMounted>
      )}
      {isMenuVisible('git-integration', workspace) && (
        <KeepMounted key={`git:${owner}`} isActive={activeMenu === 'git-integration'}>
          <GitSyncPage
            workspace={workspace}
            isActive={activeMenu === 'git-integration'}
            refreshRequestKey={live.keys.workflow}
            demoMode={demoMode}
          />
        </KeepMounted>
      )}
      {workspaces.shouldShowDemoBootScreen ? (
        <PublicPage kind="demo-boot" />
      ) : (
        <OpenScreen shell={shell} />
      )}
    </>
  )
}

/** A screen with a `key` belongs to one user and workspace and starts afresh with another. */
function OpenScreen({ shell }: ScreenProps) {
  const { activeMenu, user, workspaces, live, recentWork, endpointTest } = shell
  const workspace = workspaces.activeWorkspace
  if (!user) return null
  switch (activeMenu) {
    case 'docs':
    case 'drafts':
    case 'ai-integration':
    case 'git-integration':
      return null
    case 'dashboard':
      return (
        <WorkspaceDashboard
          workspace={workspace}
          currentUser={user}
          onNavigate={(menu) => void shell.navigate(menu)}
        />
      )
    case 'review-center':
      return (
        <ReviewCenterPage
          key={ownerKey(shell)}
          workspace={workspace}
          onNavigate={(menu) => void shell.navigate(menu)}
          onReviewDraftCountChange={live.badges.reviews.report}
          refreshRequestKey={live.keys.review}
          {...recentWorkInputs(shell)}
        />
      )
    case 'endpoint-test': {
      const request = recentWork.restoreFor('endpoint-test')
      return (
        <EndpointTestPage
          key={ownerKey(shell)}
          workspaceId={workspace?.id ?? null}
          incomingSeed={endpointTest.seed}
          incomingSeedWorkspaceId={endpointTest.workspaceId}
          incomingSeedKey={endpointTest.key}
          onIncomingSeedConsumed={endpointTest.clear}
          onOpenDocuments={() => void shell.navigate('docs')}
          restoreRequestId={request?.restore?.requestId ?? null}
          restoreKey={request?.key ?? 0}
          onRecentWorkChange={recentWork.record}
        />
      )
    }
    case 'shared':
      return (
        <PublishedDocumentsPage
          key={ownerKey(shell)}
          workspaceId={workspace?.id ?? null}
          workspaceName={workspace?.name ?? ''}
          refreshRequestKey={live.keys.published}
          publicShareDomain={
            workspace?.publicShareDomainActive ? workspace.publicShareDomain : null
          }
          defaultOpenTopLevelCategories={user.demoMode}
          onPublishedDocumentsSeen={(ids) => void live.badges.markSeen(ids)}
          canShare={canShare(shell)}
          onOpenEndpointTest={(seed) => void shell.sendToEndpointTest(seed)}
          {...brandingInputs(shell)}
          {...recentWorkInputs(shell)}
        />
      )
    case 'share-management':
      return (
        <ShareManagementPage
          workspace={workspace}
          refreshRequestKey={live.keys.shares}
          onOpenPublishedDocument={(id, title) => void recentWork.openPublishedDocument(id, title)}
        />
      )
    case 'received-shared':
      return (
        <ReceivedSharedDocumentsPage
          key={ownerKey(shell)}
          workspaceId={workspace?.id ?? null}
          workspaceName={workspace?.name ?? ''}
          refreshRequestKey={live.keys.received}
          focusPublishedDocumentId={shell.notificationTarget.received.publishedDocumentId}
          focusPendingSourceDocumentId={shell.notificationTarget.received.pendingSourceDocumentId}
          focusRequestKey={shell.notificationTarget.received.requestKey}
          onPendingRequestCountChange={live.badges.requests.report}
          onOpenEndpointTest={(seed) => void shell.sendToEndpointTest(seed)}
          {...brandingInputs(shell)}
          {...recentWorkInputs(shell)}
        />
      )
    case 'settings':
      return <SettingsScreen shell={shell} user={user} />
  }
}

function ownerKey({ user, workspaces }: Shell): string {
  return `${user?.id}:${workspaces.activeWorkspace?.id ?? 'workspace'}`
}

function recentWorkInputs({ recentWork, activeMenu }: Shell): RecentWorkInputs {
  const request = recentWork.restoreFor(activeMenu)
  return {
    recentRestore: request?.restore ?? null,
    recentRestoreKey: request?.key ?? 0,
    onRecentWorkChange: recentWork.record,
  }
}

function brandingInputs({ workspaces: { activeWorkspace } }: Shell): BrandingInputs {
  return {
    brandingName: activeWorkspace?.brandingName ?? null,
    brandingLogoDataUrl: activeWorkspace?.brandingLogoDataUrl ?? null,
    hideQuorvaneBranding: activeWorkspace?.hideQuorvaneBranding ?? false,
  }
}

function canShare({ workspaces: { activeWorkspace } }: Shell): boolean {
  return Boolean(
    activeWorkspace &&
      !activeWorkspace.sampleWorkspace &&
      (activeWorkspace.canPublishDocuments ||
        roleCanPublishDocuments(activeWorkspace.currentUserRole)),
  )
}
