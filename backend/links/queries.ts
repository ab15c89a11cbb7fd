import type { Id, Time } from '../../contract/api/common.ts'
import type {
  PublicLinkAccessLog,
  PublicShareLink,
  PublicShareLinkDetail,
  PublicShareLinkDocument,
  PublicShareLinkMeta,
} from '../../contract/api/links.ts'
import { groupBy } from '../../contract/groupBy.ts'
import { list, type Reader } from '../database/database.ts'
import { type Publication, withPublications } from '../published/queries.ts'
import { describeSource } from '../shares/source.ts'
import { linkFailure } from './failures.ts'

type LinkRow = Pick<
  PublicShareLink,
  | 'id'
  | 'token'
  | 'label'
  | 'targetType'
  | 'expiresAt'
  | 'revokedAt'
  | 'createdAt'
  | 'createdByUsername'
  | 'createdByDisplayName'
> & { readonly isProtected: number }

/** All that the workspace ever made, newest first, or only the named one. */
export function listLinks(
  database: Reader,
  workspaceId: Id,
  onlyId: Id | null = null,
): PublicShareLink[] {
  const links = database.all<LinkRow>`
    SELECT links.id, token, label, target_type AS targetType, expires_at AS expiresAt,
      revoked_at AS revokedAt, links.created_at AS createdAt,
      coalesce(username, '') AS createdByUsername,
      coalesce(display_name, '') AS createdByDisplayName,
      links.password_hash IS NOT NULL AS isProtected
    FROM public_links AS links LEFT JOIN accounts ON accounts.id = created_by
    WHERE workspace_id = ${workspaceId} AND (${onlyId} IS NULL OR links.id = ${onlyId})
    ORDER BY links.created_at DESC, links.id DESC`
  const parts = readParts(
    database,
    links.map(({ id }) => id),
  )
  return links.map((link) => toLink(link, parts.get(link.id) ?? []))
}

/** The documents of a link that lie in one category, by the first of them. */
type LinkPart = readonly [{ readonly documentCount: number }, Publication]

/** All that a list says of a link follows from these, while its documents may be thousands. */
function readParts(database: Reader, linkIds: readonly Id[]): ReadonlyMap<Id, readonly LinkPart[]> {
  const rows = database.all<{ linkId: Id; versionId: Id; documentCount: number }>`
    SELECT link_id AS linkId, version_id AS versionId, count(*) AS documentCount,
      min(position) AS first
    FROM public_link_documents JOIN published_documents ON id = published_document_id
    WHERE link_id IN (SELECT value FROM json_each(${list(linkIds)}))
    GROUP BY link_id, category_id ORDER BY first`
  return groupBy(withPublications(database, rows), ([{ linkId }]) => linkId)
}

function toLink({ isProtected, ...link }: LinkRow, parts: readonly LinkPart[]): PublicShareLink {
  const documents = parts.map(([, publication]) => publication)
  const [lead] = documents
  return {
    ...link,
    passwordProtected: isProtected === 1,
    categoryPath: describeSource(link.targetType, documents).categoryPath,
    leadDocumentTitle: lead?.title ?? null,
    leadDocumentMethod: lead?.method ?? null,
    leadDocumentEndpoint: lead?.endpoint ?? null,
    documentCount: parts.reduce((sum, [{ documentCount }]) => sum + documentCount, 0),
  }
}

/** What it shows now, in the order in which it was chosen. */
export function readLinkDocuments(database: Reader, linkId: Id): readonly Publication[] {
  const rows = database.all<{ versionId: Id }>`
    SELECT version_id AS versionId
    FROM public_link_documents JOIN published_documents ON id = published_document_id
    WHERE link_id = ${linkId} ORDER BY position`
  return withPublications(database, rows).map(([, publication]) => publication)
}

export function linkCategories(database: Reader, linkId: Id): readonly (Id | null)[] {
  return database.all<{ id: Id | null }>`
    SELECT DISTINCT category_id AS id
    FROM public_link_documents JOIN published_documents AS published
      ON published.id = published_document_id
    WHERE link_id = ${linkId}`.map(({ id }) => id)
}

export function readLinkDetail(
  database: Reader,
  workspaceId: Id,
  linkId: Id,
): PublicShareLinkDetail {
  const [link] = listLinks(database, workspaceId, linkId)
  if (!link) throw linkFailure('LINK_NOT_FOUND')
  return {
    ...link,
    documents: readLinkDocuments(database, linkId).map(toLinkDocument),
    accessLogs: listVisits(database, linkId),
  }
}

function toLinkDocument(publication: Publication): PublicShareLinkDocument {
  const {
    sourceVersionId: _versionId,
    status: _status,
    baseUrl: _baseUrl,
    ...document
  } = publication
  return document
}

type VisitRow = Omit<PublicLinkAccessLog, 'accessType' | 'visitorLabel'> & {
  readonly publishedDocumentId: Id | null
}

/** Of each link, the newest. */
export const KEPT_VISITS = 50

function listVisits(database: Reader, linkId: Id): PublicLinkAccessLog[] {
  return database.all<VisitRow>`
    SELECT visits.id, published_document_id AS publishedDocumentId, visited_at AS accessedAt,
      target_label AS targetLabel, username AS actorUsername, display_name AS actorDisplayName,
      client_ip AS clientIp, user_agent AS userAgent
    FROM public_link_visits AS visits LEFT JOIN accounts ON accounts.id = user_id
    WHERE link_id = ${linkId} ORDER BY visits.id DESC LIMIT ${KEPT_VISITS}`.map(
    ({ publishedDocumentId, ...visit }) => ({
      ...visit,
      accessType: publishedDocumentId === null ? 'LINK_OPENED' : 'DOCUMENT_VIEWED',
      visitorLabel: visit.actorDisplayName ?? '외부 방문자',
    }),
  )
}

/** A link as its visitors meet it. */
export interface OpenedLink {
  readonly id: Id
  readonly label: string
  readonly passwordHash: string | null
  readonly expiresAt: Time | null
  readonly revokedAt: Time | null
}

export function findLink(database: Reader, token: string): OpenedLink | undefined {
  return database.one<OpenedLink>`
    SELECT id, label, password_hash AS passwordHash, expires_at AS expiresAt,
      revoked_at AS revokedAt
    FROM public_links WHERE token = ${token}`
}

export function readLinkMeta(database: Reader, linkId: Id): PublicShareLinkMeta {
  const row = database.only<
    Omit<PublicShareLinkMeta, 'passwordProtected' | 'hideQuorvaneBranding'> & {
      readonly isProtected: number
      readonly hidesBranding: number
    }
  >`
    SELECT label, target_type AS targetType, workspaces.name AS workspaceName,
      branding_name AS brandingName, branding_logo AS brandingLogoDataUrl,
      hide_branding AS hidesBranding, coalesce(display_name, '') AS createdByName,
      links.created_at AS createdAt, expires_at AS expiresAt,
      links.password_hash IS NOT NULL AS isProtected,
      (SELECT count(*) FROM public_link_documents WHERE link_id = links.id) AS documentCount
    FROM public_links AS links JOIN workspaces ON workspaces.id = workspace_id
      LEFT JOIN accounts ON accounts.id = created_by
    WHERE links.id = ${linkId}`
  const { isProtected, hidesBranding, ...meta } = row
  return {
    ...meta,
    passwordProtected: isProtected === 1,
    hideQuorvaneBranding: hidesBranding === 1,
  }
}
