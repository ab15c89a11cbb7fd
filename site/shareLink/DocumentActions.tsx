import { History } from 'lucide-react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import type { PublishedDocumentDetail } from '../../contract/api/published.ts'
import { Button } from '../../ui/core/components/Button.tsx'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import type { OpenReading } from '../../ui/editors/reading/useReadingPane.ts'

interface DocumentActionsProps {
  readonly meta: PublicShareLinkMeta
  readonly detail: PublishedDocumentDetail
  readonly reading: OpenReading
}

/** What a visitor can do with the open document. Each loads its script at the press. */
export function DocumentActions({ reading }: DocumentActionsProps) {
  const t = useTranslator()
  return (
    <Button
      size="md"
      icon={History}
      busy={reading.comparison?.isLoading}
      busyText={t('버전 불러오는 중...')}
      onClick={reading.openComparison}
    >
      {t('버전 보기')}
    </Button>
  )
}
