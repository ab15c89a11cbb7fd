import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { Places, Queues } from './queues.ts'

/** Random characters that fit into an address, 32 of them unless more bytes are asked for. */
export function newToken(bytes = 24): string {
  return randomBytes(bytes).toString('base64url')
}

/** The form in which tokens are stored; they are random, so one round is enough. */
export function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('base64url')
}

/**
 * For passwords, which people choose: slow, salted. `owner` is an account or an address, of which one is hashed at a
 * time; what `requireAllowed` refuses when its turn has come costs no time.
 */
export function hashPassword(
  owner: string,
  password: string,
  requireAllowed: () => void | Promise<void> = () => undefined,
): Promise<string> {
  return owners.run(owner, async () => {
    await requireAllowed()
    const salt = randomBytes(16)
    return `${salt.toString('base64url')}.${(await derive(password, salt)).toString('base64url')}`
  })
}

export async function isPassword(
  owner: string,
  password: string,
  hash: string | null,
): Promise<boolean> {
  // An account without a password takes as long as any other, so that the time tells nothing.
  const [salt = '', expected = ''] = (hash ?? '.').split('.')
  const derived = await owners.run(owner, () => derive(password, Buffer.from(salt, 'base64url')))
  const wanted = Buffer.from(expected, 'base64url')
  return wanted.length === derived.length && timingSafeEqual(wanted, derived)
}

/** Node.js derives in the same four threads in which it reads files and packs answers. */
const MOST_AT_ONCE = 3
const places = new Places(MOST_AT_ONCE)
const owners = new Queues()

function derive(password: string, salt: Buffer): Promise<Buffer> {
  const derived = () =>
    new Promise<Buffer>((resolve, reject) =>
      scrypt(password, salt, 32, { N: 2 ** 15, r: 8, p: 1, maxmem: 2 ** 26 }, (error, key) =>
        error ? reject(error) : resolve(key),
      ),
    )
  return places.run(0, derived)
}
