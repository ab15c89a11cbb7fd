import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'

/** Lets the next file change what this one gave a category, also if that is no address, until a person sets another. */
export function keepFileAddress({ database }: Change, categoryId: Id) {
  database.run`UPDATE categories SET file_base_url = coalesce(base_url, '') WHERE id = ${categoryId}`
}
