import { useState } from 'react'
import type { Id } from '../../contract/api/common.ts'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import type { PublishedDocumentDetail } from '../../contract/api/published.ts'
import { errorText } from '../../ui/core/errorText.ts'
import { useExclusiveRun } from '../../ui/core/state/useExclusiveRun.ts'
import { loadAndExportPdf } from '../../ui/editors/report/loadAndExportPdf.ts'
import type { PdfExportRequest } from '../../ui/editors/report/request.ts'

export interface PdfDownload {
  readonly isRunning: boolean
  /** Of the last one, until the visitor leaves the document over which it stood. */
  readonly error: string
  readonly start: (detail: PublishedDocumentDetail) => void
}

/** One report at a time. It goes on while the visitor reads other documents, and ends with the page. */
export function usePdfDownload(meta: PublicShareLinkMeta, documentId: Id | null): PdfDownload {
  const { running, run } = useExclusiveRun<'pdf'>()
  const [shown, setShown] = useState({ documentId, error: '' })
  if (shown.documentId !== documentId) {
    // Only a document has a place for the error: without one, it waits for the next.
    setShown({ documentId, error: shown.documentId === null ? shown.error : '' })
  }
  const show = (error: string) => setShown((last) => ({ ...last, error }))

  const start: PdfDownload['start'] = (detail) => {
    if (running) return
    show('')
    void run('pdf', (signal) =>
      loadAndExportPdf(requestOf(meta, detail), signal).catch((failure: unknown) => {
        if (!signal.aborted) show(errorText(failure, 'PDF를 생성하지 못했습니다.'))
      }),
    )
  }
  return { isRunning: running !== null, error: shown.error, start }
}

function requestOf(meta: PublicShareLinkMeta, detail: PublishedDocumentDetail): PdfExportRequest {
  return {
    sourceType: 'DOCUMENT',
    workspaceName: meta.workspaceName,
    label: detail.title,
    categoryPath: detail.categoryPath,
    details: [detail],
    branding: {
      name: meta.brandingName,
      logoDataUrl: meta.brandingLogoDataUrl,
      hideQuorvaneBranding: meta.hideQuorvaneBranding,
    },
  }
}
