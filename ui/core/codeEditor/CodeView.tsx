import { LatePart } from '../components/LatePart.tsx'
import { useTranslator } from '../language/useAppLanguage.ts'
import type { CodeViewSurfaceProps } from './CodeViewSurface.tsx'
import { EditorWaiting } from './EditorWaiting.tsx'
import './CodeView.css'

const loadSurface = async () => (await import('./CodeViewSurface.tsx')).CodeViewSurface

/** Shows a text of any kind and length, to be read, searched and copied. It is as high as its parent. */
export function CodeView(props: CodeViewSurfaceProps) {
  const t = useTranslator()
  const waiting = <EditorWaiting label={t('불러오는 중')} className="app-code-view" />
  return (
    <LatePart load={loadSurface} waiting={waiting}>
      {(Surface) => <Surface {...props} />}
    </LatePart>
  )
}
