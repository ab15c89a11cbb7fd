import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { RecentWorkInputs } from '../../core/screens/recentWork.ts'

interface PublishedDocumentsPageProps extends RecentWorkInputs {
  /** Only a domain that is active. */
  readonly publicShareDomain: string | null
  readonly canShare: boolean
  readonly onPublishedDocumentsSeen: (publishedDocumentIds: readonly number[]) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

export function PublishedDocumentsPage(_inputs: PublishedDocumentsPageProps) {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('배포 문서')} />
}
