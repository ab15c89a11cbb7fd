import { LatePart } from '../components/LatePart.tsx'
import { Skeleton } from '../components/Skeleton.tsx'
import { useTranslator } from '../language/useAppLanguage.ts'
import type { CodeViewSurfaceProps } from './CodeViewSurface.tsx'
import './CodeView.css'

const loadSurface = async () => (await import('./CodeViewSurface.tsx')).CodeViewSurface

/** Shows a text of any kind and length, to be read, searched and copied. It is as high as its parent. */
export function CodeView(props: CodeViewSurfaceProps) {
  const t = useTranslator()
  const waiting = (
    <div className="app-code-view app-code-editor-loading">
      <Skeleton label={t('불러오는 중')} className="is-held-back" />
    </div>
  )
  return (
    <LatePart load={loadSurface} waiting={waiting}>
      {(Surface) => <Surface {...props} />}
    </LatePart>
  )
}
