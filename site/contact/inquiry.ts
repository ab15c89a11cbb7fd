import type { ContactInquiryBody } from '../../contract/api/site.ts'
import { isEmailAddress } from '../../ui/core/emailAddress.ts'
import type { SiteTranslator } from '../language/siteTranslator.ts'

export const CONTACT_TOPICS = {
  service: { label: '서비스 이용·도입', apiType: 'ENTERPRISE', marker: '[홈페이지 메일 문의]' },
  error: { label: '오류 제보', apiType: 'BILLING_ADD_ON', marker: '[오류 문의]' },
} as const

export interface ContactFormValues {
  readonly name: string
  readonly email: string
  readonly company: string
  readonly topic: keyof typeof CONTACT_TOPICS
  readonly message: string
}

export const EMPTY_CONTACT_FORM: ContactFormValues = {
  name: '',
  email: '',
  company: '',
  topic: 'service',
  message: '',
}

/** The first wrong field, with its sentence in Korean. */
export function findContactFault({ name, email, message }: ContactFormValues) {
  if (!name.trim()) return { field: 'name', text: '이름을 입력해 주세요.' } as const
  if (!isEmailAddress(email.trim())) {
    return { field: 'email', text: '회신받을 이메일을 정확히 입력해 주세요.' } as const
  }
  return message.trim() ? null : ({ field: 'message', text: '문의 내용을 입력해 주세요.' } as const)
}

export function toContactInquiry(values: ContactFormValues, t: SiteTranslator): ContactInquiryBody {
  const { label, apiType, marker } = CONTACT_TOPICS[values.topic]
  return {
    inquiryType: apiType,
    companyName: values.company.trim() || t('개인 문의'),
    contactName: values.name.trim(),
    email: values.email.trim().toLowerCase(),
    phone: '',
    teamSize: '',
    message: `${t(marker)}\n${t('문의 유형')}: ${t(label)}\n\n${values.message.trim()}`,
  }
}

export type ReportValues = Omit<ContactInquiryBody, 'inquiryType' | 'teamSize'>

/** The sentence about the first wrong field, in Korean. */
export function findReportFault({ companyName, contactName, email, message }: ReportValues) {
  if (!companyName.trim()) return '회사 또는 팀 이름을 입력해 주세요.'
  if (!contactName.trim()) return '담당자 이름을 입력해 주세요.'
  if (!isEmailAddress(email.trim())) return '회신받을 이메일을 정확히 입력해 주세요.'
  return message.trim() ? null : '문의 내용을 입력해 주세요.'
}

export function toReportInquiry(values: ReportValues, prefix: string): ContactInquiryBody {
  return {
    inquiryType: CONTACT_TOPICS.error.apiType,
    companyName: values.companyName.trim(),
    contactName: values.contactName.trim(),
    email: values.email.trim().toLowerCase(),
    phone: values.phone.trim(),
    teamSize: '',
    message: [prefix.trim(), values.message.trim()].filter(Boolean).join('\n\n'),
  }
}
