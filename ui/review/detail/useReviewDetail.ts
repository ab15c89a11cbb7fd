import { useMemo } from 'react'
import type { CategoryVersionDetail } from '../../../contract/api/categories.ts'
import type { DocumentVersionDetail } from '../../../contract/api/documents.ts'
import type { CategoryDraftDetail, DocumentDraftDetail } from '../../../contract/api/drafts.ts'
import { getCategoryVersion } from '../../core/api/categories.ts'
import { getCategoryDraft } from '../../core/api/categoryDrafts.ts'
import { getDocumentDraft } from '../../core/api/documentDrafts.ts'
import { getDocumentVersion } from '../../core/api/documents.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import type { ReviewQueueEntry } from '../entries.ts'
import { failureOf } from '../failureOf.ts'
import { REVIEW_KINDS } from '../kinds.ts'

/** A draft with the version that it is compared with, once that is there. */
export type Proposal =
  | {
      readonly kind: 'documents'
      readonly draft: DocumentDraftDetail
      readonly baseline: DocumentVersionDetail | null
    }
  | {
      readonly kind: 'categories'
      readonly draft: CategoryDraftDetail
      readonly baseline: CategoryVersionDetail | null
    }

export interface ReviewDetail {
  /** The same object as long as the answers are equal. */
  readonly proposal: Proposal | null
  readonly failure: string
  readonly isBaselineLoading: boolean
  readonly baselineFailure: string
  /** Quiet: what is shown stays until the answer differs. */
  readonly reload: () => void
}

interface BaselineRead {
  readonly key: string
  readonly read: (signal: AbortSignal) => Promise<Proposal['baseline']>
}

export function useReviewDetail(entry: ReviewQueueEntry | undefined): ReviewDetail {
  const loaded = useLoaded<Proposal | null>(
    entry?.key ?? null,
    async (signal): Promise<Proposal | null> => {
      const read = entry ? await readDraft(entry, signal) : null
      return JSON.stringify(read) === JSON.stringify(loaded.value) ? loaded.value : read
    },
    null,
  )
  const bare = loaded.value

  // A version never changes, so it is read again only when the draft names another one.
  const wanted = bare && baselineReadOf(bare)
  const baseline = useLoaded(
    wanted?.key ?? null,
    async (signal) => (await wanted?.read(signal)) ?? null,
    null,
  )
  const proposal = useMemo(
    // The baseline's key names its kind, so it is always one of the draft's kind.
    () => bare && ({ ...bare, baseline: baseline.value } as Proposal),
    [bare, baseline.value],
  )

  return {
    proposal,
    failure: entry ? failureOf(loaded, REVIEW_KINDS[entry.kind].detailFailure) : '',
    isBaselineLoading: baseline.isLoading && !baseline.isLoaded,
    baselineFailure: baseline.isLoaded
      ? ''
      : failureOf(baseline, '비교 기준 버전을 불러오지 못했습니다.'),
    reload: () => {
      loaded.reload()
      if (baseline.failure !== null) baseline.reload()
    },
  }
}

async function readDraft(
  { kind, draft }: ReviewQueueEntry,
  signal: AbortSignal,
): Promise<Proposal> {
  const options = { signal, fresh: true }
  return kind === 'documents'
    ? { kind, draft: await getDocumentDraft(draft.id, options), baseline: null }
    : { kind, draft: await getCategoryDraft(draft.id, options), baseline: null }
}

/** None for a new document, and where the source was deleted. */
function baselineReadOf({ kind, draft }: Proposal): BaselineRead | null {
  const sourceId = kind === 'documents' ? draft.sourceDocumentId : draft.sourceCategoryId
  const versionId = draft.reviewBaselineVersionId
  if (sourceId === null || versionId === null) return null
  return {
    key: `${kind}:${sourceId}:${versionId}`,
    read: (signal) =>
      kind === 'documents'
        ? getDocumentVersion(sourceId, versionId, { signal })
        : getCategoryVersion(draft.workspaceId, sourceId, versionId, { signal }),
  }
}
