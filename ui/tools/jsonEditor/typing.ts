import { isolateHistory } from '@codemirror/commands'
import {
  EditorSelection,
  type EditorState,
  type Extension,
  type Line,
  Prec,
  type StateCommand,
  type Transaction,
  type TransactionSpec,
} from '@codemirror/state'
import { EditorView, keymap } from '@codemirror/view'
import { readJson } from '../../model/json/jsonText.ts'

const INDENT = '  '
const PARTNERS: ReadonlyMap<string, string> = new Map([
  ['{', '}'],
  ['[', ']'],
  ['"', '"'],
])
const CLOSING_CHARACTERS: ReadonlySet<string> = new Set(PARTNERS.values())

/** What typing and pasting do in JSON. A read-only editor leaves them to the page. */
export const jsonTyping: Extension = Prec.highest([
  keymap.of([
    { key: 'Tab', run: edit(indent), shift: edit(outdent) },
    { key: 'Enter', run: edit(splitBrackets) },
  ]),
  EditorView.inputHandler.of((view, _from, _to, text) =>
    edit((state) => typeCharacter(state, text))(view),
  ),
  EditorView.domEventHandlers({
    paste: (event, view) => {
      const text = event.clipboardData?.getData('text/plain') ?? ''
      const steps = view.state.readOnly ? [] : pasteJson(view.state, text)
      if (steps.length === 0) return false
      event.preventDefault()
      view.dispatch(steps)
      return true
    },
  }),
])

/** A null leaves the key to the editor's own bindings. */
type Edit = (state: EditorState) => TransactionSpec | null

function edit(change: Edit): StateCommand {
  return ({ state, dispatch }) => {
    const transaction = state.readOnly ? null : change(state)
    if (transaction) dispatch(state.update({ scrollIntoView: true, ...transaction }))
    return transaction !== null
  }
}

export function indent({ doc, selection }: EditorState): TransactionSpec {
  const { from, to, empty } = selection.main
  const starts = empty ? [from] : linesOf(doc, from, to).map((line) => line.from)
  return {
    changes: starts.map((start) => ({ from: start, insert: INDENT })),
    selection: EditorSelection.range(from + INDENT.length, to + INDENT.length * starts.length),
    userEvent: 'input.indent',
  }
}

export function outdent({ doc, selection }: EditorState): TransactionSpec {
  const { from, to } = selection.main
  const lines = linesOf(doc, from, to)
  const removed = lines.map(({ text }) => (/^ {0,2}/.exec(text)?.[0] ?? '').length)
  const firstStart = doc.lineAt(from).from
  const place = (position: number, removedBefore: number) =>
    Math.max(firstStart, position - removedBefore)
  return {
    changes: lines.map((line, index) => ({
      from: line.from,
      to: line.from + (removed[index] ?? 0),
    })),
    selection: EditorSelection.range(
      place(from, removed[0] ?? 0),
      place(
        to,
        removed.reduce((sum, count) => sum + count, 0),
      ),
    ),
    userEvent: 'delete.dedent',
  }
}

export function splitBrackets(state: EditorState): TransactionSpec | null {
  const { from, empty } = state.selection.main
  if (!empty || !/^(?:\{\}|\[\])$/.test(state.sliceDoc(from - 1, from + 1))) return null
  const outer = `\n${/^\s*/.exec(state.doc.lineAt(from).text)?.[0] ?? ''}`
  const inner = outer + INDENT
  return {
    changes: { from, insert: inner + outer },
    selection: { anchor: from + inner.length },
    userEvent: 'input',
  }
}

export function typeCharacter(state: EditorState, character: string): TransactionSpec | null {
  const { from, to, empty } = state.selection.main
  if (empty && CLOSING_CHARACTERS.has(character) && state.sliceDoc(to, to + 1) === character) {
    return { selection: { anchor: to + 1 } }
  }
  const partner = PARTNERS.get(character)
  if (partner === undefined) return null
  return {
    changes: [
      { from, insert: character },
      { from: to, insert: partner },
    ],
    selection: EditorSelection.range(from + 1, to + 1),
    userEvent: 'input.type',
  }
}

/** The text as it came, then indented: one can be undone without the other. None for other texts. */
export function pasteJson(state: EditorState, text: string): readonly Transaction[] {
  let pretty: string
  try {
    pretty = readJson(text).pretty
  } catch {
    return []
  }
  const pasted = state.update({
    ...state.replaceSelection(text),
    annotations: isolateHistory.of('before'),
    scrollIntoView: true,
    userEvent: 'input.paste',
  })
  const { from } = state.selection.main
  const to = pasted.state.selection.main.head
  if (pasted.state.sliceDoc(from, to) === pretty) return [pasted]
  const indented = pasted.state.update({
    changes: { from, to, insert: pretty },
    selection: { anchor: from + pretty.length },
    annotations: isolateHistory.of('full'),
    scrollIntoView: true,
    userEvent: 'input.paste',
  })
  return [pasted, indented]
}

function linesOf(doc: EditorState['doc'], from: number, to: number): Line[] {
  const first = doc.lineAt(from).number
  const count = doc.lineAt(to).number - first + 1
  return Array.from({ length: count }, (_, index) => doc.line(first + index))
}
