import type { Id } from '../../contract/api/common.ts'
import { readCategoryVersion } from '../content/categories.ts'
import { categoryComparison } from '../content/categoryChanges.ts'
import type { Writer } from '../database/database.ts'

/** Of all versions, one at a time: the guides of all may not fit into the memory. */
export function renewCategoryFingerprints(writer: Writer) {
  for (const { id } of writer.all<{ id: Id }>`SELECT id FROM category_versions`) {
    const fingerprint = categoryComparison.fingerprint(readCategoryVersion(writer, id))
    writer.run`
      UPDATE category_versions SET fingerprint = ${fingerprint}
      WHERE id = ${id} AND fingerprint <> ${fingerprint}`
  }
}
