import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { RecentWorkInputs } from '../../core/screens/recentWork.ts'

interface EndpointTestPageProps extends RecentWorkInputs {
  /** A request that a document handed over; it becomes a saved one when the key changes. */
  readonly incomingSeed: EndpointTestSeed | null
  readonly incomingSeedWorkspaceId: number | null
  readonly incomingSeedKey: number
  readonly onIncomingSeedConsumed: () => void
}

export function EndpointTestPage(_inputs: EndpointTestPageProps) {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('API 테스트')} />
}
