import type { ContactInquiryBody, HomepageVisitBody } from '../../../contract/api/site.ts'
import { publicCall } from '../http/publicCall.ts'

export function submitContactInquiry(body: ContactInquiryBody) {
  return publicCall('POST /api/contact-inquiries', { body })
}

/** Without a progress notice, however long it takes: the visitor has asked for nothing. */
export function recordHomepageVisit(body: HomepageVisitBody) {
  return publicCall('POST /api/homepage-visits', { body }, { progress: 'own' })
}
