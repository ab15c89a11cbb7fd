import type { Id, Time } from '../../contract/api/common.ts'
import { mergeCategory } from '../../contract/merge/mergeCategory.ts'
import { mergeDocument } from '../../contract/merge/mergeDocument.ts'
import type { Change } from '../base/change.ts'
import { readCategoryVersion } from '../content/categories.ts'
import { categoryComparison } from '../content/categoryChanges.ts'
import { documentComparison } from '../content/documentChanges.ts'
import { fromStored, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import {
  changedSections,
  type DraftKind,
  type Proposal,
  proposeCategory,
  writeProposal,
} from './proposals.ts'

/** For every new official version: whatever waits for review must not undo it when it is approved. */
export function rebaseRequests(change: Change, kind: DraftKind, sourceId: Id) {
  const requests = change.database.all<{ id: Id; workspaceId: Id }>`
    SELECT id, workspace_id AS workspaceId FROM drafts
    WHERE source_id = ${sourceId} AND kind = ${kind} AND is_open AND status = 'REVIEW_REQUESTED'`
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
    const { versionNumber } = findReplaced(database, draft, versions, section) ?? latest
    database.run`
      INSERT OR REPLACE INTO replaced_sections (draft_id, section, version_number)
      VALUES (${draftId}, ${section}, ${versionNumber})`
  }
}

/** The last version of which the draft replaces something in the section. */
function findReplaced(
  database: Reader,
  draft: WrittenDraft,
  versions: readonly Version[],
  section: string,
): Version | undefined {
  const steps = versions.flatMap((version, index) => {
    const { id, fingerprint: sourceFingerprint } = versions[index - 1] ?? version
    const changed = changedSections({ ...draft, ...version, sourceFingerprint })
    return changed.includes(section) ? { version, sourceVersionId: id } : []
  })
  let found = steps.at(-1)?.version
  if (steps.length === 1) return found
  let { content } = draft
  for (const { version, sourceVersionId } of steps) {
    const step = SOURCES[draft.kind].rebase(
      database,
      { ...draft, content, sourceVersionId },
      version,
    )
    if (step.replaced.includes(section)) found = version
    content = step.proposal.content
  }
  return found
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
      const { content, replaced } = mergeDocument(
        readVersion(draft.sourceVersionId),
        fromStored(draft.content),
        readVersion(latest.id),
      )
      return { proposal: toStored(content), replaced: documentComparison.sectionsOf(replaced) }
    },
  },
  CATEGORY: {
    versionsFrom: (database, { sourceId, sourceVersionId }) =>
      database.all<Version>`
        SELECT id, version_number AS versionNumber, fingerprint FROM category_versions
        WHERE category_id = ${sourceId} AND id >= ${sourceVersionId} ORDER BY version_number`,
    rebase: (database, draft, latest) => {
      const { content, replaced } = mergeCategory(
        readCategoryVersion(database, draft.sourceVersionId),
        JSON.parse(draft.content),
        readCategoryVersion(database, latest.id),
      )
      return {
        proposal: proposeCategory(content),
        replaced: categoryComparison.sectionsOf(replaced),
      }
    },
  },
}
