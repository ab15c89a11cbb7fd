import type { CategoryContent } from '../../contract/api/categories.ts'
import type { Id, Time } from '../../contract/api/common.ts'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { DraftStatus } from '../../contract/api/drafts.ts'
import { mergeCategory } from '../../contract/merge/mergeCategory.ts'
import { mergeDocument } from '../../contract/merge/mergeDocument.ts'
import type { Merged } from '../../contract/merge/merged.ts'
import type { Change } from '../base/change.ts'
import { later } from '../base/time.ts'
import { readCategoryVersion } from '../content/categories.ts'
import { categoryComparison } from '../content/categoryChanges.ts'
import type { Comparison } from '../content/comparison.ts'
import { documentComparison } from '../content/documentChanges.ts'
import { fromStored, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type DraftKind, type Proposal, proposeCategory, writeProposal } from './proposals.ts'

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
export function rebaseDraft(change: Pick<Change, 'database'>, draftId: Id) {
  const draft = change.database.only<WrittenDraft>`
    SELECT id, kind, source_id AS sourceId, source_version_id AS sourceVersionId,
      updated_at AS updatedAt, status, content
    FROM drafts WHERE id = ${draftId}`
  switch (draft.kind) {
    case 'DOCUMENT':
      return rebase(change, draft, DOCUMENTS)
    case 'CATEGORY':
      return rebase(change, draft, CATEGORIES)
  }
}

function rebase<Content extends object>(
  change: Pick<Change, 'database'>,
  draft: WrittenDraft,
  source: Source<Content>,
) {
  const { database } = change
  const versions = source.versionsFrom(database, draft)
  const latest = versions.at(-1)
  if (!latest || latest.id === draft.sourceVersionId) return
  const written = source.read(draft.content)
  const { content, replaced } = source.merge(
    source.readVersion(database, draft.sourceVersionId),
    written,
    source.readVersion(database, latest.id),
  )
  database.run`
    UPDATE drafts SET source_version_id = ${latest.id}, source_fingerprint = ${latest.fingerprint}
    WHERE id = ${draft.id}`
  // Whoever looks at a request as it was must not decide on this one. It still dates from when it was sent.
  const isRequest = draft.status === 'REVIEW_REQUESTED'
  const updatedAt = isRequest ? later(draft.updatedAt, 1) : draft.updatedAt
  writeProposal(
    change,
    { ...draft, updatedAt, sourceFingerprint: latest.fingerprint },
    source.propose(content),
  )
  const sections = source.comparison.sectionsOf(replaced)
  const findReplaced = replacedVersions(database, source, draft, versions, sections)
  for (const section of sections) {
    const { versionNumber } = findReplaced(section) ?? latest
    database.run`
      INSERT OR REPLACE INTO replaced_sections (draft_id, section, version_number)
      VALUES (${draft.id}, ${section}, ${versionNumber})`
  }
}

/** So many bytes are merged in about half a second, in which nobody else can write. */
const MOST_FOLLOWED = 2_000_000

/**
 * Tells the last version of which the draft replaces something in a section. The draft follows the versions from the
 * first on, because what it replaces of one depends on what it took over before; and only once for all sections,
 * because an old one has many to follow. When they are too long for that, it tells the last that changed the section.
 */
function replacedVersions<Content extends object>(
  database: Reader,
  { comparison, read, readVersion, merge }: Source<Content>,
  draft: WrittenDraft,
  versions: readonly Version[],
  sections: readonly string[],
): (section: string) => Version | undefined {
  const steps = versions.slice(1).map((version, index) => {
    const before = versions[index] ?? version
    const changed = comparison.changedSections(before.fingerprint, version.fingerprint)
    return { before, version, changed }
  })
  const stepsOf = (section: string) => steps.filter(({ changed }) => changed.includes(section))
  // What a single version changed needs no closer look.
  const unclear = new Set(sections.map(stepsOf).flatMap((own) => (own.length > 1 ? own : [])))
  const sizes = [...unclear].map(({ version }) => draft.content.length + version.size)
  if (sizes.reduce((sum, size) => sum + size, 0) > MOST_FOLLOWED) unclear.clear()
  const replaced = new Map<Version, readonly string[]>()
  let content = read(draft.content)
  for (const { before, version } of steps.filter((step) => unclear.has(step))) {
    const step = merge(readVersion(database, before.id), content, readVersion(database, version.id))
    replaced.set(version, comparison.sectionsOf(step.replaced))
    content = step.content
  }
  return (section) => {
    const own = stepsOf(section).map(({ version }) => version)
    return own.findLast((version) => replaced.get(version)?.includes(section)) ?? own.at(-1)
  }
}

/**
 * For a text that was begun before its draft came onto a later version, as in another window: the draft goes back to
 * the one below that text. Tells its fingerprint, or null when it is no version of what the draft changes.
 */
export function returnToVersion(
  { database }: Pick<Change, 'database'>,
  { id, kind, sourceId }: Pick<WrittenDraft, 'id' | 'kind'> & { readonly sourceId: Id | null },
  sourceVersionId: Id,
): string | null {
  if (sourceId === null) return null
  const { versionsFrom } = kind === 'DOCUMENT' ? DOCUMENTS : CATEGORIES
  const [version] = versionsFrom(database, { sourceId, sourceVersionId })
  if (version?.id !== sourceVersionId) return null
  database.run`
    UPDATE drafts SET source_version_id = ${version.id}, source_fingerprint = ${version.fingerprint}
    WHERE id = ${id}`
  // What it replaces there is found when it is opened again.
  database.run`
    DELETE FROM replaced_sections
    WHERE draft_id = ${id} AND version_number > ${version.versionNumber}`
  return version.fingerprint
}

interface WrittenDraft {
  readonly id: Id
  readonly kind: DraftKind
  readonly sourceId: Id
  /** What it was written on. */
  readonly sourceVersionId: Id
  readonly status: DraftStatus
  readonly updatedAt: Time
  readonly content: string
}

interface Version {
  readonly id: Id
  readonly versionNumber: number
  readonly fingerprint: string
  /** In bytes. */
  readonly size: number
}

interface Source<Content extends object> {
  /** From the one that the draft was written on to the latest. */
  readonly versionsFrom: (
    database: Reader,
    draft: Pick<WrittenDraft, 'sourceId' | 'sourceVersionId'>,
  ) => readonly Version[]
  readonly readVersion: (database: Reader, versionId: Id) => Content
  readonly read: (stored: string) => Content
  readonly merge: (base: Content, mine: Content, theirs: Content) => Merged<Content>
  readonly propose: (content: Content) => Proposal
  readonly comparison: Pick<Comparison<Content, string>, 'changedSections' | 'sectionsOf'>
}

const DOCUMENTS: Source<DocumentBodyInput> = {
  versionsFrom: (database, { sourceId, sourceVersionId }) => database.all<Version>`
    SELECT id, version_number AS versionNumber, fingerprint, octet_length(content) AS size
    FROM document_versions
    WHERE document_id = ${sourceId} AND id >= ${sourceVersionId} ORDER BY version_number`,
  readVersion: (database, id) =>
    fromStored(
      database.only<{ content: string }>`
        SELECT content FROM document_versions WHERE id = ${id}`.content,
    ),
  read: fromStored,
  merge: mergeDocument,
  propose: toStored,
  comparison: documentComparison,
}

const CATEGORIES: Source<CategoryContent> = {
  versionsFrom: (database, { sourceId, sourceVersionId }) => database.all<Version>`
    SELECT id, version_number AS versionNumber, fingerprint,
      octet_length(headers) + octet_length(guide_content) AS size
    FROM category_versions
    WHERE category_id = ${sourceId} AND id >= ${sourceVersionId} ORDER BY version_number`,
  readVersion: readCategoryVersion,
  read: (stored) => JSON.parse(stored),
  merge: mergeCategory,
  propose: proposeCategory,
  comparison: categoryComparison,
}
