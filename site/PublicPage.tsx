import { DEMO_PATH } from '../contract/routes/paths.ts'
import { LatePart } from '../ui/core/components/LatePart.tsx'
import { pushLocation } from '../ui/core/routes/history.ts'
import type { DemoStart } from './loadPage.tsx'
import type { SitePageKind } from './publicPages.ts'
import { ShareLinkRoute } from './shareLink/ShareLinkRoute.tsx'

const loadContentRoute = async () => (await import('./ContentRoute.tsx')).ContentRoute

export const loadFormatterFrame = async () =>
  (await import('./tools/FormatterFrame.tsx')).FormatterFrame

interface PublicPageProps {
  readonly kind: SitePageKind
  /** Of the link that the location names; null also for one that was cut. */
  readonly linkToken: string | null
  readonly onDemoStart?: DemoStart
}

export function PublicPage({ kind, linkToken, onDemoStart = openDemo }: PublicPageProps) {
  if (kind === 'public-link') return <ShareLinkRoute token={linkToken} />
  return (
    <LatePart load={loadContentRoute}>
      {(ContentRoute) => <ContentRoute onDemoStart={onDemoStart} />}
    </LatePart>
  )
}

export async function openDemo(): Promise<void> {
  pushLocation(`${DEMO_PATH}#share-management`)
}
