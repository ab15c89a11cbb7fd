import crypto from 'node:crypto'
import { syncBuiltinESMExports } from 'node:module'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
beforeEach(() => {
  server = createTestServer()
})
afterEach(() => server.close())

const registration = (code: string, changes: object = {}) => ({
  username: ' Anna@Example.com ',
  displayName: '',
  password: 'correct horse',
  emailVerificationCode: code,
  termsOfServiceAgreed: true,
  privacyPolicyAgreed: true,
  onboarding: {
    personalWorkspaceName: '안나의 공간',
    createTeamWorkspace: false,
    teamWorkspaceName: '',
    teamXmlEnabled: false,
  },
  ...changes,
})

async function mailedCode(path: string, username: string): Promise<string> {
  expect((await server.signedOut.post(path, { username })).status).toBe(204)
  return /\d{6}/.exec(server.mails.at(-1)?.text ?? '')?.[0] ?? ''
}

async function signUp() {
  const code = await mailedCode('/api/auth/register/email-code', 'anna@example.com')
  const answer = await server.signedOut.post('/api/auth/register', registration(code))
  expect(answer.status).toBe(200)
  return server.caller(answer.headers.get('set-cookie')?.split(';')[0])
}

test('a mailed code opens an account with a personal and a sample workspace', async () => {
  const anna = await signUp()
  const workspaces = (await anna.get('/api/workspaces')).body
  expect(workspaces).toMatchObject([
    { name: '안나의 공간', scope: 'PERSONAL', sampleWorkspace: false, currentUserRole: 'ADMIN' },
    { name: '샘플 워크스페이스', sampleWorkspace: true },
  ])
  expect((await anna.get('/api/auth/me')).body).toEqual({
    id: workspaces[0].ownerUserId,
    username: 'anna@example.com',
    displayName: 'anna',
    demoMode: false,
  })
  const again = await server.signedOut.post('/api/auth/register/email-code', {
    username: 'ANNA@example.com',
  })
  expect([again.status, again.body.code]).toEqual([409, 'EMAIL_TAKEN'])
})

test.each([
  ['PASSWORD_TOO_SHORT', { password: 'seven77' }],
  ['NAME_TOO_LONG', { displayName: 'x'.repeat(121) }],
  ['CONSENT_REQUIRED', { privacyPolicyAgreed: false }],
  ['INVALID_EMAIL', { username: 'anna@localhost' }],
  ['EMAIL_CODE_INVALID', { emailVerificationCode: 'xxxxxx' }],
  ['EMAIL_CODE_EXPIRED', { username: 'other@example.com' }],
  ['VALIDATION_FAILED', { onboarding: 'none' }],
])('sign-up answers %s and creates nothing', async (expected, changes) => {
  const code = await mailedCode('/api/auth/register/email-code', 'anna@example.com')
  const { status, body } = await server.signedOut.post(
    '/api/auth/register',
    registration(code, changes),
  )
  expect([status, body.code]).toEqual([400, expected])
  expect(server.database.reader.count`SELECT count(*) FROM accounts`).toBe(0)
})

test('a code is dead after ten minutes, and when the same network asked for another', async () => {
  const register = async (text: string) =>
    (await server.signedOut.post('/api/auth/register', registration(text))).body.code
  const code = await mailedCode('/api/auth/register/email-code', 'anna@example.com')
  const next = await mailedCode('/api/auth/register/email-code', 'anna@example.com')
  expect(await register(code)).toBe('EMAIL_CODE_INVALID')
  server.wait(10 * 60 * 1000)
  expect(await register(next)).toBe('EMAIL_CODE_EXPIRED')
})

test('whoever knows an address has ten guesses a day, and keeps its owner from nothing', async () => {
  await server.close()
  server = createTestServer({ limits: true })
  const username = 'anna@example.com'
  const stranger = server.caller(undefined, '198.51.100.1')
  const attack = async (askPath: string, guessPath: string) => {
    await stranger.post(askPath, { username })
    const guess = { ...registration('wrong'), newPassword: 'stolen for good' }
    const answers = Array.from({ length: 12 }, () => stranger.post(guessPath, guess))
    return (await Promise.all(answers)).filter(({ status }) => status === 400).length
  }
  let networks = 0
  const elsewhere = () => server.caller(undefined, `203.0.113.${++networks}`)

  const signUpPaths = ['/api/auth/register/email-code', '/api/auth/register'] as const
  const code = await mailedCode(signUpPaths[0], username)
  expect(await attack(...signUpPaths)).toBe(10)
  expect((await elsewhere().post(signUpPaths[1], registration(code))).status).toBe(200)

  const path = '/api/auth/reset-password'
  for (let hour = 0; hour < 20; hour += 5) {
    const verify = {
      username,
      emailVerificationCode: await mailedCode(`${path}/email-code`, username),
    }
    expect(await attack(`${path}/email-code`, `${path}/verify-code`)).toBe(0)
    expect((await elsewhere().post(`${path}/verify-code`, verify)).status).toBe(204)
    server.wait(10 * 60_000)
    expect(await attack(`${path}/email-code`, path)).toBe(0)
    const reset = { ...verify, newPassword: 'battery staple' }
    expect((await elsewhere().post(path, reset)).status).toBe(204)
    server.wait(5 * 60 * 60_000)
  }
})

test('of many wrong codes at once none costs the hash of a password, and ten count', async () => {
  await server.close()
  server = createTestServer({ limits: true })
  const derive = vi.spyOn(crypto, 'scrypt')
  syncBuiltinESMExports()
  onTestFinished(() => {
    derive.mockRestore()
    syncBuiltinESMExports()
  })
  const { post } = server.signedOut
  const codes = async (answers: Promise<{ body: { code: string } }>[]) =>
    (await Promise.all(answers)).map(({ body }) => body.code).sort()
  const expected = [...Array(10).fill('EMAIL_CODE_INVALID'), ...Array(2).fill('TOO_MANY_REQUESTS')]

  await mailedCode('/api/auth/register/email-code', 'anna@example.com')
  const register = () => post('/api/auth/register', registration('wrong'))
  expect(await codes(Array.from({ length: 12 }, register))).toEqual(expected)

  const { username } = (await (await server.person('ben')).get('/api/auth/me')).body
  await mailedCode('/api/auth/reset-password/email-code', username)
  const body = { username, emailVerificationCode: 'wrong', newPassword: 'battery staple' }
  const reset = () => post('/api/auth/reset-password', body)
  expect(await codes(Array.from({ length: 12 }, reset))).toEqual(expected)
  expect(derive).not.toHaveBeenCalled()
})

test('a new password ends every session, and only it signs in', async () => {
  const anna = await signUp()
  const username = 'anna@example.com'
  const emailVerificationCode = await mailedCode('/api/auth/reset-password/email-code', username)
  const verify = { username, emailVerificationCode }
  expect((await server.signedOut.post('/api/auth/reset-password/verify-code', verify)).status).toBe(
    204,
  )
  server.wait(20 * 60 * 1000)
  const reset = { ...verify, newPassword: 'battery staple' }
  expect((await server.signedOut.post('/api/auth/reset-password', reset)).status).toBe(204)
  expect((await server.signedOut.post('/api/auth/reset-password', reset)).status).toBe(400)

  expect((await anna.get('/api/auth/me')).status).toBe(401)
  const login = (password: string) =>
    server.signedOut.post('/api/auth/login', { username, password })
  expect((await login('correct horse')).body.code).toBe('INVALID_CREDENTIALS')
  const { status, headers } = await login('battery staple')
  expect(status).toBe(200)
  expect(headers.get('set-cookie')).toMatch(
    /^quorvane_session=[\w-]{43}; Max-Age=2592000; Path=\/; HttpOnly; SameSite=Lax$/,
  )
})

test('a password is reset only with its own code, and nobody else notices', async () => {
  const { post } = server.signedOut
  const [anna, ben] = [await signUp(), await server.person('ben')]
  const ask = async (username: string) => ({
    username,
    emailVerificationCode: await mailedCode('/api/auth/reset-password/email-code', username),
    newPassword: 'battery staple',
  })
  await server.person('cho')
  const [annas, bens, chos] = [
    await ask('anna@example.com'),
    await ask('ben@example.com'),
    await ask('cho@example.com'),
  ]
  const [verify, reset] = ['/api/auth/reset-password/verify-code', '/api/auth/reset-password']
  for (const path of [verify, reset]) {
    const guess = { ...annas, emailVerificationCode: 'guess' }
    expect((await post(path, guess)).body.code).toBe('EMAIL_CODE_INVALID')
  }
  expect((await anna.get('/api/auth/me')).status).toBe(200)

  expect((await post(reset, annas)).status).toBe(204)
  expect((await ben.get('/api/auth/me')).status).toBe(200)
  const asBen = { username: bens.username, password: annas.newPassword }
  expect((await post('/api/auth/login', asBen)).body.code).toBe('INVALID_CREDENTIALS')
  expect((await post(verify, bens)).status).toBe(204)
  server.wait(10 * 60_000)
  expect((await post(verify, chos)).body.code).toBe('EMAIL_CODE_EXPIRED')
})

test('a password that is replaced while it is being checked signs nobody in', async () => {
  await signUp()
  const { takeTurn } = server.database
  // The sign-in asks for its turn to write when the check is done.
  vi.spyOn(server.database, 'takeTurn').mockImplementationOnce((work) => {
    server.database.execute("UPDATE accounts SET password_hash = 'replaced'")
    return takeTurn(work)
  })
  const login = { username: 'anna@example.com', password: 'correct horse' }
  expect((await server.signedOut.post('/api/auth/login', login)).body.code).toBe(
    'INVALID_CREDENTIALS',
  )
})

test('a session renews its cookie once a day, ends after thirty idle days and with the sign-out', async () => {
  const anna = await server.person('anna')
  expect((await anna.get('/api/auth/me')).headers.get('set-cookie')).toBeNull()
  server.wait(25 * 60 * 60 * 1000)
  const calls = await Promise.all([1, 2, 3].map(() => anna.get('/api/auth/me')))
  const cookies = calls.flatMap(({ headers }) => headers.get('set-cookie') ?? [])
  expect(cookies).toEqual([expect.stringContaining(anna.cookie)])
  server.wait(31 * 24 * 60 * 60 * 1000)
  expect((await anna.get('/api/auth/me')).status).toBe(401)

  const [ben, cho] = [await server.person('ben'), await server.person('cho')]
  expect((await ben.post('/api/auth/logout')).headers.get('set-cookie')).toContain('Max-Age=0')
  expect((await ben.get('/api/auth/me')).status).toBe(401)
  expect((await cho.get('/api/auth/me')).status).toBe(200)
  expect((await ben.post('/api/auth/logout')).status).toBe(204)
})

test('a read that renews the session does not wait for whoever writes', async () => {
  const anna = await server.person('anna')
  const days = (count: number) => server.wait(count * 24 * 60 * 60 * 1000)
  days(20)
  const cookies = await server.database.takeTurn(async () => {
    const calls = [await anna.get('/api/auth/me'), await anna.get('/api/auth/me')]
    return calls.map(({ headers }) => headers.get('set-cookie'))
  })
  expect(cookies).toEqual([expect.stringContaining(anna.cookie), null])
  await server.database.takeTurn(() => days(20))
  expect((await anna.get('/api/auth/me')).status).toBe(200)
})

test('guessing passwords is slowed down, also when many tries come at once', async () => {
  await server.close()
  server = createTestServer({ limits: true })
  await server.person('anna')
  const login = () =>
    server.signedOut.post('/api/auth/login', { username: 'anna@example.com', password: 'guess' })
  const answers = await Promise.all(Array.from({ length: 12 }, login))
  expect(answers.map(({ status }) => status).sort()).toEqual([...Array(10).fill(400), 429, 429])
  const refused = answers.find(({ status }) => status === 429)
  expect(refused?.headers.get('retry-after')).toBe('600')

  server.setClockBack(23 * 60 * 60_000)
  server.wait(10 * 60_000)
  expect((await login()).body.code).toBe('INVALID_CREDENTIALS')
})

test.each([
  ['wrong passwords', '/api/auth/login', { password: 'guess' }, 10],
  ['requests for codes', '/api/auth/reset-password/email-code', {}, 5],
])('%s from elsewhere lock nobody out where they sign in', async (_, path, body, most) => {
  await server.close()
  server = createTestServer({ limits: true })
  await signUp()
  server.wait(60 * 60_000)
  const username = 'anna@example.com'
  const [home, office] = ['203.0.113.1', '203.0.113.2'].map((address) =>
    server.caller(undefined, address),
  )
  const tries = async ({ post } = server.caller(undefined, '2001:db8::1')) => {
    const answers = Array.from({ length: 12 }, () => post(path, { username, ...body }))
    return (await Promise.all(answers)).filter(({ status }) => status !== 429).length
  }
  for (const place of [home, office]) {
    const login = { username, password: 'correct horse' }
    expect((await place?.post('/api/auth/login', login))?.status).toBe(200)
  }
  expect([await tries(), await tries()]).toEqual([most, 0])
  expect([await tries(home), await tries(home), await tries(office)]).toEqual([most, 0, most])
})

test('one stranger leaves others of what all unknown networks may try', async () => {
  await server.close()
  server = createTestServer({ limits: true })
  await server.person('anna')
  const username = 'anna@example.com'
  const sent: number[] = []
  // The first two are networks of one customer.
  const addresses = [
    '2001:db8::1',
    '2001:db8:0:9::1',
    '2001:db8:1::1',
    '198.51.100.1',
    '198.51.100.2',
  ]
  for (const address of addresses) {
    const { post } = server.caller(undefined, address)
    const ask = () => post('/api/auth/reset-password/email-code', { username })
    const answers = await Promise.all(Array.from({ length: 6 }, ask))
    sent.push(answers.filter(({ status }) => status === 204).length)
  }
  expect(sent).toEqual([5, 0, 5, 5, 0])
})

test('a code counts for its network until it has signed somebody up, the first 300 a day', async () => {
  await server.close()
  server = createTestServer({ limits: true })
  const { limits } = server.services
  const count = vi.spyOn(limits, 'count')
  const path = '/api/auth/register/email-code'
  const ask = async (name: string) =>
    (await server.signedOut.post(path, { username: `${name}@example.com` })).status
  const code = await mailedCode(path, 'anna@example.com')
  for (let colleague = 1; colleague < 30; colleague++) expect(await ask(`${colleague}`)).toBe(204)
  const signUp = (changes?: object) =>
    server.signedOut.post('/api/auth/register', registration(code, changes))

  expect((await signUp({ privacyPolicyAgreed: false })).status).toBe(400)
  expect(await ask('ben')).toBe(429)
  expect((await signUp()).status).toBe(200)
  const signUps = count.mock.lastCall ?? expect.fail()
  expect([await ask('ben'), await ask('cho')]).toEqual([204, 429])

  for (let others = 1; others < 300; others++) await limits.count(...signUps)
  const emailVerificationCode = /\d{6}/.exec(server.mails.at(-1)?.text ?? '')?.[0]
  const ben = { username: 'ben@example.com', emailVerificationCode }
  expect((await signUp(ben)).status).toBe(200)
  expect(await ask('cho')).toBe(429)
})

test('who shares a network with many is not shut out by what they try', async () => {
  await server.close()
  server = createTestServer({ limits: true })
  const anna = await server.person('anna')
  const { post } = server.caller(undefined, '203.0.113.1')
  const ask = async (username: string) =>
    (await post('/api/auth/reset-password/email-code', { username })).status
  for (let tries = 0; tries < 30; tries++) expect(await ask(`nobody${tries}@example.com`)).toBe(404)
  expect(await ask('anna@example.com')).toBe(429)

  // Her session is renewed there.
  server.wait(25 * 60 * 60_000)
  await server.caller(anna.cookie, '203.0.113.1').get('/api/auth/me')
  for (let tries = 0; tries < 30; tries++) await ask(`nobody${tries}@example.com`)
  expect([await ask('nobody@example.com'), await ask('anna@example.com')]).toEqual([429, 204])
})
