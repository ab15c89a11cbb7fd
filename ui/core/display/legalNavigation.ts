import { SECURITY_PAGE_PATH } from '../routes/paths.ts'
import { legalPageUrl } from '../routes/siteUrls.ts'

/** The policy pages in order. The labels are translated where they are shown. */
export const LEGAL_NAV_ITEMS = [
  { id: 'security', label: '보안', href: SECURITY_PAGE_PATH },
  { id: 'terms', label: '이용약관', href: legalPageUrl('terms') },
  { id: 'privacy', label: '개인정보처리방침', href: legalPageUrl('privacy') },
  { id: 'refund', label: '환불·해지', href: legalPageUrl('refund') },
] as const

/** The anchor of a section of a policy page, counted from 0. */
export function legalSectionAnchorId(index: number): string {
  return `legal-section-${index + 1}`
}
