import { type ReactNode, useCallback } from 'react'
import { LatePart } from '../../core/components/LatePart.tsx'
import { PageLoading } from '../../core/components/PageLoading.tsx'
import { type ComponentLoader, loadAhead } from '../../core/state/useLateComponent.ts'
import type { Visitor } from './pages/ProductLink.tsx'

const loadToolsWindow = async () =>
  (await import('./tools/DeveloperToolsWindowPage.tsx')).DeveloperToolsWindowPage

const FORMATTERS = {
  'json-formatter': async () => (await import('./pages/JsonFormatterPage.tsx')).JsonFormatterPage,
  'sql-formatter': async () => (await import('./pages/SqlFormatterPage.tsx')).SqlFormatterPage,
}

type FormatterKind = keyof typeof FORMATTERS
type ToolPageKind = FormatterKind | 'developer-tools'

interface FormatterProps extends Visitor {
  readonly kind: FormatterKind
  /** What the web site puts around a formatter: its header and its questions. */
  readonly loadFrame: ComponentLoader<
    Visitor & { readonly kind: FormatterKind; readonly children: ReactNode }
  >
}

interface ToolRouteProps extends Partial<Visitor>, Pick<FormatterProps, 'loadFrame'> {
  readonly kind: ToolPageKind
}

export function isToolPage(kind: string | null): kind is ToolPageKind {
  return kind === 'developer-tools' || (kind !== null && Object.hasOwn(FORMATTERS, kind))
}

/** The formatters that fill a window. Each loads when it is opened. */
export function ToolRoute({ kind, isAuthenticated = false, loadFrame }: ToolRouteProps) {
  if (kind === 'developer-tools') {
    return (
      <LatePart load={loadToolsWindow} waiting={<PageLoading />}>
        {(Page) => <Page />}
      </LatePart>
    )
  }
  return <Formatter {...{ kind, isAuthenticated, loadFrame }} />
}

function Formatter({ kind, isAuthenticated, loadFrame }: FormatterProps) {
  const loadPage = FORMATTERS[kind]
  const loadBoth = useCallback(
    async () => (await Promise.all([loadFrame(), loadAhead(loadPage)]))[0],
    [loadFrame, loadPage],
  )
  return (
    <LatePart load={loadBoth} waiting={<PageLoading />}>
      {(Frame) => (
        <Frame kind={kind} isAuthenticated={isAuthenticated}>
          <LatePart load={loadPage}>
            {(Page) => <Page isAuthenticated={isAuthenticated} />}
          </LatePart>
        </Frame>
      )}
    </LatePart>
  )
}
