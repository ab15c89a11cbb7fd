import type { DocumentType } from '../../../contract/api/documents.ts'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { fileTimestamp } from '../../core/display/dates.ts'
import { fileNameSlug } from '../../core/files/fileNameSlug.ts'

export interface PdfExportRequest {
  readonly sourceType: 'DOCUMENT' | 'CATEGORY'
  /** Where the documents come from; stands for the brand when that has no name. */
  readonly workspaceName: string
  /** The title on the cover, and a part of the file name. */
  readonly label: string
  readonly categoryPath: readonly string[]
  readonly details: readonly PublishedDocumentDetail[]
  readonly branding?: PdfBranding
}

export interface PdfBranding {
  readonly name: string | null
  readonly logoDataUrl: string | null
  readonly hideQuorvaneBranding: boolean
}

export type PdfReportKind = DocumentType | 'MIXED'

export function reportKindOf(details: PdfExportRequest['details']): PdfReportKind {
  const [type = 'API', ...others] = new Set(details.map(({ documentType }) => documentType))
  return others.length > 0 ? 'MIXED' : type
}

/** "quorvane-document-주문-조회-20260401-0900.pdf" */
export function pdfExportFileName(request: PdfExportRequest, time = Date.now()): string {
  const { branding, workspaceName, sourceType, label } = request
  const brand = branding?.hideQuorvaneBranding
    ? fileNameSlug(branding.name?.trim() || workspaceName)
    : 'quorvane'
  return `${brand}-${sourceType.toLowerCase()}-${fileNameSlug(label)}-${fileTimestamp(time)}.pdf`
}
