import type { Id, Time } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import type { Reader } from '../base/database.ts'
import { readCategoryVersion } from '../categories/queries.ts'
import { rebaseCategory, rebaseDocument } from './ownChanges.ts'
import {
  changedSections,
  type DraftKind,
  type Proposal,
  proposeCategory,
  writeProposal,
} from './proposals.ts'
import { fromStored, toStored } from './stored.ts'

/** For every new official version: whatever waits for review must not undo it when it is approved. */
export function rebaseRequests(change: Change, kind: DraftKind, sourceId: Id) {
  const requests = change.database.all<{ id: Id; workspaceId: Id }>`
    SELECT id, workspace_id AS workspaceId FROM drafts
    WHERE source_id = ${sourceId} AND kind = ${kind} AND status = 'REVIEW_REQUESTED'`
  for (const { id, workspaceId } of requests) {
    rebaseDraft(change, id)
    change.send.toTeam('review-updated', { workspaceId })
  }
}

/** Puts what its author changed on top of the latest official version. */
export function rebaseDraft(change: Pick<Change, 'database' | 'now'>, draftId: Id) {
  const { database } = change
  const draft = database.only<WrittenDraft>`
    SELECT id, kind, source_id AS sourceId, source_version_id AS sourceVersionId,
      source_fingerprint AS sourceFingerprint, updated_at AS updatedAt, fingerprint, content
    FROM drafts WHERE id = ${draftId}`
  const { versionsFrom, rebase } = SOURCES[draft.kind]
  const versions = versionsFrom(database, draft)
  const latest = versions.at(-1)
  if (!latest || latest.id === draft.sourceVersionId) return
  const { proposal, replaced } = rebase(database, draft, latest)
  database.run`
    UPDATE drafts SET source_version_id = ${latest.id}, source_fingerprint = ${latest.fingerprint}
    WHERE id = ${draftId}`
  writeProposal(change, { ...draft, sourceFingerprint: latest.fingerprint }, proposal)
  for (const section of replaced) {
    const changed = versions.findLast(({ fingerprint }, index) => {
      const sourceFingerprint = versions[index - 1]?.fingerprint ?? fingerprint
      return changedSections({ kind: draft.kind, sourceFingerprint, fingerprint }).includes(section)
    })
    database.run`
      INSERT OR REPLACE INTO replaced_sections (draft_id, section, version_number)
      VALUES (${draftId}, ${section}, ${changed?.versionNumber ?? latest.versionNumber})`
  }
}

interface WrittenDraft {
  readonly id: Id
  readonly kind: DraftKind
  readonly sourceId: Id
  /** What it was written on. */
  readonly sourceVersionId: Id
  readonly sourceFingerprint: string
  readonly updatedAt: Time
  readonly fingerprint: string
  readonly content: string
}

interface Version {
  readonly id: Id
  readonly versionNumber: number
  readonly fingerprint: string
}

interface Source {
  /** From the one that the draft was written on to the latest. */
  readonly versionsFrom: (database: Reader, draft: WrittenDraft) => readonly Version[]
  readonly rebase: (
    database: Reader,
    draft: WrittenDraft,
    latest: Version,
  ) => { readonly proposal: Proposal; readonly replaced: readonly string[] }
}

const SOURCES: Readonly<Record<DraftKind, Source>> = {
  DOCUMENT: {
    versionsFrom: (database, { sourceId, sourceVersionId }) => database.all<Version>`
      SELECT id, version_number AS versionNumber, fingerprint FROM document_versions
      WHERE document_id = ${sourceId} AND id >= ${sourceVersionId} ORDER BY version_number`,
    rebase: (database, draft, latest) => {
      const readVersion = (id: Id) =>
        fromStored(
          database.only<{ content: string }>`
            SELECT content FROM document_versions WHERE id = ${id}`.content,
        )
      const { content, replaced } = rebaseDocument(
        draft.sourceFingerprint,
        { ...draft, content: fromStored(draft.content) },
        { ...latest, content: readVersion(latest.id) },
        () => readVersion(draft.sourceVersionId),
      )
      return { proposal: toStored(content), replaced }
    },
  },
  CATEGORY: {
    versionsFrom: (database, { sourceId, sourceVersionId }) =>
      database.all<Version>`
        SELECT id, version_number AS versionNumber, fingerprint FROM category_versions
        WHERE category_id = ${sourceId} AND id >= ${sourceVersionId} ORDER BY version_number`,
    rebase: (database, draft, latest) => {
      const { content, replaced } = rebaseCategory(
        draft.sourceFingerprint,
        { ...draft, content: JSON.parse(draft.content) },
        { ...latest, content: readCategoryVersion(database, latest.id) },
      )
      return { proposal: proposeCategory(content), replaced }
    },
  },
}
