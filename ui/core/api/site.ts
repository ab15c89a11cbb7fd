import type {
  ContactInquiryAnswer,
  ContactInquiryBody,
  HomepageVisitBody,
} from '../../../contract/api/site.ts'
import { sendPublicRequest } from '../http/publicClient.ts'
import { write } from './write.ts'

export function submitContactInquiry(inquiry: ContactInquiryBody): Promise<ContactInquiryAnswer> {
  return write('POST', '/api/contact-inquiries', inquiry)
}

/** Without a progress notice, however long it takes: the visitor has asked for nothing. */
export async function recordHomepageVisit(visit: HomepageVisitBody): Promise<void> {
  await sendPublicRequest('/api/homepage-visits', { method: 'POST', body: JSON.stringify(visit) })
}
