import { history, undo } from '@codemirror/commands'
import { EditorView } from '@codemirror/view'
import { expect, it, onTestFinished, vi } from 'vitest'
import { pasteFormatting } from './pasteFormatting.ts'

it.each([
  ['nothing happens', {}, 'a PASTED! z', 'a old z'],
  ['the caret moves', { selection: { anchor: 0 } }, 'a PASTED! z', 'a old z'],
  ['text before it changes', { changes: { from: 0, insert: '>' } }, '>a PASTED! z', '>a pasted z'],
  ['it is edited', { changes: { from: 4, insert: '-' } }, 'a pa-sted z', 'a pasted z'],
])('a paste over a selection, if %s meanwhile', async (_name, meanwhile, after, undone) => {
  const format = vi.fn(async (text: string) => `${text.toUpperCase()}!`)
  const onFormatted = vi.fn()
  const view = new EditorView({
    doc: 'a old z',
    selection: { anchor: 2, head: 5 },
    extensions: [history({ newGroupDelay: 0 }), pasteFormatting({ format, onFormatted })],
  })
  onTestFinished(() => view.destroy())

  view.dispatch(view.state.replaceSelection('pasted'), { userEvent: 'input.paste' })
  view.dispatch(meanwhile)
  await format.mock.results[0]?.value
  expect(view.state.doc.toString()).toBe(after)
  expect(onFormatted).toHaveBeenCalledTimes(after.includes('!') ? 1 : 0)
  undo(view)
  expect(view.state.doc.toString()).toBe(undone)
})
