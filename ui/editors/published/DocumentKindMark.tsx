import type { DocumentIdentity, DocumentType } from '../../../contract/api/documents.ts'
import { KindBadge, MethodBadge, type MethodBadgeSize } from '../../core/display/MethodBadge.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

const KINDS: Readonly<Record<Exclude<DocumentType, 'API'>, string>> = {
  TEXT: '일반',
  INTERFACE: 'I/F',
}

/** What stands before the title of a document in a list: the method, or a short word for the kind. */
export function DocumentKindMark({
  documentType,
  method,
  size,
}: Pick<DocumentIdentity, 'documentType' | 'method'> & { readonly size?: MethodBadgeSize }) {
  useAppLanguage()
  if (documentType === 'API') return <MethodBadge method={method} size={size} />
  return <KindBadge size={size}>{translate(KINDS[documentType])}</KindBadge>
}
