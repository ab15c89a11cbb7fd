import { type MouseEvent, useLayoutEffect, useRef, useState } from 'react'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { TypeAhead } from '../../core/components/TypeAhead.tsx'
import { afterSyllable } from '../../core/keyboard/earlySyllable.ts'
import { focusRegion } from '../../core/keyboard/focusRegion.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useLateComponent } from '../../core/state/useLateComponent.ts'
import { GuideHtmlView } from '../reading/guide/GuideHtmlView.tsx'
import { keepTextInPlace } from './keepTextInPlace.ts'
import { pressedPlace } from './pressedPlace.ts'
import type { RichTextSurfaceProps } from './RichTextSurface.tsx'
import './RichTextEditor.css'

interface RichTextEditorProps extends RichTextSurfaceProps {
  /** Without a frame of its own, for a card that has one. */
  readonly bare?: boolean
  readonly autoFocus?: boolean
}

const loadSurface = afterSyllable(
  async () => (await import('./RichTextSurface.tsx')).RichTextSurface,
)

/**
 * The editor of formatted text. It keeps the text itself and never takes a value back, or undo
 * would bring one record's text into the next: another record is another `key`.
 */
export function RichTextEditor({ bare = false, autoFocus, ...props }: RichTextEditorProps) {
  const t = useTranslator()
  const region = useRef<HTMLDivElement>(null)
  const [pressed, setPressed] = useState(props.pressed)
  useLayoutEffect(() => {
    if (autoFocus) focusRegion(region.current)
  }, [autoFocus])
  const { Component: Surface, hasFailed, retry } = useLateComponent(loadSurface)
  const loading = t('편집기를 불러오는 중입니다...')
  // Also at the second press of two, typed text goes where it is kept for the editor.
  const waitForEditor = (event: MouseEvent) => {
    event.preventDefault()
    focusRegion(region.current)
    setPressed(pressedPlace(event, region.current?.lastElementChild) ?? pressed)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps the focus
    <div
      ref={region}
      className={joinClassNames('guide-rich-editor', !bare && 'is-framed')}
      onMouseDown={Surface ? undefined : waitForEditor}
    >
      {!Surface && !hasFailed && <TypeAhead label={loading} />}
      {Surface ? (
        <Surface {...props} pressed={pressed} />
      ) : (
        <>
          <div ref={keepTextInPlace} className="guide-toolbar">
            {hasFailed ? (
              <ErrorPanel
                message={t('본문 편집기를 열지 못했습니다.')}
                onReload={() => {
                  focusRegion(region.current)
                  retry()
                }}
              />
            ) : (
              <p role="status">{loading}</p>
            )}
          </div>
          {/* Whoever pressed on it reads on: a shorter page would scroll to another place. */}
          <div className="guide-rich-editor-waiting" inert>
            {props.initialValue ? (
              <GuideHtmlView content={props.initialValue} allowTables={props.allowTables} />
            ) : (
              props.placeholder
            )}
          </div>
        </>
      )}
    </div>
  )
}
