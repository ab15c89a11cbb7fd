import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { ReceivedFocus } from '../../core/screens/frameOffer.ts'
import type { RecentWorkInputs } from '../../core/screens/recentWork.ts'

interface ReceivedSharedDocumentsPageProps extends RecentWorkInputs {
  readonly focus: ReceivedFocus
  /** Hears how many share requests wait, after each load. */
  readonly onPendingRequestCountChange: (count: number) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

export function ReceivedSharedDocumentsPage(_inputs: ReceivedSharedDocumentsPageProps) {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('받은 문서')} />
}
