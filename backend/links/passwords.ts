import { hashToken, isPassword } from '../base/secrets.ts'

/** The form in which a password is compared: the same letters may be composed in several ways. */
export function plainPassword(text: string): string {
  return text.trim().normalize('NFC')
}

const proven = new Set<string>()

/** Proving a password is slow on purpose, and a visitor sends it with every call: once is enough. */
export async function isLinkPassword(
  visitor: string,
  password: string,
  hash: string,
): Promise<boolean> {
  const proof = hashToken(`${hash} ${password}`)
  if (proven.has(proof)) return true
  if (!(await isPassword(visitor, password, hash))) return false
  if (proven.size >= 10_000) proven.clear()
  proven.add(proof)
  return true
}
