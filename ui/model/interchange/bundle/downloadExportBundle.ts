import { fileTimestamp } from '../../../core/display/dates.ts'
import { saveFile } from '../../../core/files/saveFile.ts'
import type { ExportBundle } from './exportBundle.ts'

export function downloadExportBundle(bundle: ExportBundle): void {
  const text = JSON.stringify(bundle, null, 2)
  saveFile(exportFileName(bundle), new Blob([text], { type: 'application/json;charset=utf-8' }))
}

/** "quorvane-document-주문-조회-20260401-0900.json" */
export function exportFileName({ source, exportedAt }: ExportBundle): string {
  return `quorvane-${source.type.toLowerCase()}-${exportFileSlug(source.label)}-${fileTimestamp(exportedAt)}.json`
}

/** The label without what the file systems of any platform refuse. */
function exportFileSlug(label: string): string {
  const slug = label
    .trim()
    .replace(/[\\/:*?"<>|]+/g, ' ')
    .replace(/\s+/g, '-')
    .replace(/-+/g, '-')
    .replace(/^-|-$/g, '')
  return slug || 'export'
}
