import { expect, test } from 'vitest'
import { createTestServer } from '../testing/server.ts'

test('an inquiry is stored and reaches the operator', async () => {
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
  await server.close()
})
