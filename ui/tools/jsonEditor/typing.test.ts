import { EditorSelection, EditorState, type TransactionSpec } from '@codemirror/state'
import { describe, expect, it } from 'vitest'
import { indent, outdent, pasteJson, splitBrackets, typeCharacter } from './typing.ts'

/** "|" marks the caret, or both ends of the selection. */
function readState(marked: string): EditorState {
  const [before = '', selected, after] = marked.split('|')
  const hasSelection = after !== undefined
  return EditorState.create({
    doc: marked.replaceAll('|', ''),
    selection: EditorSelection.range(
      before.length,
      before.length + (hasSelection ? (selected ?? '').length : 0),
    ),
  })
}

function writeState({ doc, selection }: EditorState): string {
  const { from, to, empty } = selection.main
  const text = doc.toString()
  return `${text.slice(0, from)}|${text.slice(from, to)}${empty ? '' : '|'}${text.slice(to)}`
}

type Edit = (state: EditorState) => TransactionSpec | null
const typing =
  (character: string): Edit =>
  (state) =>
    typeCharacter(state, character)
const pasting =
  (text: string): Edit =>
  (state) =>
    pasteJson(state, text)

describe('an edit', () => {
  it.each<[string, Edit, string, string | null]>([
    ['Tab at the caret', indent, 'a|b', 'a  |b'],
    ['Tab over lines', indent, 'a|b\nc\nd|e', '  a|b\n  c\n  d|e'],
    ['Shift-Tab over lines', outdent, '  a|b\n c\n    d|e', 'a|b\nc\n  d|e'],
    ['Shift-Tab inside the indentation', outdent, 'x\n |  a', 'x\n| a'],
    ['Shift-Tab from the start of a line', outdent, '|  a\n  b|', '|a\nb|'],
    ['Shift-Tab without indentation', outdent, 'a|', 'a|'],
    ['Enter between braces', splitBrackets, '    {|}', '    {\n      |\n    }'],
    ['Enter between brackets', splitBrackets, '[|]', '[\n  |\n]'],
    ['Enter between others', splitBrackets, '[|}', null],
    ['Enter at the start', splitBrackets, '|{}', null],
    ['a bracket around a selection', typing('{'), '|a|', '{|a|}'],
    ['an opening bracket', typing('['), 'a|', 'a[|]'],
    ['a quote', typing('"'), '|', '"|"'],
    ['a quote before a quote', typing('"'), '"a|"', '"a"|'],
    ['a closing bracket before the same', typing('}'), '{|}', '{}|'],
    ['a closing bracket before another', typing('}'), '{|]', null],
    ['a letter', typing('a'), '|', null],
    [
      'pasted JSON',
      pasting('{"a":1.0,"id":9007199254740993}'),
      'x|y|z',
      'x{\n  "a": 1,\n  "id": 9007199254740993\n}|z',
    ],
    ['pasted JSON with a trailing comma', pasting('[1,]'), '|', null],
    ['pasted blanks', pasting(' '), '|', null],
  ])('%s', (_name, edit, before, after) => {
    const state = readState(before)
    const change = edit(state)
    expect(change && writeState(state.update(change).state)).toBe(after)
  })
})
