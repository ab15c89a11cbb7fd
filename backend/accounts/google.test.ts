import { afterEach, beforeEach, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'
import { readIdentity } from './google.ts'

let server: TestServer
beforeEach(() => {
  server = createTestServer({ googleSignIn: 'IMITATED' })
})
afterEach(() => server.close())

const NOTHING_AGREED = {
  termsOfServiceAgreed: false,
  privacyPolicyAgreed: false,
  deferSignupConsent: false,
  desktop: false,
}
const ALL_AGREED = { termsOfServiceAgreed: true, privacyPolicyAgreed: true }

/** As the browser does it: the imitated sign-in returns to the page with a token behind the "#". */
async function signInWithGoogle(email: string, flags: object) {
  const returnTo = 'http://127.0.0.1:8080/desktop-auth/callback'
  const query = new URLSearchParams({ provider: 'google', redirect_to: returnTo, email })
  const redirect = await server.request(`/auth/v1/authorize?${query}`)
  const target = new URL(redirect.headers.get('location') ?? '')
  expect(`${target.origin}${target.pathname}`).toBe(returnTo)
  const token = new URLSearchParams(target.hash.slice(1)).get('access_token')
  const response = await server.request('/api/auth/google/supabase', {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: JSON.stringify({ ...NOTHING_AGREED, ...flags }),
  })
  const cookie = response.headers.get('set-cookie')?.split(';')[0]
  return { status: response.status, body: await response.json(), cookie }
}

test('somebody new is asked for the consents first, then has an account', async () => {
  const first = await signInWithGoogle('Min@example.com', {})
  expect(first.body).toEqual({ user: null, consentRequired: true, desktopSocialAuthToken: null })
  const browser = server.caller(first.cookie)
  const refused = await browser.post('/api/auth/google/complete-consent', NOTHING_AGREED)
  expect(refused.body.code).toBe('CONSENT_REQUIRED')
  const done = await browser.post('/api/auth/google/complete-consent', ALL_AGREED)
  expect(done.body).toMatchObject({ username: 'min@example.com', displayName: 'Min' })
  const again = await browser.post('/api/auth/google/complete-consent', ALL_AGREED)
  expect(again.body.code).toBe('SIGNUP_EXPIRED')

  const second = await signInWithGoogle('min@example.com', {})
  expect(second.body).toMatchObject({
    user: { username: 'min@example.com' },
    consentRequired: false,
  })
  expect((await server.caller(second.cookie).get('/api/auth/me')).status).toBe(200)
})

test('a sign-in in the browser reaches the desktop window by either road, once', async () => {
  const { body, cookie } = await signInWithGoogle('min@example.com', {
    desktop: true,
    deferSignupConsent: true,
  })
  expect(cookie).toBeUndefined()
  const token = body.desktopSocialAuthToken
  const requestId = '0b3d0f0e-5f63-4f3f-9d0e-9f3c1f6a7b11'
  const { post } = server.signedOut
  const consume = async () =>
    (await post('/api/auth/desktop/handoff/consume', { requestId })).body.token
  const publish = async (published: string) =>
    (await post('/api/auth/desktop/handoff/publish', { requestId, token: published })).status

  expect(await consume()).toBeNull()
  expect(await publish('unknown')).toBe(400)
  expect(await publish(token)).toBe(204)
  const polled = await consume()
  expect(polled).toMatch(/^[\w-]{32}$/)
  expect(await consume()).toBeNull()

  const exchange = (value: string) => post('/api/auth/desktop/exchange', { token: value })
  expect((await exchange(polled)).body.username).toBe('min@example.com')
  expect((await exchange(token)).body.code).toBe('DESKTOP_TOKEN_INVALID')
})

test('nobody takes over a waiting window, and a sign-in waits ten minutes at most', async () => {
  const tokenOf = async (email: string) =>
    (await signInWithGoogle(email, { desktop: true, deferSignupConsent: true })).body
      .desktopSocialAuthToken
  const [token, other] = [await tokenOf('min@example.com'), await tokenOf('eve@example.com')]
  const requestId = '0b3d0f0e-5f63-4f3f-9d0e-9f3c1f6a7b11'
  const post = async (step: string, body: object) =>
    (await server.signedOut.post(`/api/auth/desktop/${step}`, { requestId, ...body })).body
  const invalid = { code: 'DESKTOP_TOKEN_INVALID' }
  await post('handoff/publish', { token })
  expect(await post('handoff/publish', { token: other })).toMatchObject(invalid)

  server.wait(10 * 60_000)
  expect(await post('handoff/publish', { token })).toMatchObject(invalid)
  expect(await post('handoff/consume', {})).toEqual({ token: null })
  expect(await post('exchange', { token })).toMatchObject(invalid)
})

test('tokens that the hosted sign-in does not vouch for, and foreign return pages, are refused', async () => {
  const answer = await server.signedOut.post('/api/auth/google/supabase', NOTHING_AGREED)
  expect(answer.body.code).toBe('GOOGLE_TOKEN_INVALID')
  const foreign = await server.request(
    '/auth/v1/authorize?email=a@example.com&redirect_to=https://evil.example/',
  )
  expect(foreign.status).toBe(400)
})

test.each([
  [
    'proved',
    [identity('email', 'eve@example.com'), identity('google', 'Min@example.com')],
    'min@example.com',
  ],
  ['unproved', [identity('google', 'min@example.com', false)], undefined],
  ['of another provider', [identity('email', 'min@example.com')], undefined],
])('an address that is %s', (_name, identities, email) => {
  const user = {
    email: 'victim@example.com',
    app_metadata: { provider: 'email', providers: ['email', 'google'] },
    identities,
  }
  expect(readIdentity(user)?.email).toBe(email)
})

function identity(provider: string, email: string, email_verified = true) {
  return { provider, identity_data: { email, email_verified } }
}
