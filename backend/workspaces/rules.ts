import type { Id } from '../../contract/api/common.ts'
import type {
  WorkspaceRole,
  WorkspaceScope,
  WorkspaceSettingsBody,
} from '../../contract/api/workspaces.ts'
import { type Change, teamOf } from '../base/change.ts'
import { countOne } from '../base/limits.ts'
import { MAILS } from '../base/mail.ts'
import type { Services } from '../base/services.ts'
import type { Reader } from '../database/database.ts'
import type { Membership, WorkspaceIdentity } from '../http/access.ts'
import { receiversOf } from '../notifications/receivers.ts'
import { tellTeam, tellUsers } from './events.ts'
import { workspaceFailure } from './failures.ts'

interface NewWorkspace {
  readonly name: string
  readonly scope: WorkspaceScope
  readonly sample?: boolean
  readonly xmlEnabled?: boolean
}

/** The creator owns and administrates it. */
export function createWorkspace(change: Change, ownerId: Id, workspace: NewWorkspace): Id {
  const { database, now } = change
  const { name, scope, sample = false, xmlEnabled = false } = workspace
  const id = database.insert`
    INSERT INTO workspaces (name, scope, sample, owner_user_id, xml_enabled, created_at)
    VALUES (${name}, ${scope}, ${sample}, ${ownerId}, ${xmlEnabled}, ${now})`
  addMember(change, id, ownerId, 'ADMIN')
  return id
}

export function addMember(
  { database, now }: Change,
  workspaceId: Id,
  userId: Id,
  role: WorkspaceRole,
) {
  database.run`
    INSERT INTO members (workspace_id, user_id, role, joined_at)
    VALUES (${workspaceId}, ${userId}, ${role}, ${now})`
}

type Requester = Pick<Membership, 'user' | 'workspace'>
type Counting = Requester & { readonly database: Reader; readonly services: Services }

/** A new domain for public links begins as a request to the operator. */
export function saveSettings(change: Change & Requester, settings: WorkspaceSettingsBody) {
  const { database, now, workspace } = change
  const domain = domainIn(settings)
  database.run`
    UPDATE workspaces SET name = ${settings.name ?? workspace.name},
      xml_enabled = ${settings.xmlEnabled}, branding_name = ${settings.brandingName}, branding_logo = ${settings.brandingLogoDataUrl},
      hide_branding = ${settings.hideQuorvaneBranding}
    WHERE id = ${workspace.id}`
  const changed = database.run`
    UPDATE workspaces SET share_domain = ${domain}, share_domain_active = 0,
      share_domain_requested_at = ${domain && now}, share_domain_activated_at = NULL
    WHERE id = ${workspace.id} AND share_domain IS NOT ${domain}`
  if (changed && domain) mailDomainRequest(change, domain)
  tellTeam(change, workspace.id, 'workspaces')
}

export function repeatDomainRequest(change: Change & Requester) {
  mailDomainRequest(change, requireDomainRequest(change))
}

/** Before they are saved. */
export async function countNewDomainRequest(call: Counting, settings: WorkspaceSettingsBody) {
  const domain = domainIn(settings)
  const isNew = call.database.count`
    SELECT share_domain IS NOT ${domain} FROM workspaces WHERE id = ${call.workspace.id}`
  if (isNew && domain) await countDomainRequest(call)
}

export async function countRepeatedDomainRequest(call: Counting) {
  requireDomainRequest(call)
  await countDomainRequest(call)
}

/** The request is nothing without its mail, so one mail too many refuses it. */
function countDomainRequest({ services, user }: Counting): Promise<void> {
  return countOne(services.limits, MAILS, `${user.id} operator`)
}

function domainIn({ publicShareDomain }: WorkspaceSettingsBody): string | null {
  return publicShareDomain.trim().toLowerCase() || null
}

function requireDomainRequest({
  database,
  workspace,
}: Requester & { readonly database: Reader }): string {
  const request = database.one<{ domain: string }>`
    SELECT share_domain AS domain FROM workspaces
    WHERE id = ${workspace.id} AND share_domain IS NOT NULL AND NOT share_domain_active`
  if (!request) throw workspaceFailure('NO_DOMAIN_REQUEST')
  return request.domain
}

function mailDomainRequest({ send, workspace }: Change & Requester, domain: string) {
  send.mailToOperator({
    subject: `Share domain requested: ${domain}`,
    text: `The workspace "${workspace.name}" (${workspace.id}) asks for public links on ${domain}.`,
  })
}

/** Takes the membership with its grants; what the person made stays. */
export function leaveWorkspace(change: Change, workspace: WorkspaceIdentity, leaver: Leaver) {
  const { database, send } = change
  if (workspace.scope === 'PERSONAL') throw workspaceFailure('PERSONAL_WORKSPACE')
  database.run`DELETE FROM members WHERE id = ${leaver.id}`
  const longestServing = database.one<{ user_id: Id }>`
    SELECT user_id FROM members WHERE workspace_id = ${workspace.id} AND role = 'ADMIN'
    ORDER BY id LIMIT 1`
  if (!longestServing) throw workspaceFailure('LAST_ADMIN')
  database.run`
    UPDATE workspaces SET owner_user_id = ${longestServing.user_id}
    WHERE id = ${workspace.id} AND owner_user_id = ${leaver.userId}`
  database.run`
    DELETE FROM notifications
    WHERE user_id = ${leaver.userId} AND target_workspace_id = ${workspace.id}`
  tellUsers(change, [leaver.userId], workspace.id, 'workspaces')
  send.notifications([leaver.userId])
  tellTeam(change, workspace.id, 'collaboration')
}

interface Leaver {
  /** The membership. */
  readonly id: Id
  readonly userId: Id
}

/** Another member's membership, which an administrator changes. */
export function findOtherMember(
  { database, workspace, member }: Membership & Change,
  id: Id,
): Leaver {
  // So the administrator who asks remains one, and the workspace is never without.
  if (id === member.id) throw workspaceFailure('OWN_MEMBERSHIP')
  const found = database.one<Leaver>`
    SELECT id, user_id AS userId FROM members WHERE id = ${id} AND workspace_id = ${workspace.id}`
  if (!found) throw workspaceFailure('MEMBER_NOT_FOUND')
  return found
}

export function changeRole(change: Change, workspaceId: Id, member: Leaver, role: WorkspaceRole) {
  const { database, send } = change
  database.run`UPDATE members SET role = ${role} WHERE id = ${member.id}`
  // Only administrators may answer what is offered to the workspace.
  if (role !== 'ADMIN') {
    database.run`
      DELETE FROM notifications WHERE type = 'PENDING_SHARE_REQUESTED'
        AND user_id = ${member.userId} AND target_workspace_id = ${workspaceId}`
  }
  send.notifications([member.userId])
  tellUsers(change, [member.userId], workspaceId, 'workspaces')
  tellTeam(change, workspaceId, 'collaboration')
}

/** Everything in it goes with it. */
export function deleteWorkspace(change: Change, workspaceId: Id) {
  const { database } = change
  const members = teamOf(database, workspaceId)
  const published = database.all<{ id: Id }>`
    SELECT id FROM published_documents WHERE workspace_id = ${workspaceId}`
  const receivers = receiversOf(
    database,
    published.map(({ id }) => id),
  )
  const senders = database.all<{ workspaceId: Id }>`
    SELECT DISTINCT workspace_id AS workspaceId
    FROM direct_shares JOIN published_documents AS published ON published.id = published_document_id
    WHERE target_workspace_id = ${workspaceId}`
  // SQLite follows a deletion down a thousand levels at most, and an old tree may have more.
  database.run`UPDATE categories SET parent_id = NULL WHERE workspace_id = ${workspaceId}`
  database.run`DELETE FROM workspaces WHERE id = ${workspaceId}`
  for (const sender of senders) change.send.toTeam('share-management-updated', sender)
  tellUsers(change, members, workspaceId, 'workspaces')
  // News about its documents went with it, also from the members' inboxes.
  change.send.notifications([...members, ...receivers])
}
