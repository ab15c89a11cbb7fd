import type {
  ContactInquiryAnswer,
  ContactInquiryBody,
  HomepageVisitBody,
} from '../../../contract/api/site.ts'
import { publicRequest } from '../http/publicClient.ts'
import { write } from './write.ts'

export function submitContactInquiry(inquiry: ContactInquiryBody): Promise<ContactInquiryAnswer> {
  return write('POST', '/api/contact-inquiries', inquiry)
}

export function recordHomepageVisit(visit: HomepageVisitBody): Promise<void> {
  return publicRequest('/api/homepage-visits', { method: 'POST', body: JSON.stringify(visit) })
}
