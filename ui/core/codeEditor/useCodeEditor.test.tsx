import { EditorView } from '@codemirror/view'
import { act, cleanup, render } from '@testing-library/react'
import { createRef, type Ref } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { type CodeEditorHandle, type EditListener, useCodeEditor } from './useCodeEditor.ts'

afterEach(cleanup)

function Editor(props: { ref: Ref<CodeEditorHandle>; onChange: EditListener }) {
  const { host } = useCodeEditor({ ...props, value: 'sample', extension: [] })
  return <div ref={host} />
}

const type = (text: string) => (view: EditorView) =>
  view.dispatch(view.state.replaceSelection(text), { userEvent: 'input.type' })
const paste = (text: string) => (view: EditorView) =>
  view.dispatch(view.state.replaceSelection(text), { userEvent: 'input.paste' })
const selectAll = (view: EditorView) =>
  view.dispatch({ selection: { anchor: 0, head: view.state.doc.length } })
const replace = (text: string) => (_: EditorView, editor: CodeEditorHandle) =>
  editor.replaceText(text)

it.each([
  ['typed', [type('a')], true],
  ['pasted', [paste('a')], false],
  ['formatted', [paste('a'), replace('a;')], false],
  ['typed into a paste', [paste('a'), type('b')], true],
  ['typed, then formatted', [type('a'), replace('a;')], true],
  ['typed, then cleared', [type('a'), replace('')], false],
  ['typed, then replaced by a paste', [type('a'), selectAll, paste('b')], false],
  ['typed beside a paste', [type('a'), paste('b')], true],
])('knows whether some of a text was typed: %s', (_, steps, isTyped) => {
  const onChange = vi.fn()
  const editor = createRef<CodeEditorHandle>()
  const { container } = render(<Editor ref={editor} onChange={onChange} />)
  const view = EditorView.findFromDOM(container.querySelector('.cm-editor') as HTMLElement)
  if (!view || !editor.current) throw new Error('The editor is not drawn')
  selectAll(view)
  for (const step of steps) act(() => step(view, editor.current as CodeEditorHandle))
  expect(onChange.mock.lastCall?.[1]).toBe(isTyped)
})
