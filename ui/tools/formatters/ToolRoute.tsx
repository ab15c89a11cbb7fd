import { type ComponentType, lazy, type ReactNode, Suspense } from 'react'

const PAGES = {
  'developer-tools': lazy(() => import('./tools/DeveloperToolsWindowPage.tsx')),
  'json-formatter': lazy(() => import('./pages/JsonFormatterPage.tsx')),
  'sql-formatter': lazy(() => import('./pages/SqlFormatterPage.tsx')),
}

type ToolPageKind = keyof typeof PAGES

interface ToolRouteProps {
  readonly kind: ToolPageKind
  readonly isAuthenticated?: boolean
  /** What the web site puts around a formatter: its header and its questions. */
  readonly Frame: ComponentType<{
    readonly kind: Exclude<ToolPageKind, 'developer-tools'>
    readonly isAuthenticated: boolean
    readonly children: ReactNode
  }>
}

export function isToolPage(kind: string | null): kind is ToolPageKind {
  return kind !== null && Object.hasOwn(PAGES, kind)
}

/** The formatters that fill a window. Each loads when it is opened. */
export function ToolRoute({ kind, isAuthenticated = false, Frame }: ToolRouteProps) {
  const Page = PAGES[kind]
  const page = <Page isAuthenticated={isAuthenticated} />
  return (
    <Suspense>
      {kind === 'developer-tools' ? (
        page
      ) : (
        <Frame kind={kind} isAuthenticated={isAuthenticated}>
          {page}
        </Frame>
      )}
    </Suspense>
  )
}
