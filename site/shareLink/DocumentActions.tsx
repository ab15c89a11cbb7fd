import { Download, History } from 'lucide-react'
import type { PublishedDocumentDetail } from '../../contract/api/published.ts'
import { Button } from '../../ui/core/components/Button.tsx'
import { StatusLine } from '../../ui/core/components/StatusLine.tsx'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import type { OpenReading } from '../../ui/editors/reading/useReadingPane.ts'
import type { PdfDownload } from './usePdfDownload.ts'

interface DocumentActionsProps {
  readonly detail: PublishedDocumentDetail
  readonly reading: OpenReading
  readonly pdf: PdfDownload
}

/** What a visitor can do with the open document. Each loads its script at the press. */
export function DocumentActions({ detail, reading, pdf }: DocumentActionsProps) {
  const t = useTranslator()
  return (
    <>
      <StatusLine tone="error" className="public-share-message">
        {t(pdf.error)}
      </StatusLine>
      <Button
        size="md"
        className="public-share-action"
        icon={History}
        busy={reading.comparison?.isLoading}
        busyText={t('버전 불러오는 중...')}
        onClick={reading.openComparison}
      >
        {t('버전 보기')}
      </Button>
      <Button
        size="md"
        className="public-share-action"
        icon={Download}
        busy={pdf.isRunning}
        busyText={t('PDF 생성 중...')}
        onClick={() => pdf.start(detail)}
      >
        {t('PDF 다운로드')}
      </Button>
    </>
  )
}
