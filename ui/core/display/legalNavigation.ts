import { translatedTexts } from '../language/translatedTexts.ts'
import { SECURITY_PAGE_PATH } from '../routes/paths.ts'
import { legalPageUrl } from '../routes/siteUrls.ts'

/** The policy pages, in the order in which they link to each other. */
export const LEGAL_NAV_ITEMS = [
  { id: 'security', href: SECURITY_PAGE_PATH },
  { id: 'terms', href: legalPageUrl('terms') },
  { id: 'privacy', href: legalPageUrl('privacy') },
  { id: 'refund', href: legalPageUrl('refund') },
] as const

export const LEGAL_NAV_LABELS = translatedTexts({
  security: '보안',
  terms: '이용약관',
  privacy: '개인정보처리방침',
  refund: '환불·해지',
})

/** Shared by the policy pages. A source text, translated when shown. */
export const LEGAL_EFFECTIVE_DATE_LABEL = '2026년 6월 1일 시행'

/** The anchor of a section of a policy page, counted from 0. */
export function legalSectionAnchorId(index: number): string {
  return `legal-section-${index + 1}`
}
