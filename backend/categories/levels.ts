import type { Id } from '../../contract/api/common.ts'
import type { Reader } from '../database/database.ts'

export const MOST_LEVELS = 100

/** 1 for a category at the top, 0 for none. */
export function levelOf(database: Reader, categoryId: Id | null): number {
  return database.count`
    WITH RECURSIVE above (parent_id) AS (
      SELECT parent_id FROM categories WHERE id = ${categoryId}
      UNION ALL
      SELECT categories.parent_id FROM categories JOIN above ON id = above.parent_id
    )
    SELECT count(*) FROM above`
}

/** How many levels a category takes with all below it. */
export function heightOf(database: Reader, categoryId: Id): number {
  return database.count`
    WITH RECURSIVE below (id, level) AS (
      VALUES (${categoryId}, 1)
      UNION ALL
      SELECT categories.id, level + 1 FROM categories JOIN below ON parent_id = below.id
    )
    SELECT max(level) FROM below`
}
