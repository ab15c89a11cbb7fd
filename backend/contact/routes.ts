import { z } from 'zod'
import type {
  ContactInquiryAnswer,
  ContactInquiryBody,
  HomepageVisitBody,
} from '../../contract/api/site.ts'
import { type Change, changeData } from '../base/change.ts'
import { countOne } from '../base/limits.ts'
import { DAY_MS, later } from '../base/time.ts'
import { anyone } from '../http/access.ts'
import { customerOf } from '../http/callerAddress.ts'
import { isEmail } from '../http/input.ts'
import { route } from '../http/route.ts'

const INQUIRIES = { name: 'contact inquiries', most: 5, seconds: 600 }
const VISITS = { name: 'homepage visits', most: 60, seconds: 60 }
const VISITS_A_DAY = { name: 'homepage visits a day', most: 500, seconds: 24 * 60 * 60 }
const VISIT_LIFE_MS = 365 * DAY_MS

const line = z.string().trim().max(500)
/** A long address is no reason to lose the visit. */
const visitText = z.string().transform((text) => text.slice(0, 2000))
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
    prepare: async ({ body, request, services }) => {
      await countOne(services.limits, INQUIRIES, request.network)
      try {
        await changeData(services, (change) => keepInquiry(change, body))
        return true
      } catch (error) {
        services.log('Inquiry not stored', error)
        return false
      }
    },
    run: (_, delivered): ContactInquiryAnswer => ({
      delivered,
      message: delivered
        ? '문의가 접수되었습니다. 입력하신 이메일로 답변드리겠습니다.'
        : '문의를 접수하지 못했습니다. 잠시 후 다시 시도해 주세요.',
    }),
  }),

  route('POST /api/homepage-visits', anyone, {
    body: z.object({
      path: visitText,
      queryString: visitText,
      referrer: visitText,
      pageTitle: visitText,
      utmSource: visitText,
      utmMedium: visitText,
      utmCampaign: visitText,
      utmContent: visitText,
      utmTerm: visitText,
      browserLanguage: visitText,
      timezone: visitText,
      screenWidth: pixels,
      screenHeight: pixels,
      viewportWidth: pixels,
      viewportHeight: pixels,
    }),
    prepare: async ({ services: { limits }, request }) => {
      await countOne(limits, VISITS, request.network)
      await countOne(limits, VISITS_A_DAY, customerOf(request.network))
    },
    run: (call) => keepVisit(call, call.body),
  }),
]

function keepVisit({ database, now }: Change, visit: HomepageVisitBody) {
  database.run`
    INSERT INTO homepage_visits (visit, created_at) VALUES (${JSON.stringify(visit)}, ${now})`
  // Only the oldest rows are looked at, so that no visit reads through a whole year.
  database.run`
    DELETE FROM homepage_visits WHERE created_at < ${later(now, -VISIT_LIFE_MS)}
      AND id IN (SELECT id FROM homepage_visits ORDER BY id LIMIT 1000)`
}

function keepInquiry({ database, now, send }: Change, inquiry: ContactInquiryBody) {
  database.run`
    INSERT INTO contact_inquiries (inquiry, created_at) VALUES (${JSON.stringify(inquiry)}, ${now})`
  const { inquiryType, companyName, contactName, email, phone, teamSize, message } = inquiry
  send.mailToOperator({
    subject: `Inquiry (${inquiryType}): ${companyName}`,
    text: `${message}\n\n${contactName} <${email}>\n${phone}\n${teamSize}`,
  })
}
