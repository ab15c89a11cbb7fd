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

export type InquiryKind = 'enterprise' | 'error-report'

/** In Korean. */
interface InquiryTexts {
  readonly eyebrow: string
  readonly title: string
  readonly description: string
  readonly checkpoints: readonly string[]
  readonly messagePlaceholder: string
  readonly submitButtonLabel: string
  readonly checkpointsLabel: string
  /** A line each. */
  readonly footerNote: readonly string[]
}

/** What a caller says in its own words. */
export interface InquiryPresentation extends Partial<InquiryTexts> {
  readonly contextNote?: string
  /** Put before the user's message. */
  readonly submitMessagePrefix?: string
}

interface InquiryKindRecord extends InquiryTexts, Pick<ContactInquiryBody, 'inquiryType'> {
  /** What follows the first answer. */
  readonly nextSteps?: string
}

const COMMON_TEXTS = {
  submitButtonLabel: '문의 메일 보내기',
  checkpointsLabel: '문의에 포함하면 좋은 내용',
  footerNote: [
    '입력한 이메일로 회신드립니다.',
    '문의 범위와 일정이 정해져 있다면 함께 적어 주세요.',
  ],
}

export const INQUIRY_KINDS: Readonly<Record<InquiryKind, InquiryKindRecord>> = {
  enterprise: {
    ...COMMON_TEXTS,
    inquiryType: 'ENTERPRISE',
    eyebrow: '기업 도입',
    title: '엔터프라이즈 도입 문의',
    description: '보안 검토, 도입 범위나 계약 협의가 필요하면 알려주세요.',
    checkpoints: ['도입 목적과 운영 환경', '예상 사용자 수와 부서 범위', '필요한 보안·계약 검토'],
    messagePlaceholder:
      '예: 3개 부서 40명이 쓰려고 합니다. 기존 문서 200건을 옮기고 접근 기록 보관을 확인하고 싶습니다.',
    nextSteps: '검토 후 파일럿 진행 방법과 다음 단계를 안내해 드립니다.',
  },
  'error-report': {
    ...COMMON_TEXTS,
    inquiryType: 'BILLING_ADD_ON',
    eyebrow: '오류 문의',
    title: '오류 문의',
    description: '오류나 평소와 다른 동작을 알려주세요. 화면 정보와 함께 확인하겠습니다.',
    checkpoints: ['발생한 화면과 작업', '오류 메시지 또는 캡처', '재현 가능한 순서'],
    messagePlaceholder:
      '예: 문서에서 저장을 누르면 저장이 끝나지 않습니다. 같은 순서로 두 번 재현했습니다.',
  },
}

export const DEFAULT_INQUIRY_KINDS: readonly InquiryKind[] = ['enterprise']

export interface InquiryFormValues extends Omit<ContactInquiryBody, 'inquiryType'> {
  readonly inquiryKind: InquiryKind
}

export function createInquiryForm(
  inquiryKind: InquiryKind,
  initialValues: Partial<Omit<InquiryFormValues, 'inquiryKind'>> = {},
): InquiryFormValues {
  const empty = {
    companyName: '',
    contactName: '',
    email: '',
    phone: '',
    teamSize: '',
    message: '',
  }
  return { ...empty, ...initialValues, inquiryKind }
}

/** The sentence about the first wrong field, in Korean. */
export function findInquiryFault(values: InquiryFormValues) {
  if (!values.companyName.trim()) return '회사 또는 팀 이름을 입력해 주세요.'
  if (!values.contactName.trim()) return '담당자 이름을 입력해 주세요.'
  if (!isEmailAddress(values.email.trim())) return '회신받을 이메일을 정확히 입력해 주세요.'
  return values.message.trim() ? null : '문의 내용을 입력해 주세요.'
}

export function toInquiry(values: InquiryFormValues, prefix = ''): ContactInquiryBody {
  return {
    inquiryType: INQUIRY_KINDS[values.inquiryKind].inquiryType,
    companyName: values.companyName.trim(),
    contactName: values.contactName.trim(),
    email: values.email.trim().toLowerCase(),
    phone: values.phone.trim(),
    teamSize: values.teamSize.trim(),
    message: [prefix.trim(), values.message.trim()].filter(Boolean).join('\n\n'),
  }
}
