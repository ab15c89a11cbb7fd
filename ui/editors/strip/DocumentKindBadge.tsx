import type { DocumentType } from '../../../contract/api/documents.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { documentTypeLabel } from '../../core/display/documentLabels.ts'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

interface DocumentKindBadgeProps {
  readonly documentType: DocumentType
  readonly method?: string | null
  readonly className?: string
}

/** The method of an API document; without one, and for the others, the name of the kind. */
export function DocumentKindBadge({ documentType, method, className }: DocumentKindBadgeProps) {
  useAppLanguage()
  if (documentType === 'API' && method) return <MethodBadge method={method} size="detail" />
  return <Badge className={className}>{documentTypeLabel(documentType)}</Badge>
}
