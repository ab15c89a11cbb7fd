import { lazy, Suspense } from 'react'
import type { CodeViewSurfaceProps } from './CodeViewSurface.tsx'
import './CodeView.css'

const CodeViewSurface = lazy(() => import('./CodeViewSurface.tsx'))

/** Shows a text of any kind and length, to be read, searched and copied. It is as high as its parent. */
export function CodeView(props: CodeViewSurfaceProps) {
  return (
    <Suspense fallback={<div className="app-code-view app-code-editor-loading" />}>
      <CodeViewSurface {...props} />
    </Suspense>
  )
}
