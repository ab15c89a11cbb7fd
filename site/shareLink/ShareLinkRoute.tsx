import { useLayoutEffect } from 'react'
import { PRIVATE_ROBOTS, setPageHead } from '../head/setPageHead.ts'
import { PublicShareLinkPage } from './PublicShareLinkPage.tsx'

const PRODUCT_TITLE = 'Quorvane'

/** Keeps crawlers away from the first moment. Another token starts afresh. */
export function ShareLinkRoute({ token }: { readonly token: string }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: no link keeps the head of another
  useLayoutEffect(() => {
    setPageHead({ title: PRODUCT_TITLE, robots: PRIVATE_ROBOTS })
    return () => setPageHead({ title: PRODUCT_TITLE })
  }, [token])
  return <PublicShareLinkPage key={token} token={token} />
}
