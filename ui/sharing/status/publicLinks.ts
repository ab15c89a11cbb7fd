import type { Time } from '../../../contract/api/common.ts'
import type { PublicShareLink } from '../../../contract/api/links.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { type ShareStatusTone, shareTimeMillis } from '../../core/display/shareStatus.ts'
import { buildPublicShareUrl } from '../../core/settings/publicShareUrl.ts'

export type PublicLinkState = 'deleted' | 'expired' | 'expiring' | 'usable'

export const LINK_STATE_TONES: Readonly<Record<PublicLinkState, ShareStatusTone>> = {
  deleted: 'closed',
  expired: 'closed',
  expiring: 'attention',
  usable: 'normal',
}

const EXPIRING_WITHIN_MS = 7 * 24 * 60 * 60 * 1000

export function publicLinkState(link: PublicShareLink, now: number): PublicLinkState {
  if (link.revokedAt) return 'deleted'
  if (!link.expiresAt) return 'usable'
  const timeLeft = shareTimeMillis(link.expiresAt) - now
  if (timeLeft <= 0) return 'expired'
  return timeLeft <= EXPIRING_WITHIN_MS ? 'expiring' : 'usable'
}

export function isPublicLinkActive(state: PublicLinkState): boolean {
  return state === 'usable' || state === 'expiring'
}

export function publicLinkTitle(link: PublicShareLink): string {
  const subject = link.targetType === 'CATEGORY' ? link.categoryPath.at(-1) : link.leadDocumentTitle
  return link.label || (subject ?? '')
}

export interface LinkMilestone {
  readonly event: 'deleted' | 'expired' | 'expires' | 'created'
  readonly time: Time
}

/** The one time that says most about a link. */
export function linkMilestone(link: PublicShareLink, state: PublicLinkState): LinkMilestone {
  if (link.revokedAt) return { event: 'deleted', time: link.revokedAt }
  if (!link.expiresAt) return { event: 'created', time: link.createdAt }
  return { event: state === 'expired' ? 'expired' : 'expires', time: link.expiresAt }
}

export function publicLinkUrl(link: PublicShareLink, workspace: Workspace): string {
  const customDomain = workspace.publicShareDomainActive ? workspace.publicShareDomain : null
  return buildPublicShareUrl({ ...link, customDomain })
}
