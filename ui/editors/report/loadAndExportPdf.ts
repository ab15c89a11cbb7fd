import type { PdfExportRequest } from './request.ts'

/** `exportDocumentsPdf` for pages: its script comes at the press, since most readers never need it. */
export async function loadAndExportPdf(
  request: PdfExportRequest,
  signal?: AbortSignal,
): Promise<void> {
  const report = await import('./exportDocumentsPdf.ts').catch((cause) => {
    // The browser's own words name a script; without any, the page says its sentence.
    throw new Error('', { cause })
  })
  await report.exportDocumentsPdf(request, signal)
}
