import type { Id, Time } from '../../contract/api/common.ts'
import type { PublicLinkCreateRequest, PublicLinkCreateResult } from '../../contract/api/links.ts'
import { demoLinkSummary } from '../answers/links.ts'
import { findDemoDocumentByPublishedId, publishedCategoryId } from '../answers/published.ts'
import { readDemoCreatedLinks, saveDemoCreatedLinks } from '../createdLinks.ts'
import type { StoredLink } from '../records.ts'
import { refuse } from '../refusals.ts'
import { findDemoDocument, store, withId } from '../store.ts'
import { BUILT_IN_LINKS } from '../story/links.ts'
import { DOCUMENT } from '../story/names.ts'

/** The password is not kept: any one opens the link. */
export function createDemoLink(sent: PublicLinkCreateRequest): PublicLinkCreateResult {
  const documents = sent.publishedDocumentIds.map(findDemoDocumentByPublishedId)
  const [lead = findDemoDocument(DOCUMENT.orderSync), ...others] = documents
  const id = nextLinkId()
  const now = new Date()
  const link: StoredLink = {
    id,
    token: `demo-order-${now.getTime().toString(36)}-${id}`,
    label: sent.label,
    targetType: sent.targetType,
    passwordProtected: Boolean(sent.password),
    expiresAt: sent.expiresAt ? fromSeoulTime(sent.expiresAt) : null,
    createdAt: now.toISOString(),
    documentIds: [lead.id, ...others.map((document) => document.id)],
    categoryId: publishedCategoryId(lead),
  }
  store.publicLinks = [...store.publicLinks, link]
  saveDemoCreatedLinks((stored) => [...stored, link])
  return demoLinkSummary(link)
}

export function revokeDemoLink(id: Id): void {
  const token = withId(store.publicLinks, id)?.token
  const remove = (links: readonly StoredLink[]) => links.filter((link) => link.token !== token)
  store.publicLinks = remove(store.publicLinks)
  saveDemoCreatedLinks(remove)
}

/** After a reload the built-in links and those of other tabs stand in one list with it. */
function nextLinkId(): Id {
  const links = [...BUILT_IN_LINKS, ...store.publicLinks, ...readDemoCreatedLinks()]
  return Math.max(...links.map(({ id }) => id)) + 1
}

function fromSeoulTime(text: string): Time {
  const hasZone = /(?:Z|[+-]\d\d:\d\d)$/.test(text)
  const time = new Date(hasZone ? text : `${text}+09:00`)
  return Number.isNaN(time.getTime()) ? refuse('VALIDATION_FAILED') : time.toISOString()
}
