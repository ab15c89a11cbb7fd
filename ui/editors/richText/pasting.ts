import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { type Node, Slice } from '@tiptap/pm/model'
import { Plugin, Selection } from '@tiptap/pm/state'
import { CellSelection, handlePaste } from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'
import { toStyledGuideHtml, withStyles } from '../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'
import { type GuideHtmlOptions, sanitizeGuideNodes } from '../../model/guide/sanitize.ts'
import { restoreLines } from './copiedLines.ts'
import { LOST_MARKS, writeLostMarks } from './lostMarks.ts'
import { restoreOfficeLists } from './officeLists.ts'

/** What ours never writes: other editors are made of the same parts, and leave the same mark. */
const FOREIGN = `[colspan]:not([colspan="1"]), [rowspan]:not([rowspan="1"]), ol[type], [style*="white-space"], ${LOST_MARKS}`

/** Buttons that name what they unfold. */
const HEADINGS =
  ':is(h1, h2, h3, h4, h5, h6, header, dt) > [aria-expanded], [aria-expanded]:has(strong, h2, h3, h4), [aria-label^="expand "]'

const TABLE_AMONG_TEXT = /(?!^)<table>|<\/table>(?!$)/

/** What the guide format allows of pasted HTML at this place. */
export function cleanPastedHtml(
  html: string,
  allowTables: boolean,
  isInCell: boolean,
  plainText = '',
): string {
  const pasted = parseGuideHtml(html)
  const foreign = isInCell ? `table, ${FOREIGN}` : FOREIGN
  // The editor's own mark tells that copied items continue a list, and cleaning would remove it.
  const isOwn = pasted?.querySelector('[data-pm-slice]') && !pasted.querySelector(foreign)
  if (isOwn) return html
  if (!pasted) return toStyledGuideHtml(html)
  // Chromium writes a break where the selection begins at the end of a line.
  pasted.querySelector('.Apple-interchange-newline')?.remove()
  const contentButtons = Array.from(pasted.querySelectorAll('button')).filter(isContent)
  restoreOfficeLists(pasted)
  restoreLines(pasted, plainText)
  contentButtons.forEach(makeLine)
  writeLostMarks(pasted)
  // Text that stands loose in a block becomes paragraphs.
  const block = pasted.ownerDocument.createElement('div')
  block.append(pasted)
  const root = pasted.ownerDocument.createElement('div')
  root.append(block)
  const clean = (options: GuideHtmlOptions) => withStyles(sanitizeGuideNodes(root, options))
  const cleaned = clean({ allowTables })
  // The cells of a lone table fill those around the caret, but no cell keeps a table.
  return isInCell && TABLE_AMONG_TEXT.test(cleaned) ? clean({ allowTables: false }) : cleaned
}

/** Cleaning removes all other buttons: their one text says what they do. */
function isContent(button: Element): boolean {
  const [, second = ''] = Array.from(button.children)
    .filter((part) => !part.matches(NO_CONTENT))
    .map((part) => part.textContent.trim())
    .filter((text) => WORD_OR_STATUS.test(text))
  // Behind a word, a number only counts.
  if (/\D/.test(second)) return true
  const text = button.textContent.trim()
  const isColumn = text !== '' && text === button.closest('th')?.textContent.trim()
  return isColumn || button.matches(HEADINGS)
}

/** Icons, keys, and what nobody sees yet, or only screen readers say. */
const NO_CONTENT =
  'svg, i, kbd, :has(kbd), [aria-hidden="true"], [style*="absolute"], [style*="opacity: 0;"]'

/** An address is a word, "12.3k" is none. */
const WORD_OR_STATUS = /(?<!\d)[\p{L}/]|^[1-5]\d\d$/u

/** One line, also where the parts of the button are blocks. */
function makeLine(button: Element): void {
  const line = button.ownerDocument.createElement('p')
  line.append(...button.childNodes)
  button.replaceWith(line)
}

/** Code of several lines does not join the text at the caret: its lines would become one. */
export function keepCodeApart(slice: Slice, { state }: EditorView): Slice {
  const { $to } = state.selection
  const { content, openStart, openEnd } = slice
  const isTextAfter = $to.parentOffset < $to.parent.content.size
  return new Slice(
    content,
    hasCodeLines(content.firstChild) ? 0 : openStart,
    hasCodeLines(content.lastChild) && isTextAfter ? 0 : openEnd,
  )
}

function hasCodeLines(node: Node | null): boolean {
  return node?.type.name === 'codeBlock' && node.textContent.includes('\n')
}

/** A paste is taken back by itself, however fast something was typed before or after it. */
export const pasteAsOwnStep = Extension.create({
  name: 'pasteAsOwnStep',
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleDOMEvents: {
          paste(view) {
            view.dispatch(closeHistory(view.state.tr))
            return false
          },
        },
      },
      appendTransaction: (transactions, _, { tr }) =>
        transactions.some((transaction) => transaction.getMeta('paste')) ? closeHistory(tr) : null,
    }),
  ],
})

/**
 * An item may begin with a list, so items pasted at the start of one would become a list inside it.
 * Answers whether it took the paste.
 */
export function pasteItemsBesideItem(view: EditorView, slice: Slice): boolean {
  const { $from, from, to } = view.state.selection
  const isInItem = $from.depth > 1 && $from.node(-1).type.name === 'listItem'
  const beginsInItem = slice.content.firstChild?.firstChild?.type.name === 'listItem'
  if (!isInItem || from !== $from.start(-1) + 1 || !beginsInItem) return false
  if ($from.parent.content.size === 0 || slice.openStart < TEXT_DEPTH_IN_LIST) return false
  const transaction = view.state.tr.replace(from, to, slice)
  view.dispatch(transaction.scrollIntoView().setMeta('paste', true).setMeta('uiEvent', 'paste'))
  return true
}

/**
 * Puts the caret behind the pasted cells, which the editor's library leaves selected: the next key
 * would empty them all. Answers whether there were any.
 */
export function pasteCells(view: EditorView, event: ClipboardEvent, slice: Slice): boolean {
  if (!handlePaste(view, event, slice)) return false
  const { selection, tr } = view.state
  if (selection instanceof CellSelection) {
    const { pos, nodeAfter } = selection.$headCell
    const end = tr.doc.resolve(pos + (nodeAfter?.nodeSize ?? 0) - 1)
    view.dispatch(tr.setSelection(Selection.near(end, -1)).setMeta('paste', true))
  }
  return true
}

/** List, item, paragraph. */
const TEXT_DEPTH_IN_LIST = 3
