import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto'

/** Random characters that fit into an address, 32 of them unless more bytes are asked for. */
export function newToken(bytes = 24): string {
  return randomBytes(bytes).toString('base64url')
}

/** The form in which tokens are stored; they are random, so one round is enough. */
export function hashToken(token: string): string {
  return createHash('sha256').update(token).digest('base64url')
}

/** For passwords, which people choose: slow, salted. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  return `${salt.toString('base64url')}.${(await derive(password, salt)).toString('base64url')}`
}

export async function isPassword(password: string, hash: string | null): Promise<boolean> {
  // An account without a password takes as long as any other, so that the time tells nothing.
  const [salt = '', expected = ''] = (hash ?? '.').split('.')
  const derived = await derive(password, Buffer.from(salt, 'base64url'))
  const wanted = Buffer.from(expected, 'base64url')
  return wanted.length === derived.length && timingSafeEqual(wanted, derived)
}

function derive(password: string, salt: Buffer): Promise<Buffer> {
  return new Promise((resolve, reject) =>
    scrypt(password, salt, 32, { N: 2 ** 15, r: 8, p: 1, maxmem: 2 ** 26 }, (error, key) =>
      error ? reject(error) : resolve(key),
    ),
  )
}
