import { z } from 'zod'
import type { Identify, Identity } from '../base/services.ts'
import { isEmail } from '../http/input.ts'

const googleIdentity = z.object({
  provider: z.literal('google'),
  identity_data: z.object({ email: z.string(), email_verified: z.literal(true).optional() }),
})

const hostedUser = z.object({
  user_metadata: z
    .object({ full_name: z.string().optional(), name: z.string().optional() })
    .optional(),
  identities: z.array(googleIdentity.nullable().catch(null)),
})

/** Asks the hosted sign-in whose token this is. Only the address that Google has proved counts: it may hold another. */
export function identifyAt(projectUrl: string, key: string): Identify {
  return async (token) => {
    const answer = await fetch(`${projectUrl}/auth/v1/user`, {
      headers: { apikey: key, Authorization: `Bearer ${token}` },
      redirect: 'error',
      signal: AbortSignal.timeout(10_000),
    })
    if (answer.status >= 500) throw new Error(`The hosted sign-in answered ${answer.status}`)
    return answer.ok ? readIdentity(await answer.json()) : null
  }
}

export function readIdentity(body: unknown): Identity | null {
  const { success, data } = hostedUser.safeParse(body)
  if (!success) return null
  const google = data.identities.find((identity) => identity !== null)
  const email = google?.identity_data.email.trim().toLowerCase() ?? ''
  if (!isEmail(email)) return null
  return { email, name: data.user_metadata?.full_name ?? data.user_metadata?.name ?? '' }
}
