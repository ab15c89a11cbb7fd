import type { Editor, TiptapEditorHTMLElement } from '@tiptap/core'
import { DOMParser, type Node } from '@tiptap/pm/model'
import { Selection, TextSelection } from '@tiptap/pm/state'
import { isInTable } from '@tiptap/pm/tables'
import type { EditorProps } from '@tiptap/pm/view'
import { EditorContent, useEditor } from '@tiptap/react'
import { type CSSProperties, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { normalizeGuideHtml, toStyledGuideHtml } from '../../model/guide/guideHtml.ts'
import { keepCaretInSight } from './caretInSight.ts'
import { createGuideEditorExtensions, SHORTCUTS } from './extensions.ts'
import { LinkDialog } from './LinkDialog.tsx'
import { type LinkTarget, linkTargetOf, removeLink, writeLink } from './linkCommands.ts'
import { cleanPastedText, readPastedText } from './pastedText.ts'
import { usePasteNotice } from './pasteNotice.ts'
import {
  cleanPastedHtml,
  keepCodeApart,
  linkWords,
  openOnlyCell,
  pasteCells,
  pasteItemsBesideItem,
} from './pasting.ts'
import { Toolbar } from './Toolbar.tsx'
import '../reading/guide/guideText.css'
import './RichTextEditor.css'

interface RichTextEditorProps {
  /** The accessible name of the editing area. */
  readonly label: string
  /** Guide HTML. Read once, as are `allowTables` and `pressed`. */
  readonly initialValue: string
  /** Where the caret goes: in a view of the same text that was pressed to get the editor. */
  readonly pressed?: CaretPosition | null
  /** Gets the normalised HTML after each edit, and `initialValue` when all edits were taken back. */
  readonly onChange: (html: string) => void
  readonly placeholder?: string
  readonly disabled?: boolean
  readonly allowTables?: boolean
  /** Without a frame of its own, for a card that has one. */
  readonly bare?: boolean
  readonly autoFocus?: boolean
}

/**
 * The editor of formatted text. It keeps the text itself and never takes a value back, or undo
 * would bring one record's text into the next: another record is another `key`.
 */
export function RichTextEditor(props: RichTextEditorProps) {
  const t = useTranslator()
  const { label, onChange, placeholder = '', disabled = false, bare = false, autoFocus } = props
  const [{ initialValue, allowTables = false, pressed }] = useState(props)
  const [formerCaret] = useState(readCaret)
  const [linkTarget, setLinkTarget] = useState<LinkTarget | null>(null)
  const [pasteNotice, notePaste] = usePasteNotice()
  const plainText = useRef('')

  const options = useMemo(
    () => ({
      extensions: createGuideEditorExtensions(allowTables),
      content: toStyledGuideHtml(initialValue, { allowTables }),
      injectCSS: false,
      ...SHORTCUTS,
    }),
    [initialValue, allowTables],
  )
  const editorProps = useMemo<EditorProps>(
    () => ({
      attributes: {
        class: 'guide-markup-content guide-rich-editor__content',
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': label,
        'aria-placeholder': placeholder,
        'aria-readonly': String(disabled),
      },
      handleDOMEvents: {
        paste: (_, { clipboardData }) => {
          plainText.current = clipboardData?.getData('text/plain') ?? ''
        },
        drop: (_, { dataTransfer }) => {
          plainText.current = dataTransfer?.getData('text/plain') ?? ''
        },
      },
      transformPastedHTML: (html, { state }) =>
        cleanPastedHtml(html, allowTables, isInTable(state), plainText.current),
      transformPastedText: cleanPastedText,
      clipboardTextParser: readPastedText,
      transformPasted: (slice, view) => keepCodeApart(openOnlyCell(slice, view), view),
      handlePaste: (view, event, slice) => {
        notePaste(event.clipboardData, slice.size === 0)
        // An empty paste would take the selected text away.
        if (slice.size === 0) return true
        return (
          pasteItemsBesideItem(view, slice) ||
          pasteCells(view, event, slice) ||
          linkWords(view, slice)
        )
      },
      handleDrop: (_, { dataTransfer }, slice) => notePaste(dataTransfer, slice.size === 0),
    }),
    [label, placeholder, disabled, allowTables, notePaste],
  )
  const editor = useEditor({ ...options, editorProps, editable: !disabled })
  useEffect(() => editor.setEditable(!disabled, false), [editor, disabled])
  useEffect(() => keepCaretInSight(editor), [editor])
  useEffect(() => {
    // Until then, the text is being put in its place.
    if (autoFocus) queueMicrotask(() => placeCaret(editor, pressed))
  }, [editor, pressed, autoFocus])
  useEffect(() => {
    if (document.activeElement !== document.body || formerCaret?.html !== editor.getHTML()) return
    const { view, state } = editor
    view.focus()
    view.dispatch(state.tr.setSelection(Selection.fromJSON(state.doc, formerCaret.selection)))
  }, [editor, formerCaret])

  const report = useEffectEvent(onChange)
  useEffect(
    () => watchEdits(editor, initialValue, allowTables, (html) => report(html)),
    [editor, initialValue, allowTables],
  )

  const finishLink = (change: () => void) => {
    if (!disabled) change()
    setLinkTarget(null)
  }
  return (
    <div className={joinClassNames('guide-rich-editor', !bare && 'is-framed')}>
      <Toolbar
        {...{ editor, allowTables, disabled }}
        onLink={() => setLinkTarget(linkTargetOf(editor))}
      />
      <EditorContent
        editor={editor}
        style={{ '--guide-placeholder': JSON.stringify(placeholder) } as CSSProperties}
      />
      <StatusLine className="guide-paste-notice">{pasteNotice && t(pasteNotice)}</StatusLine>
      {linkTarget && (
        <DialogPortal>
          <LinkDialog
            target={linkTarget}
            onApply={(url, text) => finishLink(() => writeLink(editor, url, text))}
            onRemove={() => finishLink(() => removeLink(editor))}
            onClose={() => setLinkTarget(null)}
          />
        </DialogPortal>
      )}
    </div>
  )
}

/** Of an editor that is built anew for a colleague's change: the former one is still there. */
function readCaret() {
  const { editor } = document.activeElement as TiptapEditorHTMLElement
  return editor && { html: editor.getHTML(), selection: editor.state.selection.toJSON() }
}

/**
 * Where the text was pressed, or else at its end, but in the first cell of a table that begins it: cells are
 * filled from there.
 */
function placeCaret({ view }: Editor, pressed: CaretPosition | null | undefined): void {
  const { tr, doc } = view.state
  const beginsWithTable = doc.firstChild?.type.name === 'table'
  const end = beginsWithTable ? Selection.atStart(doc) : Selection.atEnd(doc)
  view.focus()
  view.dispatch(tr.setSelection(pressed ? caretAt(pressed, doc) : end).scrollIntoView())
}

/** The lines may break elsewhere in the editor, but the text is the same. */
function caretAt({ offsetNode: node, offset }: CaretPosition, doc: Node): Selection {
  const place: { node: globalThis.Node; offset: number; pos?: number } = { node, offset }
  const view = node.getRootNode()
  DOMParser.fromSchema(doc.type.schema).parse(view, { findPositions: [place] })
  // An empty text is pressed on the words that ask for one.
  const position = doc.resolve(Math.min(place.pos ?? Infinity, doc.content.size))
  // Never a selected ruled line: the first letter would replace it.
  return TextSelection.between(position, position)
}

/** The editor writes the same text a little differently than it was stored: that is no edit. */
function watchEdits(
  editor: Editor,
  initialValue: string,
  allowTables: boolean,
  report: (html: string) => void,
): () => void {
  const read = () => normalizeGuideHtml(editor.getHTML(), { allowTables })
  const untouched = read()
  let reported = untouched
  const handleUpdate = () => {
    const html = read()
    if (html === reported) return
    reported = html
    report(html === untouched ? initialValue : html)
  }
  editor.on('update', handleUpdate)
  return () => editor.off('update', handleUpdate)
}
