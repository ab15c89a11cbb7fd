import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import type { RecentWorkInputs } from '../core/screens/recentWork.ts'

export interface EndpointTestPageProps {
  readonly workspaceId: number | null
  /** A request that a document handed over; it becomes a saved one when the key changes. */
  readonly incomingSeed: EndpointTestSeed | null
  readonly incomingSeedWorkspaceId: number | null
  readonly incomingSeedKey: number
  readonly onIncomingSeedConsumed: () => void
  readonly onOpenDocuments: () => void
  readonly restoreRequestId: string | null
  readonly restoreKey: number
  readonly onRecentWorkChange: RecentWorkInputs['onRecentWorkChange']
}

export function EndpointTestPage(_inputs: EndpointTestPageProps) {
  useAppLanguage()
  return <PlaceholderScreen name={translate('API 테스트')} />
}
