import { json } from '@codemirror/lang-json'
import { ensureSyntaxTree } from '@codemirror/language'
import { EditorView } from '@codemirror/view'
import { expect, it } from 'vitest'
import { bracketPairs } from './brackets.ts'

it.each([
  ['a text that nobody has parsed', '{"a": "1)"}', [], 0],
  ['broken code', '{"a": 1', json(), 1],
  ['code', '{"a": "1)"}', json(), 0],
])('%s has its lone brackets marked once they are known: %s', (_, doc, language, count) => {
  const view = new EditorView({ doc, extensions: [bracketPairs, language] })
  ensureSyntaxTree(view.state, doc.length, 5000)
  view.dispatch({ selection: { anchor: 1 } })
  expect(view.dom.querySelectorAll('.cm-nonmatchingBracket')).toHaveLength(count)
  view.destroy()
})
