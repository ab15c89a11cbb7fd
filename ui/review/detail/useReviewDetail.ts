import { useMemo } from 'react'
import type { CategoryVersionDetail } from '../../../contract/api/categories.ts'
import type { DocumentVersionDetail } from '../../../contract/api/documents.ts'
import { getCategoryVersion } from '../../core/api/categories.ts'
import { getDocumentVersion } from '../../core/api/documents.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import type { ReviewQueueEntry, ReviewRequest } from '../entries.ts'
import { failureOf } from '../failureOf.ts'
import { REVIEW_KINDS } from '../kinds.ts'
import { readRequest } from '../readRequest.ts'

/** A draft with the version that it is compared with, once that is there. */
export type Proposal =
  | (Extract<ReviewRequest, { kind: 'documents' }> & {
      readonly baseline: DocumentVersionDetail | null
    })
  | (Extract<ReviewRequest, { kind: 'categories' }> & {
      readonly baseline: CategoryVersionDetail | null
    })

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
  const loaded = useLoaded<ReviewRequest | null>(
    entry?.key ?? null,
    async (signal): Promise<ReviewRequest | null> => {
      const read = entry && (await readRequest({ kind: entry.kind, id: entry.draft.id }, signal))
      // What was submitted stays until the lists know that it no longer waits.
      const isNews = read && JSON.stringify(read) !== JSON.stringify(loaded.value)
      return isNews ? read : loaded.value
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

/** None for a new document, and where the source was deleted. */
function baselineReadOf({ kind, draft }: ReviewRequest): BaselineRead | null {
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
