import { lazy, Suspense, useLayoutEffect } from 'react'
import { PRIVATE_ROBOTS, setPageHead } from '../head/setPageHead.ts'
import { LinkLoading } from './LinkNotices.tsx'

const PublicShareLinkPage = lazy(async () => ({
  default: (await import('./PublicShareLinkPage.tsx')).PublicShareLinkPage,
}))

const PRODUCT_TITLE = 'Quorvane'

/** All of a link that is loaded with the other public pages. Another token starts afresh. */
export function ShareLinkRoute({ token }: { readonly token: string }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: no link keeps the head of another
  useLayoutEffect(() => {
    setPageHead({ title: PRODUCT_TITLE, robots: PRIVATE_ROBOTS })
    return () => setPageHead({ title: PRODUCT_TITLE })
  }, [token])
  return (
    <Suspense fallback={<LinkLoading />}>
      <PublicShareLinkPage key={token} token={token} />
    </Suspense>
  )
}
