import { readHtml } from './html.ts'
import { markdownToHtml } from './markdown.ts'
import type { Blocks } from './tree.ts'

/** Descriptions in API files are Markdown, but many are written in HTML alone. */
export function readMarkup(source: string): Blocks {
  const known = recent.get(source)
  if (known) return known
  const blocks = piecesOf(source).flatMap(readPiece)
  if (source.length > LONGEST_RECENT) return blocks
  if (recent.size === MOST_RECENT) recent.clear()
  recent.set(source, blocks)
  return blocks
}

/** Files say the same of many operations. */
const recent = new Map<string, Blocks>()
const MOST_RECENT = 1000
const LONGEST_RECENT = 2000

/**
 * The time that a parser takes grows faster than a text does. So a very long one is read in pieces, and what has no
 * blank line for so long is nothing that anybody wrote: it stays as it is.
 */
const LONGEST = { markdown: 30_000, html: 100_000 }

function piecesOf(source: string): readonly string[] {
  if (source.length <= LONGEST.markdown) return [source]
  const pieces: string[] = []
  for (const block of source.split(/\n(?:[ \t]*\n)+/)) {
    const longer = `${pieces.at(-1)}\n\n${block}`
    if (pieces.length === 0 || longer.length > LONGEST.markdown) pieces.push(block)
    else pieces[pieces.length - 1] = longer
  }
  return pieces
}

function readPiece(piece: string): Blocks {
  const isHtml = HTML.test(piece) && !MARKDOWN.test(piece)
  if (piece.length <= (isHtml ? LONGEST.html : LONGEST.markdown)) {
    try {
      return readHtml(isHtml ? piece : markdownToHtml(piece))
    } catch {
      // Thousands of levels or cells: one odd text is no reason to refuse the file.
    }
  }
  return [{ kind: 'code', text: piece }]
}

/** From the first tag to the last. */
const HTML = /^\s*<(?:p|div|ul|ol|dl|table|h[1-6]|note|important|fullname)\b.*>\s*$/is

/** What begins a block between the tags. */
const MARKDOWN = /^(?:#{1,6} |```|[-*] |\| *:?--)/m
