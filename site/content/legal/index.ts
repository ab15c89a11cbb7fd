import type { LegalDocumentId } from '../../../contract/routes/paths.ts'
import type { LegalDocument } from './legalDocument.ts'
import { PRIVACY } from './privacy.ts'
import { REFUND } from './refund.ts'
import { TERMS } from './terms.ts'

export const LEGAL_DOCUMENTS: Readonly<Record<LegalDocumentId, LegalDocument>> = {
  terms: TERMS,
  privacy: PRIVACY,
  refund: REFUND,
}
