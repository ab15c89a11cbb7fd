import { expect, test } from 'vitest'
import type { HomepageVisitBody } from '../../contract/api/site.ts'
import { DAY_MS, MINUTE_MS } from '../base/time.ts'
import { createTestServer } from '../testing/server.ts'

test('an inquiry is stored and reaches the operator, or its sender hears that it did not', async () => {
  const server = createTestServer({
    outside: { contactAddress: 'help@example.com', privateAddresses: false },
  })
  const inquiry = {
    inquiryType: 'ENTERPRISE',
    companyName: 'Example',
    contactName: '안나',
    email: 'anna@example.com',
    phone: '',
    teamSize: '',
    message: '도입을 검토하고 있습니다.',
  }
  const send = (changes: object) =>
    server.signedOut.post('/api/contact-inquiries', { ...inquiry, ...changes })
  expect((await send({})).body.delivered).toBe(true)
  expect(server.mails).toMatchObject([{ to: 'help@example.com' }])
  for (const changes of [{ message: ' ' }, { companyName: '' }, { email: 'anna' }]) {
    expect((await send(changes)).body.code).toBe('VALIDATION_FAILED')
  }

  const pages = server.database.reader.count`SELECT page_count FROM pragma_page_count`
  server.database.execute(`PRAGMA max_page_count = ${pages}`)
  const answer = await server.expectFault('full', () => send({ message: 'x'.repeat(20_000) }))
  expect(answer.body).toEqual({
    delivered: false,
    message: '문의를 접수하지 못했습니다. 잠시 후 다시 시도해 주세요.',
  })
  await server.close()
})

test('all networks of a customer leave 500 visits a day, which stay for a year', async () => {
  const server = createTestServer({ limits: true })
  const visit = async (network = 0) => {
    const { post } = server.caller(undefined, `2001:db8:0:${network}::1`)
    return (await post('/api/homepage-visits', VISIT)).status
  }
  const stored = () => server.database.reader.count`SELECT count(*) FROM homepage_visits`
  for (let number = 0; number < 500; number++) {
    await visit(number % 10)
    server.wait(MINUTE_MS)
  }
  expect([await visit(), stored()]).toEqual([429, 500])
  server.wait(364 * DAY_MS)
  expect([await visit(), stored()]).toEqual([204, 501])
  server.wait(DAY_MS)
  expect([await visit(), stored()]).toEqual([204, 2])
  await server.close()
})

const VISIT: HomepageVisitBody = {
  path: '/',
  queryString: '',
  referrer: '',
  pageTitle: '',
  utmSource: '',
  utmMedium: '',
  utmCampaign: '',
  utmContent: '',
  utmTerm: '',
  browserLanguage: 'ko',
  timezone: 'Asia/Seoul',
  screenWidth: null,
  screenHeight: null,
  viewportWidth: null,
  viewportHeight: null,
}
