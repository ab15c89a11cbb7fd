import type { Id, Time } from '../../contract/api/common.ts'
import type { Reader, Writer } from '../database/database.ts'
import { hashToken } from './secrets.ts'
import { DAY_MS, later } from './time.ts'

const KEPT_MS = 30 * DAY_MS
const MOST_KEPT = 20

/** Where an account signed in, or went on with a session, so that nothing tried elsewhere shuts it out there. */
export function rememberNetwork(database: Writer, userId: Id, network: string, now: Time) {
  database.run`
    INSERT OR REPLACE INTO known_networks (user_id, network_hash, used_at)
    VALUES (${userId}, ${hashNetwork(userId, network)}, ${now})`
  database.run`DELETE FROM known_networks WHERE used_at <= ${later(now, -KEPT_MS)}`
  database.run`
    DELETE FROM known_networks WHERE user_id = ${userId} AND network_hash IN (
      SELECT network_hash FROM known_networks WHERE user_id = ${userId}
      ORDER BY used_at DESC LIMIT -1 OFFSET ${MOST_KEPT})`
}

export function isKnownNetwork(database: Reader, userId: Id, network: string, now: Time): boolean {
  const known = database.count`
    SELECT count(*) FROM known_networks
    WHERE user_id = ${userId} AND network_hash = ${hashNetwork(userId, network)}
      AND used_at > ${later(now, -KEPT_MS)}`
  return known > 0
}

function hashNetwork(userId: Id, network: string): string {
  return hashToken(`${userId} ${network}`)
}
