import { lazy, Suspense } from 'react'
import { PlaceholderPage } from '../ui/core/components/PlaceholderPage.tsx'
import { translate } from '../ui/core/language/translate.ts'
import { useAppLanguage } from '../ui/core/language/useAppLanguage.ts'
import { pushLocation } from '../ui/core/routes/history.ts'
import { DEMO_PATH } from '../ui/core/routes/paths.ts'
import type { DemoStart } from './loadPage.tsx'
import type { SitePageKind } from './publicPages.ts'
import { ShareLinkRoute } from './shareLink/ShareLinkRoute.tsx'

const ContentRoute = lazy(async () => ({
  default: (await import('./ContentRoute.tsx')).ContentRoute,
}))

interface PublicPageProps {
  readonly kind: SitePageKind
  /** Of the link that the location names. */
  readonly linkToken?: string | null
  readonly onDemoStart?: DemoStart
}

export function PublicPage({ kind, linkToken, onDemoStart = openDemo }: PublicPageProps) {
  useAppLanguage()
  switch (kind) {
    case 'public-link':
      return linkToken ? <ShareLinkRoute token={linkToken} /> : null
    case 'demo-boot':
      return <PlaceholderPage name={translate('데모 버전으로 바로 연결하고 있습니다')} />
    default:
      return (
        <Suspense>
          <ContentRoute onDemoStart={onDemoStart} />
        </Suspense>
      )
  }
}

export async function openDemo(): Promise<void> {
  pushLocation(`${DEMO_PATH}#share-management`)
}
