import { json } from '@codemirror/lang-json'
import { type Diagnostic, linter, lintGutter, setDiagnostics } from '@codemirror/lint'
import type { EditorState, Extension } from '@codemirror/state'
import { type Ref, useEffect, useMemo } from 'react'
import { isColourable } from '../../core/codeEditor/colourLimit.ts'
import { findShortcutCapture, searchPhrases, searchSupport } from '../../core/codeEditor/search.ts'
import { codeEditorSetup } from '../../core/codeEditor/setup.ts'
import {
  type CodeEditorHandle,
  type EditListener,
  useCodeEditor,
} from '../../core/codeEditor/useCodeEditor.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { JsonValidation } from '../../model/json/jsonValidation.ts'
import { jsonTyping } from './typing.ts'

export type JsonVerdict = Pick<
  JsonValidation,
  'isEmpty' | 'isValid' | 'errorMessage' | 'line' | 'column'
>

export interface JsonEditorSurfaceProps {
  readonly ref?: Ref<CodeEditorHandle>
  readonly value: string
  readonly onChange: EditListener
  /** Of this very value. */
  readonly validation: JsonVerdict
  readonly placeholder?: string
  readonly readOnly?: boolean
  readonly captureFindShortcut?: boolean
}

/** The editor itself, without what stands below it. */
export function JsonEditorSurface({
  ref,
  value,
  onChange,
  validation,
  placeholder,
  readOnly,
  captureFindShortcut = false,
}: JsonEditorSurfaceProps) {
  const language = useAppLanguage()
  const hasColours = isColourable(value)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts follow the language
  const extension = useMemo(
    (): Extension => [
      jsonTyping,
      searchSupport,
      captureFindShortcut ? findShortcutCapture : [],
      // Before the numbers of the lines.
      lintGutter(),
      codeEditorSetup({
        label: translate('JSON 편집기'),
        placeholder,
        readOnly,
      }),
      hasColours ? json() : [],
      linter(null),
      searchPhrases(),
    ],
    [language, placeholder, readOnly, captureFindShortcut, hasColours],
  )
  const { host, view } = useCodeEditor({ ref, value, onChange, extension })
  useEffect(() => {
    if (!view) return
    const { doc } = view.state
    let timer = 0
    const mark = () => {
      // Drawn beside an unfinished syllable, a mark would take it away, and all that is typed afterwards. The finished
      // one is out for a moment, which would shift the mark.
      if (view.composing || !view.state.doc.eq(doc)) timer = window.setTimeout(mark, 100)
      else view.dispatch(setDiagnostics(view.state, findProblems(view.state, validation)))
    }
    mark()
    return () => clearTimeout(timer)
  }, [view, validation])
  return <div ref={host} />
}

/** The owner has read the text already, and knows places that the platform's parser doesn't tell. */
function findProblems({ doc }: EditorState, validation: JsonVerdict): Diagnostic[] {
  const { isEmpty, isValid, line, column, errorMessage } = validation
  if (isEmpty || isValid) return []
  const { from, to } = doc.line(Math.min(line ?? 1, doc.lines))
  const place = Math.min(from + (column ?? 1) - 1, to)
  return [{ from: place, to: place, severity: 'error', message: errorMessage }]
}
