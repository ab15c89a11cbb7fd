import type { DocumentIdentity } from '../../../contract/api/documents.ts'
import { Badge } from '../../core/components/Badge.tsx'
import {
  documentStatusLabel,
  documentTypeLabel,
  draftReviewStateLabel,
  isNonDraftStatus,
} from '../../core/display/documentLabels.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindBadge } from './DocumentKindBadge.tsx'
import { DocumentStrip } from './DocumentStrip.tsx'
import { documentStatusTone, draftStatusTone } from './statusBadges.ts'
import type { ViewerStrip } from './stripInputs.ts'

interface DocumentViewerHeaderProps {
  readonly strip: ViewerStrip
  readonly document: DocumentIdentity
}

/** The strip of a document or draft that is read in its workspace. */
export function DocumentViewerHeader({ strip, document }: DocumentViewerHeaderProps) {
  useAppLanguage()
  const { title, documentType, method } = document
  return (
    <DocumentStrip
      crumbs={[
        translate('워크스페이스::one'),
        strip.workspaceName,
        documentTypeLabel(documentType),
      ]}
      title={title}
      badges={
        <>
          <DocumentKindBadge
            documentType={documentType}
            method={method}
            className="docs-strip-kind"
          />
          <StatusBadge key={strip.draftStatus ?? strip.status} {...strip} />
        </>
      }
      byline={strip.byline}
      message={strip.message}
      reviewComment={strip.reviewComment}
      replacedSections={strip.replacedSections}
      actions={strip.actions}
    />
  )
}

function StatusBadge({ status, draftStatus }: Pick<ViewerStrip, 'status' | 'draftStatus'>) {
  useAppLanguage()
  if (draftStatus === null && !isNonDraftStatus(status)) return null
  const isConfirmed = draftStatus ? draftStatus === 'MERGED' : status === 'PUBLISHED'
  const tone = draftStatus ? draftStatusTone(draftStatus) : documentStatusTone(status)
  return (
    <Badge tone={tone} className={isConfirmed ? 'ui-status-confirm' : undefined}>
      {draftStatus ? draftReviewStateLabel(draftStatus) : documentStatusLabel(status)}
    </Badge>
  )
}
