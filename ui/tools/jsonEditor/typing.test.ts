import { history, undo } from '@codemirror/commands'
import {
  EditorSelection,
  EditorState,
  type Transaction,
  type TransactionSpec,
} from '@codemirror/state'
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
  ])('%s', (_name, edit, before, after) => {
    const state = readState(before)
    const change = edit(state)
    expect(change && writeState(state.update(change).state)).toBe(after)
  })
})

it('pasted JSON changes in its blanks alone, and undoing begins with these', () => {
  let state = EditorState.create({
    doc: 'xyz',
    selection: { anchor: 1, head: 2 },
    extensions: [history()],
  })
  const take = (transaction: Transaction) => {
    state = transaction.state
  }
  pasteJson(state, '{"2":1.0,\r\n"1":"\\/"}').forEach(take)
  const texts = [writeState(state)]
  while (undo({ state, dispatch: take })) texts.push(writeState(state))
  expect(texts).toEqual(['x{\n  "2": 1.0,\n  "1": "\\/"\n}|z', 'x{"2":1.0,\n"1":"\\/"}|z', 'x|y|z'])
})

it.each(['[1,]', ' '])('leaves the pasted text %j to the editor', (text) => {
  expect(pasteJson(readState('|'), text)).toEqual([])
})
