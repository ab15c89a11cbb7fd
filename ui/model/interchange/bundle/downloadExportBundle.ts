import { fileTimestamp } from '../../../core/display/dates.ts'
import { fileNameSlug } from '../../../core/files/fileNameSlug.ts'
import { saveFile } from '../../../core/files/saveFile.ts'
import type { ExportBundle } from './exportBundle.ts'

export function downloadExportBundle(bundle: ExportBundle): void {
  const text = JSON.stringify(bundle, null, 2)
  saveFile(exportFileName(bundle), new Blob([text], { type: 'application/json;charset=utf-8' }))
}

/** "quorvane-document-주문-조회-20260401-0900.json" */
export function exportFileName({ source, exportedAt }: ExportBundle): string {
  return `quorvane-${source.type.toLowerCase()}-${fileNameSlug(source.label)}-${fileTimestamp(exportedAt)}.json`
}
