import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { type Node, Slice } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'
import { toStyledGuideHtml } from '../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'
import type { GuideHtmlOptions } from '../../model/guide/sanitize.ts'
import { restoreOfficeLists } from './officeLists.ts'

const MERGED_CELL = '[colspan]:not([colspan="1"]), [rowspan]:not([rowspan="1"])'

const TABLE_AMONG_TEXT = /(?!^)<table>|<\/table>(?!$)/

/** What the guide format allows of pasted HTML at this place. */
export function cleanPastedHtml(html: string, allowTables: boolean, isInCell: boolean): string {
  const pasted = parseGuideHtml(html)
  const foreign = isInCell ? `table, ${MERGED_CELL}` : MERGED_CELL
  // The editor's own mark tells that copied items continue a list, and cleaning would remove it.
  const isOwn = pasted?.querySelector('[data-pm-slice]') && !pasted.querySelector(foreign)
  if (isOwn) return html
  const source = pasted && restoreOfficeLists(pasted) ? pasted.innerHTML : html
  // Without the `div`, a lone `b` or `img` would be taken for typed text.
  const clean = (options: GuideHtmlOptions) => toStyledGuideHtml(`<div>${source}</div>`, options)
  const cleaned = clean({ allowTables })
  // The cells of a lone table fill those around the caret, but no cell keeps a table.
  return isInCell && TABLE_AMONG_TEXT.test(cleaned) ? clean({ allowTables: false }) : cleaned
}

export function cleanPastedText(text: string): string {
  return text.replaceAll('\r\n', '\n').replaceAll('\u00a0', ' ')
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

/** List, item, paragraph. */
const TEXT_DEPTH_IN_LIST = 3
