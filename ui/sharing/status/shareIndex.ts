import type { PublicShareLink } from '../../../contract/api/links.ts'
import type { DirectShare, ShareStatus } from '../../../contract/api/shares.ts'
import { deliveryTime, shareTimeMillis } from '../../core/display/shareStatus.ts'
import { translate } from '../../core/language/translate.ts'
import { publishedPathLabel } from '../../editors/published/publishedCategories.ts'
import {
  isPublicLinkActive,
  type PublicLinkState,
  publicLinkState,
  publicLinkTitle,
} from './publicLinks.ts'

export type ShareRelationFilter = 'ALL' | 'PENDING' | 'EXPIRING' | 'CLOSED'

/** What a workspace shares, read once so that a key in the search only has to compare texts. */
export interface ShareIndex {
  /** What waits first, then what was declined; the newest first. */
  readonly shares: readonly ShareEntry[]
  /** The newest first. */
  readonly links: readonly LinkEntry[]
}

export interface ShareEntry {
  readonly share: DirectShare
  readonly recipientKey: string
  readonly documentKey: string
  readonly time: number
  readonly searchText: string
}

export interface LinkEntry {
  readonly link: PublicShareLink
  readonly state: PublicLinkState
  readonly searchText: string
}

/** The shares to one recipient, or of one document. */
export interface ShareGroup {
  readonly key: string
  /** Gives the group its name. */
  readonly first: DirectShare
  readonly latest: ShareEntry
  readonly entries: readonly ShareEntry[]
  readonly breakdown: ShareStatusBreakdown
}

export type ShareStatusBreakdown = Readonly<Record<ShareStatus, number>>

type GroupKey = 'recipientKey' | 'documentKey'

const STATUS_ORDER: readonly ShareStatus[] = ['PENDING', 'DECLINED', 'ACCEPTED']

/** The search texts hold words of the present language. */
export function indexShares(
  shares: readonly DirectShare[],
  links: readonly PublicShareLink[],
  now: number,
): ShareIndex {
  const rank = ({ share }: ShareEntry) => STATUS_ORDER.indexOf(share.shareStatus)
  return {
    shares: shares.map(toShareEntry).sort((a, b) => rank(a) - rank(b) || b.time - a.time),
    links: links
      .map((link) => ({ link, time: shareTimeMillis(link.createdAt) }))
      .sort((a, b) => b.time - a.time)
      .map(({ link }) => toLinkEntry(link, now)),
  }
}

export function filterShareIndex(
  { shares, links }: ShareIndex,
  filter: ShareRelationFilter,
  query = '',
): ShareIndex {
  const passes = FILTERS[filter]
  const wanted = query.trim().toLowerCase()
  return {
    shares: shares.filter(
      ({ share, searchText }) => passes.share(share.shareStatus) && searchText.includes(wanted),
    ),
    links: links.filter(
      ({ state, searchText }) => passes.link(state) && searchText.includes(wanted),
    ),
  }
}

/** The group that was served last comes first. */
export function groupShares(entries: readonly ShareEntry[], by: GroupKey): readonly ShareGroup[] {
  const groups = new Map<string, ReturnType<typeof beginGroup>>()
  for (const entry of entries) {
    const key = entry[by]
    let group = groups.get(key)
    if (!group) {
      group = beginGroup(key, entry)
      groups.set(key, group)
    }
    group.entries.push(entry)
    group.breakdown[entry.share.shareStatus] += 1
    if (entry.time > group.latest.time) group.latest = entry
  }
  return [...groups.values()].sort((a, b) => b.latest.time - a.latest.time)
}

export function countDistinct(entries: readonly ShareEntry[], by: GroupKey): number {
  return new Set(entries.map((entry) => entry[by])).size
}

const FILTERS: Record<
  ShareRelationFilter,
  { share: (status: ShareStatus) => boolean; link: (state: PublicLinkState) => boolean }
> = {
  ALL: { share: () => true, link: () => true },
  PENDING: { share: (status) => status === 'PENDING', link: () => false },
  EXPIRING: { share: () => false, link: (state) => state === 'expiring' },
  CLOSED: { share: (status) => status === 'DECLINED', link: (state) => !isPublicLinkActive(state) },
}

function beginGroup(key: string, entry: ShareEntry) {
  const entries: ShareEntry[] = []
  const breakdown = { PENDING: 0, ACCEPTED: 0, DECLINED: 0 }
  return { key, first: entry.share, latest: entry, entries, breakdown }
}

function toShareEntry(share: DirectShare): ShareEntry {
  return {
    share,
    recipientKey:
      share.targetType === 'WORKSPACE'
        ? `workspace:${share.targetWorkspaceId}`
        : `user:${share.targetUsername}`,
    documentKey: `document:${share.sourceDocumentId}`,
    time: shareTimeMillis(deliveryTime(share)),
    searchText: searchTextOf(
      share.title,
      publishedPathLabel(share.categoryPath),
      share.endpoint,
      share.targetLabel,
      share.targetUsername,
      share.targetWorkspaceName,
    ),
  }
}

function toLinkEntry(link: PublicShareLink, now: number): LinkEntry {
  return {
    link,
    state: publicLinkState(link, now),
    searchText: searchTextOf(
      publicLinkTitle(link),
      link.leadDocumentTitle,
      publishedPathLabel(link.categoryPath),
      link.leadDocumentEndpoint,
      translate('공개 링크'),
    ),
  }
}

function searchTextOf(...texts: readonly (string | null)[]): string {
  return texts.join(' ').toLowerCase()
}
