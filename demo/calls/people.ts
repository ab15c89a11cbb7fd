/*
 * Maps the calls about accounts, workspaces, members, invitations, permissions, notifications and
 * the dashboard. Many point to notOffered, above all those for signing in and registering, so the
 * user is simply the one that createDemoUser gives. What can change during a visit is read from
 * the store or handed to the writes modules; members, the invitation, the inbox and activities are
 * story constants.
 */
import type { AccountCalls } from '../../contract/api/account.ts'
import type { ActivityCalls, DashboardCalls } from '../../contract/api/dashboard.ts'
import type { NotificationCalls } from '../../contract/api/notifications.ts'
import type { PermissionCalls } from '../../contract/api/permissions.ts'
import type { ContactCalls } from '../../contract/api/site.ts'
import type { InvitationCalls, WorkspaceCalls } from '../../contract/api/workspaces.ts'
import { demoResourcePermissions } from '../answers/permissions.ts'
import { createDemoUser, demoDashboardSummary, demoWorkspaceUsage } from '../answers/workspace.ts'
import { store } from '../store.ts'
import { ACTIVITIES, INBOX } from '../story/news.ts'
import { INVITATION, MEMBERS } from '../story/people.ts'
import { saveDemoResourceGrants, updateDemoGrants } from '../writes/grants.ts'
import { saveDemoWorkspaceSettings } from '../writes/settings.ts'
import { type AnswersTo, done, notOffered } from './answersTo.ts'

/**
 * The same answer serves reading some notifications and reading them all, whatever was sent.
 * Neither call touches INBOX, so fetching the notifications again gives the same list.
 */
const ALL_READ = { updatedCount: 1, unreadCount: 0 }

/**
 * Store values such as the workspace and the integration grants sit inside arrow functions, so
 * they are read when the call comes in. Written as plain values they would be fixed at load and
 * would miss later changes. Logging out uses done instead of notOffered, so it succeeds without
 * doing anything. Inviting someone answers with the one story invitation and ignores the body,
 * which keeps the fixed count of 1 pending invitation in the usage and dashboard answers in step
 * with the invitation list.
 */
export const peopleCalls: AnswersTo<
  AccountCalls &
    ContactCalls &
    WorkspaceCalls &
    InvitationCalls &
    PermissionCalls &
    NotificationCalls &
    DashboardCalls &
    ActivityCalls
> = {
  'POST /api/auth/register/email-code': notOffered,
  'POST /api/auth/register': notOffered,
  'POST /api/auth/login': notOffered,
  'GET /api/auth/me': createDemoUser,
  'PATCH /api/auth/me': notOffered,
  'POST /api/auth/logout': done,
  'POST /api/auth/reset-password/email-code': notOffered,
  'POST /api/auth/reset-password/verify-code': notOffered,
  'POST /api/auth/reset-password': notOffered,
  'POST /api/auth/google/supabase': notOffered,
  'POST /api/auth/google/complete-consent': notOffered,
  'POST /api/auth/desktop/handoff/publish': notOffered,
  'POST /api/auth/desktop/handoff/consume': notOffered,
  'POST /api/auth/desktop/exchange': notOffered,

  'POST /api/contact-inquiries': notOffered,
  'POST /api/homepage-visits': notOffered,

  'GET /api/workspaces': () => [store.workspace],
  'POST /api/workspaces': notOffered,
  'GET /api/workspaces/usage-summary': () => [demoWorkspaceUsage()],
  'PUT /api/workspaces/:workspaceId/settings': ({ body }) => saveDemoWorkspaceSettings(body),
  'POST /api/workspaces/:workspaceId/custom-domain-request/resend': notOffered,
  'POST /api/workspaces/:workspaceId/leave': notOffered,
  'GET /api/workspaces/:workspaceId/impact': notOffered,
  'DELETE /api/workspaces/:workspaceId': notOffered,
  'GET /api/workspaces/:workspaceId/members': () => MEMBERS,
  'PUT /api/workspaces/:workspaceId/members/:memberId/role': notOffered,
  'DELETE /api/workspaces/:workspaceId/members/:memberId': notOffered,

  'GET /api/workspaces/:workspaceId/invitations': () => [INVITATION],
  'POST /api/workspaces/:workspaceId/invitations': () => INVITATION,
  'POST /api/workspaces/:workspaceId/invitations/:invitationId/resend': notOffered,
  'DELETE /api/workspaces/:workspaceId/invitations/:invitationId': notOffered,
  'GET /api/workspaces/invitations': () => [],
  'POST /api/workspaces/invitations/:invitationId/accept': notOffered,
  'POST /api/workspaces/invitations/:invitationId/decline': notOffered,
  'GET /api/workspaces/invitations/by-token/:token': notOffered,
  'POST /api/workspaces/invitations/by-token/:token/accept': notOffered,

  'GET /api/workspaces/:workspaceId/integration-permissions': () => store.integrationGrants,
  'PUT /api/workspaces/:workspaceId/integration-permissions': ({ body }) => updateDemoGrants(body),
  'GET /api/workspaces/:workspaceId/integration-permissions/access': notOffered,
  'GET /api/workspaces/:workspaceId/resource-permissions': ({ query }) =>
    demoResourcePermissions(query),
  'PUT /api/workspaces/:workspaceId/resource-permissions': ({ query, body }) =>
    saveDemoResourceGrants(query, body),

  'GET /api/notifications': () => INBOX,
  'POST /api/notifications/read': () => ALL_READ,
  'POST /api/notifications/read-all': () => ALL_READ,
  'GET /api/notifications/stream': notOffered,
  'GET /api/workspaces/:workspaceId/dashboard-summary': demoDashboardSummary,
  'GET /api/workspaces/:workspaceId/activities': () => ACTIVITIES,
}
