/*
 * Shows a placeholder screen titled with the translated name for published documents. The props
 * extend the recent work and branding inputs with the workspace, the public domain, the right to
 * share and two callbacks, so the interface is the contract that a caller has to meet.
 */
import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import type { BrandingInputs } from '../core/screens/branding.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import type { RecentWorkInputs } from '../core/screens/recentWork.ts'

export interface PublishedDocumentsPageProps extends RecentWorkInputs, BrandingInputs {
  readonly workspaceId: number | null
  readonly workspaceName: string
  /** Only a domain that is active. */
  readonly publicShareDomain: string | null
  readonly refreshRequestKey: number
  readonly canShare: boolean
  readonly defaultOpenTopLevelCategories: boolean
  readonly onPublishedDocumentsSeen: (publishedDocumentIds: readonly number[]) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

export function PublishedDocumentsPage(_inputs: PublishedDocumentsPageProps) {
  // The result is not needed: `translate` takes only the text, so no language is passed on.
  useAppLanguage()
  return <PlaceholderScreen name={translate('배포 문서')} />
}
