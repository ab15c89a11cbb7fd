import { saveFile } from '../../core/files/saveFile.ts'
import { reportError } from './failures.ts'
import { writeImagePagesPdf } from './file/writeImagePagesPdf.ts'
import { loadLogo } from './page/loadLogo.ts'
import { pagePictures } from './page/pagePictures.ts'
import { createTextMeasurer } from './page/textMeasurer.ts'
import { renderPdfReport } from './renderPdfReport.ts'
import { type PdfExportRequest, pdfExportFileName } from './request.ts'

/**
 * Saves the documents as a report, or fails with one sentence for the user. `signal` ends the work
 * when whoever asked has gone.
 */
export async function exportDocumentsPdf(
  request: PdfExportRequest,
  signal?: AbortSignal,
): Promise<void> {
  if (request.details.length === 0) throw reportError('noDocuments')
  if (typeof document === 'undefined' || typeof OffscreenCanvas === 'undefined') {
    throw reportError('noPlatform')
  }
  const logo = await loadLogo(request.branding)
  try {
    signal?.throwIfAborted()
    const { pages, format } = renderPdfReport(request, logo, createTextMeasurer())
    const pictures = await pagePictures({ pages, format, logo }, signal)
    const file = writeImagePagesPdf(pictures, format.pixels, format.points)
    await checkReadable(file)
    signal?.throwIfAborted()
    saveFile(pdfExportFileName(request), file)
  } finally {
    logo?.close()
  }
}

/** A browser accepts more than it can keep, and says so only to whoever reads it. */
async function checkReadable(file: Blob): Promise<void> {
  try {
    await file.slice(-16).arrayBuffer()
  } catch {
    throw reportError('noImageData')
  }
}
