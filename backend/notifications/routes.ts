import { z } from 'zod'
import type { ReadMarkResult } from '../../contract/api/notifications.ts'
import { list } from '../database/database.ts'
import { user } from '../http/access.ts'
import { ids } from '../http/input.ts'
import { route } from '../http/route.ts'
import { countUnread, readFeed } from './queries.ts'

// Marking as read sends no event: it would empty the caches that these calls deliberately keep.
export const notificationRoutes = [
  route('GET /api/notifications', user, (call) => readFeed(call.database, call.user.id)),

  route('POST /api/notifications/read', user, {
    body: z.object({ notificationIds: ids }),
    run: ({ database, user, body, now }): ReadMarkResult => ({
      updatedCount: database.run`
        UPDATE notifications SET read_at = ${now}
        WHERE user_id = ${user.id} AND read_at IS NULL
          AND id IN (SELECT value FROM json_each(${list(body.notificationIds)}))`,
      unreadCount: countUnread(database, user.id),
    }),
  }),

  route(
    'POST /api/notifications/read-all',
    user,
    ({ database, user, now }): ReadMarkResult => ({
      updatedCount: database.run`
        UPDATE notifications SET read_at = ${now} WHERE user_id = ${user.id} AND read_at IS NULL`,
      unreadCount: 0,
    }),
  ),

  route('GET /api/notifications/stream', user, ({ request, session, user }) =>
    request.main?.hub.open(user.id, session.id),
  ),
]
