/*
 * Shows a placeholder screen titled with the translated name for received documents. Its props
 * extend the recent work and branding inputs with a workspace that may be null, two ids to focus
 * on, and callbacks for the pending count and the endpoint test.
 */
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import type { BrandingInputs } from '../core/screens/branding.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import type { RecentWorkInputs } from '../core/screens/recentWork.ts'

export interface ReceivedSharedDocumentsPageProps extends RecentWorkInputs, BrandingInputs {
  readonly workspaceId: number | null
  readonly workspaceName: string
  readonly refreshRequestKey: number
  /** Opens the document or the waiting request when the key changes. */
  readonly focusPublishedDocumentId: number | null
  readonly focusPendingSourceDocumentId: number | null
  /**
   * Lets the same id be asked for twice in a row: with equal ids alone, nothing would have
   * changed.
   */
  readonly focusRequestKey: number
  /** Hears how many share requests wait, after each load. */
  readonly onPendingRequestCountChange: (count: number) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

export function ReceivedSharedDocumentsPage(_inputs: ReceivedSharedDocumentsPageProps) {
  useAppLanguage()
  return <PlaceholderScreen name={translate('받은 문서')} />
}
