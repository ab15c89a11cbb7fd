import { z } from 'zod'
import type { GoogleLoginResult, HandoffAnswer } from '../../contract/api/account.ts'
import { anyone } from '../http/access.ts'
import { line } from '../http/input.ts'
import { route } from '../http/route.ts'
import {
  consumeHandoff,
  createDesktopToken,
  publishHandoff,
  redeemDesktopToken,
} from './desktop.ts'
import { accountFailure } from './failures.ts'
import { consents, requireConsents } from './input.ts'
import { expiredSignupCookie, keepPendingSignup, takePendingSignup } from './pendingSignup.ts'
import { findAccount, readCurrentUser } from './queries.ts'
import { createAccount, recordConsents, signIn } from './rules.ts'

const WORKSPACE_NAME = '개인 워크스페이스'

/** A sign-in that ended in the browser and goes on in the desktop application. */
const token = z.string().max(2048)

export const googleRoutes = [
  route('POST /api/auth/google/supabase', anyone, {
    body: z.object({ ...consents, deferSignupConsent: z.boolean(), desktop: z.boolean() }),
    prepare: async ({ services, request }) => {
      const { identify } = services.outside
      if (!identify) throw accountFailure('GOOGLE_NOT_CONFIGURED')
      const accessToken = /^Bearer (\S+)$/.exec(request.headers.get('authorization') ?? '')?.[1]
      const identity = accessToken && (await identify(accessToken))
      if (!identity) throw accountFailure('GOOGLE_TOKEN_INVALID')
      return identity
    },
    run: (call, identity): GoogleLoginResult => {
      const { body, database, reply, services } = call
      const agreed = body.termsOfServiceAgreed && body.privacyPolicyAgreed
      const known = findAccount(database, identity.email)
      // The desktop road has no place to ask for the consents, so they stay open there.
      if (!known && !agreed && !(body.deferSignupConsent && body.desktop)) {
        reply.append('Set-Cookie', keepPendingSignup(call, identity, services.secure))
        return { user: null, consentRequired: true, desktopSocialAuthToken: null }
      }
      const id =
        known?.id ??
        createAccount(call, {
          username: identity.email,
          displayName: identity.name,
          passwordHash: null,
          consentsGiven: agreed,
          workspaceName: WORKSPACE_NAME,
        })
      const user = readCurrentUser(database, id)
      if (body.desktop) {
        // No session: the caller is the user's browser, not the application.
        return {
          user,
          consentRequired: false,
          desktopSocialAuthToken: createDesktopToken(call, id),
        }
      }
      signIn(call, id)
      return { user, consentRequired: false, desktopSocialAuthToken: null }
    },
  }),

  route('POST /api/auth/google/complete-consent', anyone, {
    body: z.object(consents),
    run: (call) => {
      const { body, database, reply, request, services, session } = call
      requireConsents(body)
      const signup = takePendingSignup(call, request.headers.get('cookie'))
      if (signup) {
        const id =
          findAccount(database, signup.email)?.id ??
          createAccount(call, {
            username: signup.email,
            displayName: signup.name,
            passwordHash: null,
            consentsGiven: true,
            workspaceName: WORKSPACE_NAME,
          })
        signIn(call, id)
        reply.append('Set-Cookie', expiredSignupCookie(services.secure))
        return readCurrentUser(database, id)
      }
      if (!session) throw accountFailure('SIGNUP_EXPIRED')
      recordConsents(call, session.user.id)
      return readCurrentUser(database, session.user.id)
    },
  }),

  route('POST /api/auth/desktop/handoff/publish', anyone, {
    body: z.object({ requestId: line, token }),
    run: (call) => {
      if (!z.uuid().safeParse(call.body.requestId).success) {
        throw accountFailure('DESKTOP_TOKEN_INVALID')
      }
      publishHandoff(call, call.body.requestId, call.body.token)
    },
  }),

  route('POST /api/auth/desktop/handoff/consume', anyone, {
    body: z.object({ requestId: line }),
    run: (call): HandoffAnswer => ({ token: consumeHandoff(call, call.body.requestId) }),
  }),

  route('POST /api/auth/desktop/exchange', anyone, {
    body: z.object({ token }),
    run: (call) => {
      const id = redeemDesktopToken(call, call.body.token)
      signIn(call, id)
      return readCurrentUser(call.database, id)
    },
  }),
]
