import { hash } from 'node:crypto'
import { z } from 'zod'
import type { ExpectedImport, ImportOperation, ImportPreview } from '../../contract/api/imports.ts'
import type { Comparison } from './compare.ts'
import { importFailure } from './failures.ts'
import type { ImportedFile } from './file.ts'
import { findChanges, previewOf } from './preview.ts'

export const expectedImport = z.object({ expectedState: z.string().optional() })

/** A preview with a state that stands for all that it would do. */
export function previewToConfirm(file: ImportedFile, comparison: Comparison): ImportPreview {
  const preview = previewOf(file, comparison)
  const facts = [...factsOf(preview), ...findChanges(file, comparison), file.warnings.kinds()]
  // Some servers list their operations in another order each time.
  const state = facts.map((fact) => JSON.stringify(fact)).sort()
  return { ...preview, state: hash('sha1', state.join('\n'), 'base64url') }
}

/** Without what counts the operations, and without the version: some servers give each download another. */
function factsOf(preview: ImportPreview): readonly object[] {
  const { categories, uncategorizedOperations, version: _v, warnings: _w, ...figures } = preview
  const rowsIn = (name: string | null, operations: readonly ImportOperation[]) =>
    operations.map((operation) => ({ ...operation, operationKey: name }))
  return [
    figures,
    ...categories.flatMap(({ operations, ...category }) => [
      category,
      ...rowsIn(category.name, operations),
    ]),
    ...rowsIn(null, uncategorizedOperations),
  ]
}

/** Nobody imports anything else than they were shown. */
export function requireConfirmed(
  file: ImportedFile,
  comparison: Comparison,
  { expectedState }: ExpectedImport,
) {
  if (expectedState === undefined) return
  const { state } = previewToConfirm(file, comparison)
  if (state !== expectedState) throw importFailure('IMPORT_CHANGED')
}
