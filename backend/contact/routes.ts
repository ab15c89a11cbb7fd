import { z } from 'zod'
import type { ContactInquiryAnswer } from '../../contract/api/site.ts'
import { anyone } from '../base/access.ts'
import { isEmail } from '../base/input.ts'
import { route } from '../base/route.ts'

const INQUIRIES = { name: 'contact inquiries', most: 5, seconds: 600 }
const VISITS = { name: 'homepage visits', most: 60, seconds: 60 }

const line = z.string().trim().max(500)
const pixels = z.number().int().nonnegative().nullable()

export const contactRoutes = [
  route('POST /api/contact-inquiries', anyone, {
    body: z.object({
      inquiryType: z.enum(['ENTERPRISE', 'BILLING_ADD_ON']),
      companyName: line.min(1),
      contactName: line.min(1),
      email: z.string().trim().refine(isEmail),
      phone: line,
      teamSize: line,
      message: z.string().trim().min(1).max(20_000),
    }),
    run: ({ body, database, now, request, send, services }): ContactInquiryAnswer => {
      services.limits.take(INQUIRIES, request.address)
      database.run`
        INSERT INTO contact_inquiries (inquiry, created_at) VALUES (${JSON.stringify(body)}, ${now})`
      send.mailToOperator({
        subject: `Inquiry (${body.inquiryType}): ${body.companyName}`,
        text: `${body.message}\n\n${body.contactName} <${body.email}>\n${body.phone}\n${body.teamSize}`,
      })
      return {
        delivered: true,
        message: '문의가 접수되었습니다. 입력하신 이메일로 답변드리겠습니다.',
      }
    },
  }),

  route('POST /api/homepage-visits', anyone, {
    body: z.object({
      path: z.string().max(2000),
      queryString: z.string().max(2000),
      referrer: z.string().max(2000),
      pageTitle: line,
      utmSource: line,
      utmMedium: line,
      utmCampaign: line,
      utmContent: line,
      utmTerm: line,
      browserLanguage: line,
      timezone: line,
      screenWidth: pixels,
      screenHeight: pixels,
      viewportWidth: pixels,
      viewportHeight: pixels,
    }),
    run: ({ body, database, now, request, services }) => {
      services.limits.take(VISITS, request.address)
      database.run`
        INSERT INTO homepage_visits (visit, created_at) VALUES (${JSON.stringify(body)}, ${now})`
    },
  }),
]
