import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { type Mark, type Node, Slice } from '@tiptap/pm/model'
import {
  AllSelection,
  type EditorState,
  Plugin,
  Selection,
  type Transaction,
} from '@tiptap/pm/state'
import {
  CellSelection,
  handlePaste,
  isInTable,
  selectedRect,
  TableMap,
  type TableRect,
} from '@tiptap/pm/tables'
import type { EditorView } from '@tiptap/pm/view'
import { withStyles } from '../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'
import { type GuideHtmlOptions, sanitizeGuideNodes } from '../../model/guide/sanitize.ts'
import { restoreLines } from './copiedLines.ts'
import { dropHiddenParts } from './hiddenParts.ts'
import { showsUrl } from './linkUrl.ts'
import { LOST_MARKS, writeLostMarks } from './lostMarks.ts'
import { restoreOfficeLists } from './officeLists.ts'
import { applyStyleSheets } from './styleSheets.ts'

/** What ours never writes: other editors are made of the same parts, and leave the same mark. */
const FOREIGN = `[colspan]:not([colspan="1"]), [rowspan]:not([rowspan="1"]), ol[type], style, source, [style*="white-space"], ${LOST_MARKS}`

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
  if (!pasted) return ''
  // Chromium writes a break where the selection begins at the end of a line.
  pasted.querySelector('.Apple-interchange-newline')?.remove()
  applyStyleSheets(pasted)
  dropHiddenParts(pasted)
  const [cell, ...otherCells] = pasted.querySelectorAll('td, th')
  // By itself, a merged cell is as good as any other.
  if (otherCells.length === 0) cell?.removeAttribute('colspan')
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

/** The text of a single copied cell joins that at the caret. A frame around several lines stays. */
export function openOnlyCell(slice: Slice, { state }: EditorView): Slice {
  const { firstChild, childCount } = slice.content
  const [cell, ...others] = cellsIn(slice)
  const isAlone = childCount === 1 && firstChild?.type.spec.tableRole && others.length === 0
  if (!cell || !isAlone || state.selection instanceof CellSelection) return slice
  const isLine = !cell.textBetween(0, cell.content.size, '\n', '\n').includes('\n')
  return isInTable(state) || isLine ? Slice.maxOpen(cell.content) : slice
}

function cellsIn({ content }: Slice): Node[] {
  const cells: Node[] = []
  content.descendants((node) => {
    const isCell = /cell$/.test(node.type.spec.tableRole)
    if (isCell) cells.push(node)
    return !isCell
  })
  return cells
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

/** Selected words lead where a pasted web address does, which may be shortened. Answers whether they do. */
export function linkWords({ state, dispatch }: EditorView, { content }: Slice): boolean {
  const { selection, schema, tr } = state
  const links = new Set<Mark>()
  content.descendants(({ marks }) => {
    for (const mark of marks) if (mark.type === schema.marks.link) links.add(mark)
  })
  const [link] = links
  const text = content.textBetween(0, content.size, '\n')
  if (!link || selection.empty || selection.$from.parent.type.spec.code) return false
  if (!/^(?:https?:|www\.)/i.test(text) || !showsUrl(text, link.attrs.href)) return false
  dispatch(tr.addMark(selection.from, selection.to, link).setMeta('paste', true))
  return true
}

/** Pastes cells into a table, or text into selected cells. Answers whether it did. */
export function pasteCells(view: EditorView, event: ClipboardEvent, slice: Slice): boolean {
  if (view.state.selection instanceof AllSelection) return replaceTable(view, slice)
  if (!isInTable(view.state)) return false
  const target = selectedRect(view.state)
  const dispatch = (transaction: Transaction) => {
    const { selection } = transaction
    if (selection instanceof CellSelection) {
      keepHeadings(transaction, selection, target)
      // The library leaves them selected: the next key would empty them all.
      const { pos, nodeAfter } = selection.$headCell
      const end = transaction.doc.resolve(pos + (nodeAfter?.nodeSize ?? 0) - 1)
      transaction.setSelection(Selection.near(end, -1))
    }
    view.dispatch(transaction.setMeta('paste', true))
  }
  // Several cells would be cut or repeated to fit the selected ones.
  const state = cellsIn(slice).length > 1 ? atFirstCell(view.state, target) : view.state
  // The library needs no more of the view.
  return handlePaste({ state, dispatch } as EditorView, event, slice)
}

/** With everything selected, no old row stays, but the first table keeps its headings. */
function replaceTable({ state, dispatch }: EditorView, slice: Slice): boolean {
  const transaction = state.tr.replaceSelection(slice)
  const { doc } = transaction
  const [before, pasted] = [state.doc.firstChild, doc.firstChild]
  if (before?.type.name !== 'table' || pasted?.type.name !== 'table') return false
  const cells = TableMap.get(pasted).map
  const selection = CellSelection.create(doc, 1 + (cells[0] ?? 0), 1 + (cells.at(-1) ?? 0))
  keepHeadings(transaction, selection, { table: before, map: TableMap.get(before) })
  dispatch(transaction.scrollIntoView().setMeta('paste', true))
  return true
}

function atFirstCell(state: EditorState, { map, tableStart, top, left }: TableRect): EditorState {
  const $cell = state.doc.resolve(tableStart + cellAt(map, top, left) + 1)
  return state.apply(state.tr.setSelection(Selection.near($cell)))
}

/** What lands on headings becomes headings: the columns keep their names. */
function keepHeadings(
  transaction: Transaction,
  pasted: CellSelection,
  before: Pick<TableRect, 'table' | 'map'>,
): void {
  const start = pasted.$anchorCell.start(-1)
  const map = TableMap.get(pasted.$anchorCell.node(-1))
  const { pos } = pasted.$anchorCell
  const { top, left, bottom, right } = map.rectBetween(pos - start, pasted.$headCell.pos - start)
  for (let row = top; row < Math.min(bottom, before.map.height); row += 1) {
    for (let column = left; column < right; column += 1) {
      const replaced = before.table.nodeAt(cellAt(before.map, row, column))
      if (replaced?.type.spec.tableRole !== 'header_cell') continue
      transaction.setNodeMarkup(start + cellAt(map, row, column), replaced.type)
    }
  }
}

/** New columns are like the last one. */
function cellAt({ map, width }: TableMap, row: number, column: number): number {
  return map[row * width + Math.min(column, width - 1)] ?? 0
}

/** List, item, paragraph. */
const TEXT_DEPTH_IN_LIST = 3
