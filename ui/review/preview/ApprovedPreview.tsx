import { memo } from 'react'
import type { Proposal } from '../detail/useReviewDetail.ts'
import { ApprovedCategoryPreview } from './ApprovedCategoryPreview.tsx'
import { ApprovedDocumentPreview } from './ApprovedDocumentPreview.tsx'

/** What the approval will make official. Typing elsewhere on the page does not compare anew. */
export const ApprovedPreview = memo(function ApprovedPreview({
  proposal,
}: {
  readonly proposal: Proposal
}) {
  return proposal.kind === 'documents' ? (
    <ApprovedDocumentPreview draft={proposal.draft} baseline={proposal.baseline} />
  ) : (
    <ApprovedCategoryPreview draft={proposal.draft} baseline={proposal.baseline} />
  )
})
