// All pages of a report side by side. &samples=api,interface  &count=120  &width=600 (of a page)
// &brand=NAME  &logo=ADDRESS  &hidden (the product's branding)  &unpainted (only the button)
import { useEffect, useRef, useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { errorText } from '../../../core/errorText.ts'
import { exportDocumentsPdf } from '../../report/exportDocumentsPdf.ts'
import type { ReportPage } from '../../report/page/drawing.ts'
import { loadLogo } from '../../report/page/loadLogo.ts'
import { paintPage } from '../../report/page/paintPage.ts'
import { createTextMeasurer } from '../../report/page/textMeasurer.ts'
import { renderPdfReport } from '../../report/renderPdfReport.ts'
import type { PdfExportRequest } from '../../report/request.ts'
import { sampleReport } from '../sampleReport.ts'
import { sheetSetting } from '../sheetSetting.ts'
import './report.css'

const request: PdfExportRequest = {
  ...sampleReport(sheetSetting('samples')?.split(','), Number(sheetSetting('count')) || undefined),
  branding: {
    name: sheetSetting('brand'),
    logoDataUrl: sheetSetting('logo'),
    hideQuorvaneBranding: sheetSetting('hidden') !== null,
  },
}
const logo = await loadLogo(request.branding)
const report =
  sheetSetting('unpainted') === null ? renderPdfReport(request, logo, createTextMeasurer()) : null

export default function ReportSheet() {
  const [status, setStatus] = useState('')
  const exportReport = () => {
    setStatus('Exporting')
    exportDocumentsPdf(request).then(
      () => setStatus('Exported'),
      (failure) => setStatus(errorText(failure, 'Failed')),
    )
  }
  return (
    <div className="report-sheet">
      <header>
        <Button busy={status === 'Exporting'} onClick={exportReport}>
          Export
        </Button>
        <output>{status}</output>
      </header>
      {report?.pages.map((page, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: A page is known by its number.
        <PaintedPage key={index} page={page} />
      ))}
    </div>
  )
}

function PaintedPage({ page }: { readonly page: ReportPage }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context || !report) return
    const { format } = report
    context.canvas.width = Number(sheetSetting('width') ?? 560)
    context.canvas.height = (context.canvas.width * format.height) / format.width
    paintPage(context, page, format, logo)
  }, [page])
  return <canvas ref={canvas} />
}
