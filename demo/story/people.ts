import type { CurrentUser } from '../../contract/api/account.ts'
import type { IntegrationPermissionGrant } from '../../contract/api/permissions.ts'
import {
  ROLE_ORDER_ASCENDING,
  type Workspace,
  type WorkspaceInvitation,
  type WorkspaceMember,
  type WorkspaceRole,
} from '../../contract/api/workspaces.ts'
import { PUBLIC_WEB_ORIGIN } from '../../contract/constants.ts'
import { NO_MAIL, PARTNER, TEAM_DOMAIN, TIME, WORKSPACE_ID } from './names.ts'

export const VISITOR = member(1, 'ADMIN', 'Quorvane 데모', 'demo')
export const API_OWNER = member(2, 'EDITOR', 'API 오너', 'api.owner')
const REVIEWER = member(3, 'EDITOR', '변경 검토자', 'reviewer')
export const OPERATOR = member(4, 'WORKER', '파트너 운영자', 'partner.ops')

export const MEMBERS: readonly WorkspaceMember[] = [VISITOR, API_OWNER, REVIEWER, OPERATOR]

export const DEMO_USER: CurrentUser = {
  id: VISITOR.userId,
  username: VISITOR.username,
  displayName: VISITOR.displayName,
  demoMode: true,
}

export const WORKSPACE: Workspace = {
  id: WORKSPACE_ID,
  // The application knows the demo's workspace by this name.
  name: '데모 · 파트너 API 운영 허브',
  scope: 'TEAM',
  currentUserRole: VISITOR.role,
  ownerUserId: VISITOR.userId,
  sampleWorkspace: false,
  xmlEnabled: true,
  canAccessDrafts: true,
  canAccessReviewCenter: true,
  canPublishDocuments: true,
  canUseAiIntegration: true,
  canUseGitIntegration: true,
  brandingName: 'Quorvane Commerce API',
  brandingLogoDataUrl: null,
  hideQuorvaneBranding: false,
  publicShareDomain: null,
  publicShareDomainActive: false,
  publicShareDomainRequestedAt: null,
  publicShareDomainActivatedAt: null,
}

export const INTEGRATION_GRANTS: IntegrationPermissionGrant = {
  roles: ROLE_ORDER_ASCENDING.toReversed().map((role) => ({
    role,
    ai: true,
    git: role === 'ADMIN',
  })),
  members: MEMBERS.map(({ id, ...person }) => ({ memberId: id, ...person, ai: false, git: false })),
}

export const INVITATION: WorkspaceInvitation = {
  id: 9951,
  status: 'PENDING',
  role: 'VIEWER',
  invitedUserId: null,
  invitedUsername: PARTNER.contactEmail,
  invitedEmail: PARTNER.contactEmail,
  invitedDisplayName: PARTNER.contactLabel,
  invitedByName: VISITOR.displayName,
  mailSent: false,
  mailStatusMessage: NO_MAIL,
  inviteUrl: `${PUBLIC_WEB_ORIGIN}/invite/plum-scattered-glove`,
  createdAt: TIME.today,
  expiresAt: null,
}

function member(
  number: number,
  role: WorkspaceRole,
  displayName: string,
  mailbox: string,
): WorkspaceMember {
  const username = `${mailbox}@${TEAM_DOMAIN}`
  return { id: 9300 + number, userId: 9000 + number, username, displayName, role }
}
