import { type ComponentType, useEffect, useState } from 'react'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { RichTextSurfaceProps } from './RichTextSurface.tsx'
import './RichTextEditor.css'

interface RichTextEditorProps extends RichTextSurfaceProps {
  /** Without a frame of its own, for a card that has one. */
  readonly bare?: boolean
}

/**
 * The editor of formatted text. It keeps the text itself and never takes a value back, or undo
 * would bring one record's text into the next: another record is another `key`.
 */
export function RichTextEditor({ bare = false, ...props }: RichTextEditorProps) {
  const t = useTranslator()
  const { Surface, hasFailed, retry } = useSurface()
  return (
    <div className={joinClassNames('guide-rich-editor', !bare && 'is-framed')}>
      {Surface ? (
        <Surface {...props} />
      ) : (
        <div className="guide-rich-editor-waiting">
          {hasFailed ? (
            <ErrorPanel message={t('본문 편집기를 열지 못했습니다.')} onReload={retry} />
          ) : (
            <>
              <p role="status">{t('편집기를 불러오는 중입니다...')}</p>
              <p>{props.placeholder}</p>
            </>
          )}
        </div>
      )}
    </div>
  )
}

let LoadedSurface: ComponentType<RichTextSurfaceProps> | undefined

/** Not `lazy`: that remembers a failure until the page is loaded anew, and unsaved work with it. */
function useSurface() {
  const [state, setState] = useState<'loading' | 'failed' | 'ready'>(
    LoadedSurface ? 'ready' : 'loading',
  )
  useEffect(() => {
    if (state !== 'loading') return
    import('./RichTextSurface.tsx').then(
      ({ RichTextSurface }) => {
        LoadedSurface = RichTextSurface
        setState('ready')
      },
      () => setState('failed'),
    )
  }, [state])
  return { Surface: LoadedSurface, hasFailed: state === 'failed', retry: () => setState('loading') }
}
