import type { Time } from '../../contract/api/common.ts'
import { isKnownNetwork } from '../base/knownNetworks.ts'
import { countOne, type Limit } from '../base/limits.ts'
import type { Services } from '../base/services.ts'
import type { Reader } from '../database/database.ts'
import { customerOf } from '../http/callerAddress.ts'
import type { Incoming } from '../http/route.ts'
import { findAccount } from './queries.ts'

export interface Trying {
  readonly database: Reader
  readonly now: Time
  readonly request: Incoming
  readonly services: Services
}

/**
 * Counts one more try for an account, or refuses it. A network in which the account signed in lately counts for
 * itself, so that nobody else uses it up; all others share three times as much as one of them may try. Answers how
 * to take the try back.
 */
export async function countTry(
  { database, now, request: { network }, services: { limits } }: Trying,
  username: string,
  { byAccount, byNetwork }: { readonly byAccount: Limit; readonly byNetwork: Limit },
): Promise<() => Promise<void>> {
  const id = findAccount(database, username)?.id
  const counts: readonly (readonly [limit: Limit, subject: string])[] =
    id !== undefined && isKnownNetwork(database, id, network, now)
      ? [[{ ...byAccount, name: `known ${byAccount.name}` }, `${id} ${network}`]]
      : [
          [byNetwork, network],
          [byAccount, `${username} ${customerOf(network)}`],
          [{ ...byAccount, name: `all ${byAccount.name}`, most: 3 * byAccount.most }, username],
        ]
  for (const [limit, subject] of counts) await countOne(limits, limit, subject)
  return async () => {
    for (const [limit, subject] of counts) await limits.giveBack(limit, subject)
  }
}
