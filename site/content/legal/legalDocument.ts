import { BUSINESS_INFO } from '../../../ui/core/settings/businessInfo.ts'

export interface LegalDocument {
  readonly title: string
  readonly linkLabel: string
  readonly badge: string
  readonly subtitle: string
  readonly summary?: readonly { readonly label: string; readonly value: string }[]
  readonly sections: readonly LegalSection[]
}

export interface LegalSection {
  readonly title: string
  readonly paragraphs?: readonly string[]
  readonly bullets?: readonly string[]
}

export const LEGAL_EFFECTIVE_DATE_LABEL = '2026년 6월 1일 시행'

/** The sentences stay whole while a deployment has not named its operator. */
export const OPERATOR = BUSINESS_INFO.companyName || 'Quorvane 운영자'
export const CONTACT_CHANNEL = BUSINESS_INFO.customerEmail || '홈페이지 문의 양식'

export function contactParagraph(subject: string): string {
  return `${subject} 문의는 ${OPERATOR}(${CONTACT_CHANNEL})에서 받습니다.`
}
