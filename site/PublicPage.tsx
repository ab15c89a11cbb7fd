import { lazy, Suspense } from 'react'
import { pushLocation } from '../ui/core/routes/history.ts'
import { DEMO_PATH } from '../ui/core/routes/paths.ts'
import type { DemoStart } from './loadPage.tsx'
import type { SitePageKind } from './publicPages.ts'
import { ShareLinkRoute } from './shareLink/ShareLinkRoute.tsx'

const ContentRoute = lazy(async () => ({
  default: (await import('./ContentRoute.tsx')).ContentRoute,
}))

export const FormatterFrame = lazy(async () => ({
  default: (await import('./tools/FormatterFrame.tsx')).FormatterFrame,
}))

interface PublicPageProps {
  readonly kind: SitePageKind
  /** Of the link that the location names; null also for one that was cut. */
  readonly linkToken: string | null
  readonly onDemoStart?: DemoStart
}

export function PublicPage({ kind, linkToken, onDemoStart = openDemo }: PublicPageProps) {
  if (kind === 'public-link') return <ShareLinkRoute token={linkToken} />
  return (
    <Suspense>
      <ContentRoute onDemoStart={onDemoStart} />
    </Suspense>
  )
}

export async function openDemo(): Promise<void> {
  pushLocation(`${DEMO_PATH}#share-management`)
}
