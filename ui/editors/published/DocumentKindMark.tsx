import type { DocumentIdentity } from '../../../contract/api/documents.ts'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

/** What stands before the title in a row of a tree: the method, or a short word for the kind. */
export function DocumentKindMark({
  documentType,
  method,
}: Pick<DocumentIdentity, 'documentType' | 'method'>) {
  useAppLanguage()
  if (documentType === 'API') return <MethodBadge method={method} />
  return (
    <span className="docs-method-badge docs-method-badge-kind">
      {documentType === 'TEXT' ? translate('일반') : 'I/F'}
    </span>
  )
}
