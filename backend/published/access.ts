import type { Membership } from '../http/access.ts'

/** By role or by any grant. */
export function publishesAnything({ rights }: Membership): boolean {
  return rights.anywhere('publish')
}
