import { defaultKeymap, history, historyKeymap } from '@codemirror/commands'
import { indentOnInput } from '@codemirror/language'
import { EditorState, type Extension } from '@codemirror/state'
import {
  drawSelection,
  EditorView,
  highlightActiveLine,
  highlightActiveLineGutter,
  highlightSpecialChars,
  keymap,
  lineNumbers,
  placeholder,
} from '@codemirror/view'
import { bracketPairs } from './brackets.ts'
import { codeEditorLook } from './look.ts'

interface CodeEditorSetup {
  /** The accessible name. */
  readonly label: string
  readonly placeholder?: string
  /** Searching, selecting and copying still work. */
  readonly readOnly?: boolean
}

/** What every code editor can do. Put key bindings that come before these in front of it. */
export function codeEditorSetup(options: CodeEditorSetup): Extension {
  return [
    keymap.of([...defaultKeymap, ...historyKeymap]),
    history(),
    lineNumbers(),
    highlightActiveLineGutter(),
    highlightActiveLine(),
    highlightSpecialChars(),
    drawSelection(),
    indentOnInput(),
    bracketPairs,
    EditorView.lineWrapping,
    EditorState.tabSize.of(2),
    EditorState.readOnly.of(options.readOnly ?? false),
    EditorView.contentAttributes.of({ 'aria-label': options.label, tabindex: '0' }),
    options.placeholder ? placeholder(options.placeholder) : [],
    codeEditorLook,
  ]
}
