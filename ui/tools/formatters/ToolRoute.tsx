import { lazy, Suspense } from 'react'

const PAGES = {
  'developer-tools': lazy(() => import('./tools/DeveloperToolsWindowPage.tsx')),
  'json-formatter': lazy(() => import('./pages/JsonFormatterPage.tsx')),
  'sql-formatter': lazy(() => import('./pages/SqlFormatterPage.tsx')),
}

type ToolPageKind = keyof typeof PAGES

interface ToolRouteProps {
  readonly kind: ToolPageKind
  readonly isAuthenticated?: boolean
}

export function isToolPage(kind: string | null): kind is ToolPageKind {
  return kind !== null && Object.hasOwn(PAGES, kind)
}

/** The formatters that fill a window. Each loads when it is opened. */
export function ToolRoute({ kind, isAuthenticated = false }: ToolRouteProps) {
  const Page = PAGES[kind]
  return (
    <Suspense>
      <Page isAuthenticated={isAuthenticated} />
    </Suspense>
  )
}
