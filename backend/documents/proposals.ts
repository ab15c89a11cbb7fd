import type { CategoryContent } from '../../contract/api/categories.ts'
import type { Id, Time } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { later } from '../base/time.ts'
import { categoryComparison } from '../content/categoryChanges.ts'
import { documentComparison } from '../content/documentChanges.ts'
import type { StoredContent } from '../content/stored.ts'
import { list } from '../database/database.ts'

export type DraftKind = 'DOCUMENT' | 'CATEGORY'

/** What a draft proposes, as its columns hold it. */
export type Proposal = Pick<StoredContent, 'title' | 'fingerprint' | 'content'> &
  Partial<Pick<StoredContent, 'documentType' | 'method' | 'endpoint'>>

export function proposeCategory(content: CategoryContent): Proposal {
  return {
    title: content.name,
    fingerprint: categoryComparison.fingerprint(content),
    content: JSON.stringify(content),
  }
}

interface ProposalPlace {
  readonly id: Id
  readonly kind: DraftKind
  /** That of the official version below it; null for a new document. */
  readonly sourceFingerprint: string | null
  /** When somebody last wrote it or decided on it. A new version below a request adds only a millisecond. */
  readonly updatedAt: Time
}

export function writeProposal(
  { database }: Pick<Change, 'database'>,
  draft: ProposalPlace,
  proposal: Proposal,
) {
  database.run`
    UPDATE drafts SET updated_at = ${draft.updatedAt},
      document_type = ${proposal.documentType ?? null},
      method = ${proposal.method ?? null}, endpoint = ${proposal.endpoint ?? null},
      title = ${proposal.title}, fingerprint = ${proposal.fingerprint}, content = ${proposal.content}
    WHERE id = ${draft.id}`
  // Whoever takes over the official text replaces nothing any longer.
  database.run`
    DELETE FROM replaced_sections WHERE draft_id = ${draft.id}
      AND section NOT IN (SELECT value FROM json_each(${list(changedSections({ ...draft, ...proposal }))}))`
}

/** The names of the sections in which a draft differs from the official version below it. */
export function changedSections(
  draft: Pick<ProposalPlace, 'kind' | 'sourceFingerprint'> & Pick<Proposal, 'fingerprint'>,
): readonly string[] {
  if (draft.sourceFingerprint === null) return ['새 문서']
  const comparison = draft.kind === 'DOCUMENT' ? documentComparison : categoryComparison
  return comparison.changedSections(draft.sourceFingerprint, draft.fingerprint)
}

/** The time tells the states of a draft apart, so no two get the same one, whatever the clock does. */
export function nextUpdate({ updatedAt }: Pick<ProposalPlace, 'updatedAt'>, now: Time): Time {
  return now > updatedAt ? now : later(updatedAt, 1)
}
