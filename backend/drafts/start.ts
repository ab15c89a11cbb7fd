import type { Id } from '../../contract/api/common.ts'
import {
  type DocumentBodyInput,
  type DocumentType,
  EMPTY_DOCUMENT,
  NEW_DOCUMENT_TITLES,
} from '../../contract/api/documents.ts'
import type { Change } from '../base/change.ts'
import { readCategory, requireCategory } from '../content/categories.ts'
import { EMPTY_API } from '../content/content.ts'
import { fromStored, toStored } from '../content/stored.ts'
import { type DraftKind, type Proposal, proposeCategory } from '../documents/proposals.ts'
import { latestVersion } from '../documents/queries.ts'
import type { Membership } from '../http/access.ts'
import { draftFailure } from './failures.ts'
import { readDraft } from './queries.ts'
import { onLatestVersion, record, tellAuthorAndAdmins } from './rules.ts'

type Author = Change & Pick<Membership, 'user' | 'member' | 'workspace'>

/** A draft of a document that doesn't exist yet. */
export function startNewDocument(
  author: Author,
  categoryId: Id | null,
  documentType: DocumentType,
  titleBase = NEW_DOCUMENT_TITLES[documentType],
): Id {
  requireTeam(author, 'DOCUMENT')
  requireCategory(author.database, author.workspace.id, categoryId)
  const title = freeTitle(author, titleBase)
  const content: DocumentBodyInput =
    documentType === 'API' ? { ...EMPTY_API, title } : { ...EMPTY_DOCUMENT, documentType, title }
  const draftId = proposeDocument(author, categoryId, toStored(content))
  tellAuthorAndAdmins(author, { workspaceId: author.workspace.id, authorId: author.user.id })
  return draftId
}

/** Adds a draft of a new document without telling anybody, as an import does for many. */
export function proposeDocument(author: Author, categoryId: Id | null, proposal: Proposal): Id {
  return addDraft(author, 'DOCUMENT', proposal, null, categoryId)
}

/** The same for a change of a document; null when that has no version yet. */
export function proposeChange(author: Author, documentId: Id, proposal: Proposal): Id | null {
  const latest = latestVersion(author.database, documentId)
  if (!latest) return null
  const source = { id: documentId, versionId: latest.id, fingerprint: latest.fingerprint }
  return addDraft(author, 'DOCUMENT', proposal, source, null)
}

/** The author's open draft of the document, or a new one that begins with the latest version. */
export function startDocumentDraft(author: Author, documentId: Id): Id {
  requireTeam(author, 'DOCUMENT')
  const open = continueDraft(author, 'DOCUMENT', documentId)
  if (open !== null) return open
  const latest = latestVersion(author.database, documentId)
  if (!latest) throw draftFailure.DOCUMENT('NO_VERSION_YET')
  const proposal = toStored(fromStored(latest.content))
  return startDraft(author, 'DOCUMENT', proposal, { id: documentId, versionId: latest.id })
}

export function startCategoryDraft(author: Author, categoryId: Id): Id {
  requireTeam(author, 'CATEGORY')
  const open = continueDraft(author, 'CATEGORY', categoryId)
  if (open !== null) return open
  const { name, baseUrl, headers, guideContent } = readCategory(author.database, categoryId)
  const versionId = author.database.count`
    SELECT id FROM category_versions WHERE category_id = ${categoryId}
    ORDER BY version_number DESC LIMIT 1`
  const proposal = proposeCategory({ name, baseUrl, headers, guideContent })
  return startDraft(author, 'CATEGORY', proposal, { id: categoryId, versionId })
}

/** Null when the author has no open draft of it. */
function continueDraft(author: Author, kind: DraftKind, sourceId: Id): Id | null {
  const { database, user } = author
  const open = database.one<{ id: Id }>`
    SELECT id FROM drafts WHERE source_id = ${sourceId} AND kind = ${kind}
      AND author_user_id = ${user.id} AND is_open`
  if (!open) return null
  const draft = readDraft(database, open.id)
  if (draft.status === 'REVIEW_REQUESTED') throw draftFailure[kind]('REVIEW_PENDING')
  onLatestVersion(author, draft)
  return draft.id
}

/** What a draft changes, and the version that it begins with. */
interface Source {
  readonly id: Id
  readonly versionId: Id
}

function startDraft(author: Author, kind: DraftKind, official: Proposal, source: Source): Id {
  tellAuthorAndAdmins(author, { workspaceId: author.workspace.id, authorId: author.user.id })
  return addDraft(author, kind, official, { ...source, fingerprint: official.fingerprint }, null)
}

function addDraft(
  author: Author,
  kind: DraftKind,
  proposal: Proposal,
  source: (Source & { readonly fingerprint: string }) | null,
  categoryId: Id | null,
): Id {
  const { database, now, user, workspace } = author
  const id = database.insert`
    INSERT INTO drafts (workspace_id, kind, author_user_id, source_id, source_version_id,
      source_fingerprint, category_id, created_at, updated_at, document_type, method, endpoint,
      title, fingerprint, content)
    VALUES (${workspace.id}, ${kind}, ${user.id}, ${source?.id ?? null},
      ${source?.versionId ?? null}, ${source?.fingerprint ?? null}, ${categoryId},
      ${now}, ${now}, ${proposal.documentType ?? null}, ${proposal.method ?? null},
      ${proposal.endpoint ?? null}, ${proposal.title}, ${proposal.fingerprint}, ${proposal.content})`
  const draft = {
    id,
    kind,
    workspaceId: workspace.id,
    title: proposal.title,
    sourceId: source?.id ?? null,
    authorName: user.displayName,
  }
  record(author, draft, 'DRAFT_STARTED')
  return id
}

function requireTeam({ workspace }: Author, kind: DraftKind) {
  if (workspace.scope !== 'TEAM') throw draftFailure[kind]('DRAFTS_TEAM_ONLY')
}

/** The title with the lowest number that neither a document nor a draft has. */
function freeTitle({ database, workspace }: Author, title: string): string {
  const taken = new Set(
    database.all<{ title: string }>`
      SELECT title FROM documents WHERE workspace_id = ${workspace.id}
      UNION
      SELECT title FROM drafts WHERE workspace_id = ${workspace.id} AND is_open`.map(
      (row) => row.title,
    ),
  )
  let number = 1
  while (taken.has(`${title} ${number}`)) number += 1
  return `${title} ${number}`
}
