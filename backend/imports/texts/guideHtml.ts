/*
 * Turns a source text into an HTML string by way of a tree of blocks. The tree comes from
 * readMarkup, and one function for each kind of node writes its tags. Quotes and list items lead
 * back to the blocks, marks and links back to the inline parts. No state is kept between calls.
 * Text is escaped once, at the leaf where it is written, so whatever comes back from these
 * functions is already HTML.
 */
import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { listStartAttribute } from '../../../contract/guide/listStart.ts'
import { safeLinkUrl } from '../../../contract/guide/safeLinkUrl.ts'
import { readMarkup } from './read.ts'
import type { Block, Blocks, Inline } from './tree.ts'

/** A description as the guide of a category, in the form in which the editors store one. */
export function guideHtml(source: string): string {
  return blocksHtml(readMarkup(source.trim()))
}

function blocksHtml(blocks: Blocks): string {
  return blocks.map(blockHtml).join('')
}

function blockHtml(block: Block): string {
  switch (block.kind) {
    case 'paragraph':
      return `<p>${inlineHtml(block.content)}</p>`
    case 'heading': {
      // Deeper levels are held at three: `####` has level 4, and the smaller of 4 and 3 gives
      // `h3`.
      const name = `h${Math.min(block.level, 3)}`
      return `<${name}>${inlineHtml(block.content)}</${name}>`
    }
    case 'quote':
      return `<blockquote>${blocksHtml(block.content)}</blockquote>`
    case 'code':
      return `<pre><code>${escapeHtml(block.text)}</code></pre>`
    case 'rule':
      return '<hr />'
    case 'table':
      // A row arrives as one run of inline parts with the bars between its cells already in it, so
      // it needs no cells here.
      return `<ul>${block.rows.map((row) => `<li>${inlineHtml(row)}</li>`).join('')}</ul>`
    case 'list':
      return listHtml(block.items, block.firstNumber)
  }
}

function listHtml(items: readonly Blocks[], firstNumber: number | null): string {
  const written = items.map((item) => `<li>${itemHtml(item)}</li>`).join('')
  // Compared with null because a list may start at 0, which a plain truth test would take for a
  // list without numbers.
  return firstNumber === null
    ? `<ul>${written}</ul>`
    : `<ol${listStartAttribute(firstNumber)}>${written}</ol>`
}

/** A single paragraph gives way to its content. */
function itemHtml(item: Blocks): string {
  // An item of a paragraph and a nested list keeps its `<p>`, since it has two blocks.
  const [first] = item
  return item.length === 1 && first?.kind === 'paragraph'
    ? inlineHtml(first.content)
    : blocksHtml(item)
}

function inlineHtml(content: readonly Inline[]): string {
  return content.map(partHtml).join('')
}

function partHtml(part: Inline): string {
  switch (part.kind) {
    case 'text':
      return escapeHtml(part.text)
    case 'code':
      return `<code>${escapeHtml(part.text)}</code>`
    case 'lineBreak':
      return '<br />'
    case 'mark':
      return `<${part.mark}>${inlineHtml(part.content)}</${part.mark}>`
    case 'link':
      // The label is finished HTML when it is handed over, and escaping it again would show its
      // tags.
      return linkHtml(part.address, inlineHtml(part.content))
  }
}

/** Where an address leads from the file's own pages, nobody can press it here. */
function linkHtml(address: string, label: string): string {
  // Without a usable URL the address is kept as text: `/tabs` under the label "tabs" gives "tabs
  // (/tabs)", while `#top` leaves the label alone.
  const url = safeLinkUrl(address)
  if (url) return `<a href="${escapeHtml(url)}" target="_blank" rel="noreferrer">${label}</a>`
  return address.startsWith('#') ? label : `${label} (${escapeHtml(address)})`
}
