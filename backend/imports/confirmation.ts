import { hash } from 'node:crypto'
import { z } from 'zod'
import type { ExpectedImport, ImportPreview } from '../../contract/api/imports.ts'
import type { Comparison } from './compare.ts'
import { importFailure } from './failures.ts'
import type { ImportedFile } from './file.ts'
import { previewOf } from './preview.ts'

export const expectedImport = z.object({ expectedState: z.string().optional() })

/** A preview with a state that stands for all that it would do. Some servers give each download another version. */
export function previewToConfirm(file: ImportedFile, comparison: Comparison): ImportPreview {
  const preview = previewOf(file, comparison)
  const { version: _version, ...shown } = preview
  return { ...preview, state: hash('sha1', JSON.stringify(shown), 'base64url') }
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
