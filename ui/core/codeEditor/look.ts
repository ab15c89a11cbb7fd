import { HighlightStyle, syntaxHighlighting } from '@codemirror/language'
import type { Extension } from '@codemirror/state'
import { EditorView } from '@codemirror/view'
import { tags } from '@lezer/highlight'

const ring = (color: string) => ({
  borderColor: `var(${color})`,
  boxShadow: `0 0 0 2px color-mix(in srgb, var(${color}) 32%, transparent)`,
})

/** The colours are those of the page, so an open editor follows its theme. */
const frame = EditorView.theme({
  '&': {
    overflow: 'hidden',
    border: '1px solid var(--app-line-control)',
    borderRadius: 'var(--app-radius-2)',
    color: 'var(--app-code-text)',
    fontSize: '13px',
    backgroundColor: 'var(--app-code-bg)',
  },
  '&.cm-focused': { outline: 'none', ...ring('--app-focus') },
  '&.has-selection, &.cm-focused.has-selection': ring('--app-info-line'),
  '.cm-scroller': {
    maxHeight: 'var(--code-editor-max-height, none)',
    fontFamily: 'var(--app-font-editor)',
    lineHeight: '1.75',
  },
  '.cm-content': {
    minHeight: 'var(--code-editor-min-height)',
    caretColor: 'var(--app-text-strong)',
  },
  '.cm-cursor': { borderLeftColor: 'var(--app-text-strong)' },
  '.cm-selectionBackground, &.cm-focused > .cm-scroller > .cm-selectionLayer .cm-selectionBackground':
    { backgroundColor: 'var(--app-accent-soft-strong)' },
  '.cm-placeholder': { color: 'var(--app-text-faint)', whiteSpace: 'pre-wrap' },
  '.cm-line': { padding: '0 8px' },
  '.cm-gutters': {
    // Down to the editor's end; by itself it ends with the text.
    alignSelf: 'stretch',
    height: 'auto',
    borderRight: '1px solid var(--app-line)',
    color: 'var(--app-code-gutter)',
    backgroundColor: 'transparent',
  },
  '.cm-lineNumbers .cm-gutterElement': { minWidth: '22px', padding: '0 6px 0 0' },
  // The same room as for the marks of errors, so that editors below each other line up.
  '.cm-lineNumbers:first-child .cm-gutterElement': { minWidth: '34px', paddingLeft: '12px' },
  '.cm-gutter-lint': { width: '12px' },
  '.cm-gutter-lint .cm-gutterElement': { padding: '6px 0 0 2px' },
  '.cm-lint-marker': { width: '10px', height: '10px' },
  // A band over the line of the caret would cover the whole of a minified file: its number is marked.
  '.cm-activeLine, .cm-activeLineGutter': { backgroundColor: 'transparent' },
  '&.cm-focused .cm-activeLineGutter': { color: 'var(--app-text-strong)', fontWeight: '600' },
  '&.cm-focused .cm-matchingBracket': {
    outline: '1px solid var(--app-accent-line)',
    backgroundColor: 'transparent',
  },
  '&.cm-focused .cm-nonmatchingBracket': {
    color: 'var(--app-danger-text)',
    backgroundColor: 'transparent',
  },
  '.cm-searchMatch': { backgroundColor: 'var(--app-code-match)' },
  '.cm-searchMatch-selected': { backgroundColor: 'var(--app-code-match-current)' },
  '.cm-tooltip': {
    border: '0',
    borderRadius: 'var(--app-radius-2)',
    color: 'var(--app-text)',
    fontFamily: 'var(--app-font)',
    fontSize: 'var(--app-type-xs)',
    backgroundColor: 'var(--app-surface-raised)',
    boxShadow: 'var(--app-shadow-2)',
  },
})

const searchPanel = EditorView.theme({
  '.cm-panels': { color: 'var(--app-text)', backgroundColor: 'var(--app-surface-subtle)' },
  '.cm-panels.cm-panels-top': { borderBottom: '1px solid var(--app-line)' },
  '.cm-panel.cm-search': {
    padding: '6px 32px 6px 8px',
    fontFamily: 'var(--app-font)',
    fontSize: 'var(--app-type-xs)',
  },
  '.cm-panel.cm-search label': {
    display: 'inline-flex',
    alignItems: 'center',
    gap: '4px',
    fontSize: 'var(--app-type-xs)',
    verticalAlign: 'middle',
  },
  '.cm-panel.cm-search input[type=checkbox]': { accentColor: 'var(--app-accent)' },
  '.cm-panel.cm-search [name=close]': {
    top: '6px',
    right: '8px',
    width: '24px',
    height: '24px',
    color: 'var(--app-text-muted)',
    fontSize: '16px',
    cursor: 'pointer',
  },
  '.cm-textfield, .cm-button': {
    height: 'var(--app-control-xs)',
    padding: '0 8px',
    border: '1px solid var(--app-line-control)',
    borderRadius: 'var(--app-radius-1)',
    color: 'var(--app-text)',
    fontSize: 'var(--app-type-xs)',
    backgroundColor: 'var(--app-surface)',
    backgroundImage: 'none',
  },
  '.cm-button:hover': {
    backgroundImage: 'linear-gradient(var(--app-hover), var(--app-hover))',
  },
  '.cm-button:active': {
    backgroundImage: 'linear-gradient(var(--app-pressed), var(--app-pressed))',
  },
})

const syntax = HighlightStyle.define([
  { tag: tags.propertyName, color: 'var(--app-code-key)', fontWeight: '600' },
  { tag: tags.string, color: 'var(--app-code-string)' },
  { tag: tags.number, color: 'var(--app-code-number)' },
  { tag: tags.keyword, color: 'var(--app-code-keyword)', fontWeight: '700' },
  { tag: tags.bool, color: 'var(--app-code-keyword)', fontWeight: '600' },
  { tag: tags.null, color: 'var(--app-code-function)', fontWeight: '600' },
  { tag: tags.punctuation, color: 'var(--app-code-punct)' },
])

/** The frame tells that a part of the text is selected, also when that is scrolled out of sight. */
const selectionMark = EditorView.editorAttributes.of(({ state }) =>
  state.selection.main.empty ? null : { class: 'has-selection' },
)

export const codeEditorLook: Extension = [
  frame,
  searchPanel,
  syntaxHighlighting(syntax),
  selectionMark,
]
