import type { Editor } from '@tiptap/core'

/** What a link would be made of. With neither an address nor a text, it is a new piece of text. */
export interface LinkTarget {
  /** The address of the link that the selection lies in. */
  readonly url: string
  readonly selectedText: string
}

export function linkTargetOf(editor: Editor): LinkTarget {
  const { doc, selection } = editor.state
  return {
    url: editor.getAttributes('link').href ?? '',
    selectedText: doc.textBetween(selection.from, selection.to, ' ').trim(),
  }
}

/** Links the selection or the whole link around it; with a `newText`, puts that in its place. */
export function writeLink(editor: Editor, href: string, newText: string | null): void {
  const chain = editor.chain().focus()
  if (newText === null) {
    chain.extendMarkRange('link').setLink({ href }).run()
    return
  }
  chain
    .insertContent({ type: 'text', text: newText, marks: [{ type: 'link', attrs: { href } }] })
    // What is typed next is no part of the link.
    .unsetMark('link')
    .run()
}

export function removeLink(editor: Editor): void {
  editor.chain().focus().extendMarkRange('link').unsetLink().run()
}
