import { EditorState, type Extension } from '@codemirror/state'
import { type CSSProperties, type Ref, useMemo } from 'react'
import { isColourable } from '../../../core/codeEditor/colourLimit.ts'
import { findShortcutCapture, searchSupport } from '../../../core/codeEditor/search.ts'
import { codeEditorSetup } from '../../../core/codeEditor/setup.ts'
import {
  type CodeEditorHandle,
  type EditListener,
  useCodeEditor,
} from '../../../core/codeEditor/useCodeEditor.ts'
import { translate } from '../../../core/language/translate.ts'
import { useAppLanguage } from '../../../core/language/useAppLanguage.ts'
import type { SqlDialect } from '../formatting/sqlDialects.ts'
import { type PasteRule, pasteFormatting } from './pasteFormatting.ts'
import { sqlSyntax } from './sqlSyntax.ts'

interface SqlCodeEditorProps {
  readonly ref: Ref<CodeEditorHandle>
  readonly value: string
  readonly onChange: EditListener
  readonly language: SqlDialect
  /** A CSS length; a longer text scrolls. */
  readonly height: string
  /** Another rule drops the paste that waits for this one. */
  readonly formatOnPaste?: PasteRule
  readonly tabSize?: number
  readonly placeholder?: string
  readonly captureFindShortcut?: boolean
}

export function SqlCodeEditor({
  ref,
  value,
  onChange,
  language,
  height,
  formatOnPaste,
  tabSize = 2,
  placeholder,
  captureFindShortcut = false,
}: SqlCodeEditorProps) {
  useAppLanguage()
  const label = translate('SQL 입력')
  const hasColours = isColourable(value)
  // By itself, so that it outlives the change of dialect that a paste brings about.
  const pasting = useMemo(() => formatOnPaste && pasteFormatting(formatOnPaste), [formatOnPaste])
  const extension = useMemo(
    (): Extension => [
      searchSupport,
      captureFindShortcut ? findShortcutCapture : [],
      EditorState.tabSize.of(tabSize),
      codeEditorSetup({ label, placeholder }),
      hasColours ? sqlSyntax(language) : [],
      pasting ?? [],
    ],
    [captureFindShortcut, tabSize, label, placeholder, hasColours, language, pasting],
  )
  const { host } = useCodeEditor({ ref, value, onChange, extension })
  const heights = {
    '--code-editor-min-height': height,
    '--code-editor-max-height': height,
  } as CSSProperties
  return <div ref={host} className="app-code-editor" style={heights} />
}
