/** The links that a visitor created outlive a reload, so that they open in another tab. */

import type { Id, Time } from '../contract/api/common.ts'
import type { StoredLink } from './records.ts'
import { DOCUMENTS } from './story/documents.ts'
import { BUILT_IN_LINKS } from './story/links.ts'
import { CATEGORY } from './story/names.ts'

const STORAGE_KEY = 'quorvane-demo-created-public-links'
const KEPT_MILLISECONDS = 30 * 60_000
const MOST_LINKS = 20
const CREATED_TOKEN = /^demo-order-[a-z0-9-]+$/

interface DemoCreatedLinksRecord {
  readonly version: 1
  /** Of the last change, in epoch milliseconds. */
  readonly savedAt: number
  /** Oldest first. */
  readonly links: readonly StoredLink[]
}

type Unchecked<Shape> = { readonly [Name in keyof Shape]?: unknown } | null

export function readDemoCreatedLinks(): readonly StoredLink[] {
  const { version, savedAt, links } = readRecord() ?? {}
  if (version !== 1 || typeof savedAt !== 'number' || !Array.isArray(links)) return []
  const changedAt = toTime(savedAt)
  if (!changedAt || Date.now() - savedAt > KEPT_MILLISECONDS) return []
  return links.slice(0, MOST_LINKS).flatMap((link) => rebuildLink(link, changedAt) ?? [])
}

/** Changes what is stored now and not this tab's list, which knows nothing of other tabs. */
export function saveDemoCreatedLinks(
  change: (stored: readonly StoredLink[]) => readonly StoredLink[],
): void {
  const links = change(readDemoCreatedLinks()).slice(-MOST_LINKS)
  const record: DemoCreatedLinksRecord = { version: 1, savedAt: Date.now(), links }
  inStorage((storage) => storage.setItem(STORAGE_KEY, JSON.stringify(record)))
}

export function forgetCreatedLinks(): void {
  inStorage((storage) => storage.removeItem(STORAGE_KEY))
}

function readRecord(): Unchecked<DemoCreatedLinksRecord> {
  return inStorage((storage) => JSON.parse(storage.getItem(STORAGE_KEY) ?? 'null'))
}

/** Another release may have written it, so each member is checked or made anew. */
function rebuildLink(stored: Unchecked<StoredLink>, changedAt: Time): StoredLink | null {
  const { id, token, label, documentIds, ...rest } = stored ?? {}
  if (typeof token !== 'string' || !CREATED_TOKEN.test(token) || typeof label !== 'string') {
    return null
  }
  if (!isFreeId(id) || !areStoryDocuments(documentIds)) return null
  const lead = DOCUMENTS.find((document) => document.id === documentIds[0])
  return {
    id,
    token,
    label,
    targetType: rest.targetType === 'CATEGORY' ? 'CATEGORY' : 'DOCUMENT',
    passwordProtected: rest.passwordProtected === true,
    expiresAt: toTime(rest.expiresAt),
    createdAt: toTime(rest.createdAt) ?? changedAt,
    documentIds,
    categoryId: lead?.categoryId ?? CATEGORY.root,
  }
}

function isFreeId(id: unknown): id is Id {
  return Number.isSafeInteger(id) && BUILT_IN_LINKS.every((link) => link.id !== id)
}

function areStoryDocuments(ids: unknown): ids is StoredLink['documentIds'] {
  const isKnown = (id: unknown) => DOCUMENTS.some((document) => document.id === id)
  return Array.isArray(ids) && ids.length > 0 && ids.every(isKnown)
}

function toTime(value: unknown): Time | null {
  // An invalid date gives null here.
  return typeof value === 'string' || typeof value === 'number' ? new Date(value).toJSON() : null
}

/** Storage may be full, forbidden or hold anything: the demo works without it. */
function inStorage<Result>(work: (storage: Storage) => Result): Result | null {
  try {
    return work(window.localStorage)
  } catch {
    return null
  }
}
