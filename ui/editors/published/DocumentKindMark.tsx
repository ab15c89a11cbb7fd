import type { DocumentIdentity, DocumentType } from '../../../contract/api/documents.ts'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

const KINDS: Readonly<Record<Exclude<DocumentType, 'API'>, string>> = {
  TEXT: '일반',
  INTERFACE: 'I/F',
}

/** What stands before the title in a row of a tree: the method, or a short word for the kind. */
export function DocumentKindMark({
  documentType,
  method,
}: Pick<DocumentIdentity, 'documentType' | 'method'>) {
  useAppLanguage()
  if (documentType === 'API') return <MethodBadge method={method} />
  return (
    <span className="docs-method-badge docs-method-badge-kind">
      {translate(KINDS[documentType])}
    </span>
  )
}
