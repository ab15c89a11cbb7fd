import type { Editor } from '@tiptap/core'
import { paneOf } from '../pane/paneOf.ts'

const GAP = 8

/** Browser and editor take the caret for seen while it lies under the sticky strip and toolbar. */
export function keepCaretInSight(editor: Editor): () => void {
  const reveal = () => {
    const { view, state } = editor
    const pane = paneOf(view.dom)
    const toolbar = view.dom.closest('.guide-rich-editor')?.querySelector('.guide-toolbar')
    if (!pane || !toolbar || !view.hasFocus()) return
    const stickyTop = Number.parseFloat(getComputedStyle(toolbar).top)
    const covered = pane.getBoundingClientRect().top + stickyTop + toolbar.clientHeight + GAP
    const { top } = view.coordsAtPos(state.selection.head)
    if (top < covered) pane.scrollTop -= covered - top
  }
  editor.on('selectionUpdate', reveal)
  return () => editor.off('selectionUpdate', reveal)
}
