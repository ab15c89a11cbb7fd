import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../../contract/menus.ts'
import { desktopBridge } from '../desktop.ts'
import {
  isAdminRole,
  roleAtLeastEditor,
  roleAtLeastWorker,
  roleCanPublishDocuments,
} from './roles.ts'

/** What the interface offers in a workspace. The backend enforces the same rights by itself. */

type WorkspaceValue = Workspace | null | undefined

export function canManageWorkspaceSettings(workspace: WorkspaceValue): boolean {
  if (!workspace) return false
  return workspace.scope === 'PERSONAL' || isAdminRole(workspace.currentUserRole)
}

export function canOpenReviewCenter(workspace: WorkspaceValue): boolean {
  if (workspace?.scope !== 'TEAM') return false
  return workspace.canAccessReviewCenter || roleAtLeastEditor(workspace.currentUserRole)
}

export function canOpenDrafts(workspace: WorkspaceValue): boolean {
  if (workspace?.scope !== 'TEAM') return false
  return workspace.canAccessDrafts || roleAtLeastWorker(workspace.currentUserRole)
}

export function canManageSharing(workspace: WorkspaceValue): boolean {
  return canReceiveShares(workspace) && canManageWorkspaceSettings(workspace)
}

export function canSharePublishedDocuments(workspace: WorkspaceValue): boolean {
  if (!workspace || workspace.sampleWorkspace) return false
  return workspace.canPublishDocuments || roleCanPublishDocuments(workspace.currentUserRole)
}

export function canReceiveShares(workspace: WorkspaceValue): boolean {
  return Boolean(workspace && !workspace.sampleWorkspace)
}

export function isMenuVisible(menu: AppMenuId, workspace: WorkspaceValue): boolean {
  if (!workspace) return menu === 'dashboard'
  switch (menu) {
    case 'dashboard':
    case 'docs':
    case 'endpoint-test':
    case 'shared':
      return true
    case 'drafts':
      return canOpenDrafts(workspace)
    case 'review-center':
      return canOpenReviewCenter(workspace)
    case 'share-management':
      return canManageSharing(workspace)
    case 'received-shared':
      return canReceiveShares(workspace)
    case 'ai-integration':
      return workspace.canUseAiIntegration ?? true
    case 'git-integration':
      return workspace.canUseGitIntegration ?? canManageWorkspaceSettings(workspace)
    case 'settings':
      return canManageWorkspaceSettings(workspace)
  }
}

/** Whether the menu stands in the navigation: Git needs the desktop application, or the demo that plays it. */
export function isMenuOffered(
  menu: AppMenuId,
  workspace: WorkspaceValue,
  user: CurrentUser | null,
): boolean {
  const needsDesktop = menu === 'git-integration' && user?.demoMode !== true
  return isMenuVisible(menu, workspace) && (!needsDesktop || desktopBridge()?.isDesktop === true)
}
