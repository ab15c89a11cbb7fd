import { HTML_TAG, markdownLinesToHtml } from '../guide/markdown.ts'
import { FLAT, type RowKind } from './rows/kinds.ts'
import { mergeRows } from './rows/mergeRows.ts'
import { mergeWhole, type Outcome, ofEach, type Sides } from './sides.ts'
import type { WordsOf } from './words.ts'

/** Longer ones would keep everybody waiting. */
const LONGEST = 2 ** 18

/** Guides are merged by top-level block. One whose tags don't fit together stays whole, and so does a huge one. */
export function mergeGuides(guides: Sides<string>, wordsOf: WordsOf): Outcome<string> {
  const whole = mergeWhole(guides, wordsOf)
  if (whole.value === guides.theirs) return whole
  const lengths = [guides.base, guides.mine, guides.theirs].map(({ length }) => length)
  if (Math.max(...lengths) > LONGEST) return whole
  const { base, mine, theirs } = ofEach(guides, splitGuide)
  if (!base || !mine || !theirs) return whole
  const readBlocks = [base, mine, theirs].some(isSaved) ? readAsEditor : readAsWritten
  const blocks = ofEach({ base, mine, theirs }, readBlocks)
  const { value, hasReplaced } = mergeRows(blocks, BLOCKS, wordsOf)
  if (value === blocks.theirs) return { value: guides.theirs, hasReplaced }
  if (value === blocks.mine) return { value: guides.mine, hasReplaced }
  return { value: joinBlocks(value), hasReplaced }
}

interface Block {
  /** Of a text block only the tag that opens it: its paragraphs are blocks below it. */
  readonly html: string
  readonly depth: 0 | 1
  /** What is left of it when its markup is tidied. */
  readonly words: string
}

/** Letters at either end of its text. */
const KNOWN_BY = 12

const BLOCKS: RowKind<Block> = {
  ...FLAT,
  depthOf: ({ depth }) => depth,
  placed: (block, depth) => ({ ...block, depth: depth === 0 ? 0 : 1 }),
  isPlain: ({ html }) => !TEXT_BLOCK.test(html),
  // A changed block is known by its neighbours; among new ones, by how its text begins or ends, else by its kind.
  keys: [],
  nearKeys: [
    ({ words }) => kindOf(words) + lettersOf(words).slice(0, KNOWN_BY),
    ({ words }) => kindOf(words) + lettersOf(words).slice(-KNOWN_BY),
    ({ words }) => kindOf(words),
  ],
  cells: { name: ['html', 'words'] },
  bare: ({ depth }) => ({ html: '', depth, words: '' }),
  counted: ({ depth, words }) => ({ html: '', depth, words }),
}

/** "<p", or "<section data-text-block="table"" for a block of the editor. */
function kindOf(words: string): string {
  return /^<\w+(?: data-text-block="[^"]*")?/.exec(words)?.[0] ?? ''
}

const lettersOf = (words: string) => words.replace(/<[^<>]*>/g, '')

function splitGuide(guide: string): readonly string[] | null {
  return splitHtml(HTML_TAG.test(guide) ? guide : markdownLinesToHtml(guide))
}

const isSection = (part: string) => part.startsWith('<section data-text-block=')

/** The block editor leaves nothing outside of its sections. */
const isSaved = (parts: readonly string[]) => parts.length > 0 && parts.every(isSection)

/** Whatever stands between two sections is one text block, written or not. */
function readAsEditor(parts: readonly string[]): readonly Block[] {
  return parts.flatMap((part, index) => {
    if (isSection(part)) return splitTextBlock(part)
    const before = parts[index - 1]
    const isFirst = before === undefined || isSection(before)
    return [...(isFirst ? [toBlock(TEXT_BLOCK_START, 0)] : []), toBlock(part, 1)]
  })
}

function readAsWritten(parts: readonly string[]): readonly Block[] {
  return parts.flatMap(splitTextBlock)
}

const TEXT_BLOCK_START = '<section data-text-block="rich"><div data-text-role="rich">'
const TEXT_BLOCK = /^<section data-text-block="rich"[^<>]*><div data-text-role="rich"[^<>]*>/
const TEXT_BLOCK_END = '</div></section>'

function splitTextBlock(html: string): readonly Block[] {
  const [opening = ''] = TEXT_BLOCK.exec(html) ?? []
  const isWhole = opening !== '' && html.endsWith(TEXT_BLOCK_END)
  const paragraphs = isWhole && splitHtml(html.slice(opening.length, -TEXT_BLOCK_END.length))
  if (!paragraphs) return [toBlock(html, 0)]
  return [toBlock(opening, 0), ...paragraphs.map((paragraph) => toBlock(paragraph, 1))]
}

function toBlock(html: string, depth: Block['depth']): Block {
  return { html, depth, words: tidy(html) }
}

function joinBlocks(blocks: readonly Block[]): string {
  let joined = ''
  let isInside = false
  for (const { html, depth } of blocks) {
    if (isInside && depth === 0) joined += TEXT_BLOCK_END
    if (depth === 0) isInside = TEXT_BLOCK.test(html) && !html.endsWith(TEXT_BLOCK_END)
    joined += html
  }
  return isInside ? joined + TEXT_BLOCK_END : joined
}

// Whoever can store a guide must not be able to keep the backend busy: no part of it is searched twice.
const TAG = /<(?:!--.*?--|(\/?)([a-z][a-z0-9]*)([^"'<>]*(?:(?:"[^"]*"|'[^']*')[^"'<>]*)*))>/is
const EVERY_TAG = new RegExp(TAG, 'gis')
const KEPT_ATTRIBUTE = /(?<=\s)(?:data-[a-z-]+|href|start)=(?:"[^"]*"|'[^']*')/gi
const BLOCK_NAMES = new Set(
  'p h1 h2 h3 h4 h5 h6 ul ol blockquote pre hr table section div'.split(' '),
)
const EMPTY_NAMES = new Set(['br', 'hr', 'img', 'wbr'])

function splitHtml(html: string): readonly string[] | null {
  const blocks: string[] = []
  const endBlock = (end: number, write = (block: string) => block) => {
    const block = html.slice(start, end).trim()
    if (block) blocks.push(write(block))
    start = end
  }
  // Editors make a paragraph of bare text.
  const endText = (end: number) => endBlock(end, (text) => `<p>${text}</p>`)
  const open: string[] = []
  let start = 0
  const tag = new RegExp(TAG, 'isy')
  for (let at = html.indexOf('<'); at >= 0; at = html.indexOf('<', tag.lastIndex)) {
    tag.lastIndex = at
    const match = tag.exec(html)
    if (!match) return null
    const [, slash, written = ''] = match
    const name = written.toLowerCase()
    const isBlock = BLOCK_NAMES.has(name)
    if (slash && open.pop() !== name) return null
    if (isBlock && !slash && open.length === 0) endText(at)
    if (!slash && name && !EMPTY_NAMES.has(name)) open.push(name)
    if (isBlock && open.length === 0) endBlock(tag.lastIndex)
  }
  endText(html.length)
  return open.length === 0 ? blocks : null
}

/** Editors write marks under one name, and keep no attributes but their own and the targets of links. */
function tidy(block: string): string {
  const written = block
    .replace(EVERY_TAG, (_, slash = '', name = '', attributes = '') => {
      const lowerName = name.toLowerCase()
      const kept = attributes.match(KEPT_ATTRIBUTE) ?? []
      return `<${[slash + (ONE_NAME.get(lowerName) ?? lowerName), ...kept].join(' ')}>`
    })
    .replaceAll('&nbsp;', ' ')
    .replaceAll('&quot;', '"')
    .replace(/&(?:apos|#39);/g, "'")
  return written.includes('<pre') ? written : written.replace(/\s+/g, ' ')
}

const ONE_NAME: ReadonlyMap<string, string> = new Map([
  ['b', 'strong'],
  ['i', 'em'],
  ['h4', 'h3'],
  ['h5', 'h3'],
  ['h6', 'h3'],
])
