import { Download, History } from 'lucide-react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import type { PublishedDocumentDetail } from '../../contract/api/published.ts'
import { Button } from '../../ui/core/components/Button.tsx'
import { StatusLine } from '../../ui/core/components/StatusLine.tsx'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import { type Message, NO_MESSAGE } from '../../ui/core/message.ts'
import { useActionChannel } from '../../ui/core/state/useActionChannel.ts'
import type { OpenReading } from '../../ui/editors/reading/useReadingPane.ts'
import { loadAndExportPdf } from '../../ui/editors/report/loadAndExportPdf.ts'

interface DocumentActionsProps {
  readonly meta: PublicShareLinkMeta
  readonly detail: PublishedDocumentDetail
  readonly reading: OpenReading
}

/** What a visitor can do with the open document. Each loads its script at the press. */
export function DocumentActions({ meta, detail, reading }: DocumentActionsProps) {
  const t = useTranslator()
  const pdf = useActionChannel<'pdf'>(null)
  return (
    <>
      <StatusLine tone="error">{t(pdf.message.text)}</StatusLine>
      <Button
        size="md"
        icon={History}
        busy={reading.comparison?.isLoading}
        busyText={t('버전 불러오는 중...')}
        onClick={reading.openComparison}
      >
        {t('버전 보기')}
      </Button>
      <Button
        size="md"
        icon={Download}
        busy={pdf.running !== null}
        busyText={t('PDF 생성 중...')}
        onClick={() =>
          pdf.run('pdf', () => downloadPdf(meta, detail), 'PDF를 생성하지 못했습니다.')
        }
      >
        {t('PDF 다운로드')}
      </Button>
    </>
  )
}

async function downloadPdf(
  meta: PublicShareLinkMeta,
  detail: PublishedDocumentDetail,
): Promise<Message> {
  await loadAndExportPdf({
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
  })
  return NO_MESSAGE
}
