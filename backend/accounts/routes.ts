import { z } from 'zod'
import { hashPassword, isPassword } from '../base/secrets.ts'
import { anyone, user } from '../http/access.ts'
import { customerOf } from '../http/callerAddress.ts'
import { email, line, name, requireName } from '../http/input.ts'
import { route } from '../http/route.ts'
import { createWorkspace } from '../workspaces/rules.ts'
import {
  CODES,
  createCode,
  mailCode,
  prolongCode,
  requireCode,
  spendCode,
  tryCode,
} from './codes.ts'
import { accountFailure } from './failures.ts'
import { consents, newPassword, password, requireConsents, username } from './input.ts'
import { findAccount, readCurrentUser, toCurrentUser } from './queries.ts'
import { createAccount, renameAccount, setPassword, signIn, signOut } from './rules.ts'
import { countTry } from './tries.ts'

const FAILED_SIGN_INS = {
  byAccount: { name: 'sign-in by account', most: 10, seconds: 600 },
  byNetwork: { name: 'sign-in by address', most: 50, seconds: 600 },
}

/** A whole office signs up on one day, and shares its address. */
const SIGN_UPS_A_DAY = { name: 'sign-ups a day', most: 300, seconds: 24 * 60 * 60 }

export const accountRoutes = [
  route(
    'POST /api/auth/register/email-code',
    anyone,
    {
      body: z.object({ username: email }),
      prepare: (call) => countTry(call, call.body.username, CODES),
      run: (call) => {
        if (findAccount(call.database, call.body.username)) throw accountFailure('EMAIL_TAKEN')
        return createCode(call, 'SIGN_UP', call.body.username)
      },
    },
    (code, { services, body }) => mailCode(services, body.username, code),
  ),

  route(
    'POST /api/auth/register',
    anyone,
    {
      body: z.object({
        username: email,
        displayName: z.string().transform((text) => text.trim() && requireName(text)),
        password: newPassword,
        emailVerificationCode: line,
        ...consents,
        onboarding: z.object({
          personalWorkspaceName: z.string().transform((text) => {
            if (text.trim() === '') throw accountFailure('WORKSPACE_NAME_REQUIRED')
            return requireName(text)
          }),
          createTeamWorkspace: z.boolean(),
          teamWorkspaceName: line,
          teamXmlEnabled: z.boolean(),
        }),
      }),
      prepare: (call) => {
        const { username, password, emailVerificationCode } = call.body
        return hashPassword(username, password, () => {
          requireConsents(call.body)
          if (findAccount(call.database, username)) throw accountFailure('EMAIL_TAKEN')
          return tryCode(call, 'SIGN_UP', username, emailVerificationCode)
        })
      },
      run: (call, passwordHash) => {
        const { username, displayName, emailVerificationCode, onboarding } = call.body
        requireCode(call, 'SIGN_UP', username, emailVerificationCode)
        spendCode(call, 'SIGN_UP', username)
        const id = createAccount(call, {
          username,
          displayName,
          passwordHash,
          consentsGiven: true,
          workspaceName: onboarding.personalWorkspaceName,
        })
        if (onboarding.createTeamWorkspace) {
          createWorkspace(call, id, {
            name: requireName(onboarding.teamWorkspaceName),
            scope: 'TEAM',
            xmlEnabled: onboarding.teamXmlEnabled,
          })
        }
        signIn(call, id)
        return readCurrentUser(call.database, id)
      },
    },
    async (user, { services: { limits }, request: { network } }) => {
      const isFree = (await limits.count(SIGN_UPS_A_DAY, customerOf(network))) === null
      if (isFree) await limits.giveBack(CODES.byNetwork, network)
      return user
    },
  ),

  route('POST /api/auth/login', anyone, {
    body: z.object({ username, password }),
    prepare: async (call) => {
      const { body, database } = call
      const takeBack = await countTry(call, body.username, FAILED_SIGN_INS)
      const account = findAccount(database, body.username)
      const matches = await isPassword(body.username, body.password, account?.passwordHash ?? null)
      if (!account || !matches) throw accountFailure('INVALID_CREDENTIALS')
      await takeBack()
      return account
    },
    run: (call, account) => {
      // The password may have been reset while it was being checked.
      if (findAccount(call.database, account.username)?.passwordHash !== account.passwordHash) {
        throw accountFailure('INVALID_CREDENTIALS')
      }
      signIn(call, account.id)
      return toCurrentUser(account)
    },
  }),

  route('GET /api/auth/me', user, (call) => toCurrentUser(call.user)),

  route('PATCH /api/auth/me', user, {
    body: z.object({ displayName: name }),
    run: (call) => {
      renameAccount(call, call.user.id, call.body.displayName)
      return readCurrentUser(call.database, call.user.id)
    },
  }),

  route('POST /api/auth/logout', anyone, (call) => signOut(call)),

  route(
    'POST /api/auth/reset-password/email-code',
    anyone,
    {
      body: z.object({ username }),
      prepare: (call) => countTry(call, call.body.username, CODES),
      run: (call) => {
        if (!findAccount(call.database, call.body.username))
          throw accountFailure('ACCOUNT_NOT_FOUND')
        return createCode(call, 'PASSWORD_RESET', call.body.username)
      },
    },
    (code, { services, body }) => mailCode(services, body.username, code),
  ),

  route('POST /api/auth/reset-password/verify-code', anyone, {
    body: z.object({ username, emailVerificationCode: line }),
    prepare: (call) =>
      tryCode(call, 'PASSWORD_RESET', call.body.username, call.body.emailVerificationCode),
    run: (call) =>
      prolongCode(call, 'PASSWORD_RESET', call.body.username, call.body.emailVerificationCode),
  }),

  route('POST /api/auth/reset-password', anyone, {
    body: z.object({ username, emailVerificationCode: line, newPassword }),
    prepare: (call) => {
      const { username, newPassword, emailVerificationCode } = call.body
      return hashPassword(username, newPassword, () =>
        tryCode(call, 'PASSWORD_RESET', username, emailVerificationCode),
      )
    },
    run: (call, passwordHash) => {
      const { username, emailVerificationCode } = call.body
      requireCode(call, 'PASSWORD_RESET', username, emailVerificationCode)
      spendCode(call, 'PASSWORD_RESET', username)
      const account = findAccount(call.database, username)
      if (!account) throw accountFailure('ACCOUNT_NOT_FOUND')
      return setPassword(call, account.id, passwordHash)
    },
  }),
]
