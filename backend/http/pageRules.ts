import type { MiddlewareHandler } from 'hono'
import { pagePolicy } from '../../contract/pagePolicy.ts'

const POLICY = pagePolicy({
  // Without the desktop application, the page itself sends API tests into the user's own network.
  'connect-src': "'self' http: https: wss:",
  'frame-ancestors': "'none'",
})

/** Tells browsers what may run in a page that has no policy of its own, and that nothing else is a page. */
export const withPageRules: MiddlewareHandler = async (context, next) => {
  await next()
  const { headers } = context.res
  headers.set('X-Content-Type-Options', 'nosniff')
  const isPage = headers.get('Content-Type')?.startsWith('text/html')
  if (isPage && !headers.has('Content-Security-Policy')) {
    headers.set('Content-Security-Policy', POLICY)
  }
}
