import type { Editor } from '@tiptap/core'
import { guideFontSizeBucket } from '../../model/guide/guideFormat.ts'

export type GuideEditorToolbarState = ReturnType<typeof readToolbarState>

/** What holds at the selection. */
export function readToolbarState(editor: Editor) {
  return {
    bold: editor.isActive('bold'),
    italic: editor.isActive('italic'),
    underline: editor.isActive('underline'),
    code: editor.isActive('code'),
    link: editor.isActive('link'),
    paragraph: editor.isActive('paragraph'),
    heading1: editor.isActive('heading', { level: 1 }),
    heading2: editor.isActive('heading', { level: 2 }),
    heading3: editor.isActive('heading', { level: 3 }),
    bulletList: editor.isActive('bulletList'),
    orderedList: editor.isActive('orderedList'),
    blockquote: editor.isActive('blockquote'),
    codeBlock: editor.isActive('codeBlock'),
    table: editor.isActive('table'),
    alignCenter: editor.isActive({ textAlign: 'center' }),
    alignRight: editor.isActive({ textAlign: 'right' }),
    fontSize: guideFontSizeBucket(editor.getAttributes('textStyle').fontSize ?? ''),
    canUndo: editor.can().undo(),
    canRedo: editor.can().redo(),
  }
}
