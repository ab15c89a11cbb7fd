import { Hono } from 'hono'
import { html } from 'hono/html'
import { pagePolicy } from '../../contract/pagePolicy.ts'
import type { Identify } from '../base/services.ts'
import { readIdentity } from './google.ts'

const SECTION = '/auth/v1'
const LIFE_SECONDS = 3600

/** Its form ends on the page that it returns to, which may have another host name or port. */
const POLICY = pagePolicy({ 'form-action': 'http: https:', 'frame-ancestors': "'none'" })

/**
 * Imitates the hosted sign-in for tests and development: whoever types an address has it. The pages that it
 * may return to are the application's own.
 */
export function createFakeGoogle(origins: ReadonlySet<string>): Hono {
  const pages = new Hono().basePath(SECTION)

  pages.get('/authorize', (context) => {
    const returnTo = context.req.query('redirect_to') ?? ''
    const email = context.req.query('email')
    if (!URL.canParse(returnTo) || !origins.has(new URL(returnTo).origin)) {
      return context.text('redirect_to must be a page of this application.', 400)
    }
    if (!email) {
      return context.html(signInPage(returnTo), 200, { 'Content-Security-Policy': POLICY })
    }
    const fragment = new URLSearchParams({
      access_token: createToken(email),
      refresh_token: 'none',
      expires_in: String(LIFE_SECONDS),
      token_type: 'bearer',
    })
    return context.redirect(`${returnTo.split('#')[0]}#${fragment}`)
  })

  pages.get('/user', (context) => {
    const user = readToken(context.req.header('authorization')?.replace('Bearer ', '') ?? '')
    return user ? context.json(user) : context.json({ message: 'invalid token' }, 401)
  })

  return pages
}

export const identifyFake: Identify = async (token) => readIdentity(readToken(token))

/** The client library reads the times in the middle part. */
function createToken(email: string): string {
  const now = Math.floor(Date.now() / 1000)
  const user = {
    id: email,
    aud: 'authenticated',
    email,
    app_metadata: { provider: 'google', providers: ['google'] },
    identities: [{ provider: 'google', identity_data: { email, email_verified: true } }],
    user_metadata: { full_name: email.split('@')[0] },
    iat: now,
    exp: now + LIFE_SECONDS,
  }
  const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url')
  return `${encode({ alg: 'none', typ: 'JWT' })}.${encode(user)}.${encode({})}`
}

function readToken(token: string): unknown {
  try {
    return JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString())
  } catch {
    return null
  }
}

function signInPage(returnTo: string) {
  return html`<!doctype html>
    <html lang="en">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>Imitated Google sign-in</title>
      <style>
        body { font: 16px system-ui; display: grid; place-content: center; min-height: 90vh; gap: 16px; }
        form { display: flex; gap: 8px; }
        input, button { font: inherit; padding: 8px 12px; }
      </style>
      <p>Imitated Google sign-in: any address works.</p>
      <form>
        <input type="hidden" name="redirect_to" value="${returnTo}" />
        <input type="email" name="email" aria-label="Email" required autofocus />
        <button>Sign in</button>
      </form>
    </html>`
}
