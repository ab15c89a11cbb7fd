import type { Membership } from '../base/access.ts'

/** By role or by any grant. */
export function publishesAnything({ rights }: Membership): boolean {
  return rights.anywhere('publish')
}
