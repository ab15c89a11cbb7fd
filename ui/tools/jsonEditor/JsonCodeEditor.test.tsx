import { EditorView } from '@codemirror/view'
import { act, cleanup, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import { validateJson } from '../../model/json/jsonValidation.ts'
import { JsonCodeEditor } from './JsonCodeEditor.tsx'

afterEach(cleanup)

let setOwnText: (text: string) => void

function Owner() {
  const [text, setText] = useState('{"a": }')
  setOwnText = setText
  return (
    <>
      <JsonCodeEditor value={text} onChange={setText} validation={validateJson(text)} />
      <output>{text}</output>
    </>
  )
}

it('shows the text of its owner, what is wrong with it, and reports edits', async () => {
  render(<Owner />)
  const editor = await screen.findByRole('textbox', { name: 'JSON 편집기' })
  const view = EditorView.findFromDOM(editor)
  if (!view) throw new Error('There is no editor')
  expect(editor.textContent).toBe('{"a": }')
  expect(screen.getByText('JSON 오류')).toBeTruthy()
  expect(screen.getByText('Line 1, Col 7')).toBeTruthy()

  act(() => view.dispatch({ changes: { from: 6, insert: '1' } }))
  expect(screen.getByRole('status').textContent).toBe('{"a": 1}')
  expect(screen.getByText('유효한 JSON')).toBeTruthy()

  act(() => setOwnText('[]'))
  expect(view.state.doc.toString()).toBe('[]')
})

it('keeps the caret when its owner shows an edit only after the next one', async () => {
  const told: string[] = []
  const editorOf = (value: string) => (
    <JsonCodeEditor
      value={value}
      onChange={(text) => told.push(text)}
      validation={validateJson(value)}
    />
  )
  const { rerender } = render(editorOf(''))
  const view = EditorView.findFromDOM(await screen.findByRole('textbox', { name: 'JSON 편집기' }))
  if (!view) throw new Error('There is no editor')
  const type = (text: string) => act(() => view.dispatch(view.state.replaceSelection(text)))
  type('1')
  type('2')
  for (const shown of [...told]) {
    rerender(editorOf(shown))
    type('3')
  }
  expect(view.state.doc.toString()).toBe('1233')
  rerender(editorOf('[]'))
  expect(view.state.doc.toString()).toBe('[]')
})
