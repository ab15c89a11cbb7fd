import { isBlock, linesOf } from '../../model/guide/elements.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { normalizeGuideHtml } from '../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'
import type { GuideHtmlOptions } from '../../model/guide/sanitize.ts'
import { align } from './alignment.ts'
import { dropUnseenBlanks, lookOf } from './guideLook.ts'
import type { DiffRow } from './rowDiff.ts'

/** A paragraph, a list, a table, or a whole block of another kind. */
export interface MarkupDiffBlock {
  readonly id: string
  /** Equal in blocks that count as the same. */
  readonly signature: string
  readonly text: string
  readonly html: string
}

/** Blocks are the same by what they say, or with `compareFormatting` by their whole markup. */
export function splitGuideBlocks(
  content: string | null | undefined,
  compareFormatting = false,
  options: GuideHtmlOptions = GUIDE_BODY,
): MarkupDiffBlock[] {
  const whole = normalizeGuideHtml(content, options)
  if (!whole) return []
  const container = parseGuideHtml(whole)
  if (!container) return [{ id: 'markup', signature: whole, text: whole, html: whole }]
  dropUnseenBlanks(container)
  return toDiffBlocks(blocksIn(container), compareFormatting)
}

export function toDiffBlocks(
  elements: Iterable<Element>,
  compareFormatting: boolean,
): MarkupDiffBlock[] {
  return Array.from(elements, (block, index) => {
    const html = block.outerHTML
    const text = linesOf(block).trim()
    const signature =
      compareFormatting || !text ? lookOf(block) : [text, ...factsOf(block)].join('\n')
    return { id: `markup-${index}`, signature, text, html }
  })
}

/** In reading order; each old block stands before the one that replaces it. */
export function diffGuideBlocks(
  previous: readonly MarkupDiffBlock[],
  current: readonly MarkupDiffBlock[],
): DiffRow<MarkupDiffBlock>[] {
  const entries: DiffRow<MarkupDiffBlock>[] = []
  for (const [old, now] of pairBlocks(previous, current)) {
    if (old && now && old.signature === now.signature) {
      entries.push({ id: `same-${entries.length}`, kind: 'unchanged', row: now })
      continue
    }
    if (old) {
      entries.push({ id: `removed-${entries.length}`, kind: 'removed', row: old, counterpart: now })
    }
    if (now) {
      entries.push({ id: `added-${entries.length}`, kind: 'added', row: now, counterpart: old })
    }
  }
  return entries
}

function blocksIn(parent: Element): Element[] {
  const blocks: Element[] = []
  let paragraph: Element | undefined
  for (const node of [...parent.childNodes]) {
    if (node instanceof Element && isBlock(node)) {
      const freeText = freeTextOf(node)
      blocks.push(...(freeText ? blocksIn(freeText) : [node]))
      paragraph = undefined
    } else {
      if (!paragraph) {
        paragraph = parent.ownerDocument.createElement('p')
        blocks.push(paragraph)
      }
      paragraph.append(node)
    }
  }
  return blocks.filter((block) => block.localName !== 'p' || block.textContent.trim())
}

/** The editor stores all that is written between two other blocks as one. */
function freeTextOf(block: Element): Element | undefined {
  const [text, ...others] = block.children
  const isFreeText = text?.getAttribute('data-text-role') === 'rich' && others.length === 0
  return isFreeText ? text : undefined
}

/**
 * What a block says beside its text: where links lead, of which kind a panel is, where numbers begin,
 * in which columns values stand.
 */
function factsOf(block: Element): string[] {
  const facts = [block, ...block.querySelectorAll('a, ol')].map(
    (element) =>
      element.getAttribute('href') ??
      element.getAttribute('data-text-tone') ??
      element.getAttribute('start'),
  )
  const columns = Array.from(block.querySelectorAll<HTMLTableCellElement>('td, th'), (cell) =>
    cell.textContent.trim() ? String(cell.cellIndex) : null,
  )
  return [...facts, ...columns].filter((fact) => fact !== null)
}

type Likeness = (block: MarkupDiffBlock) => string

type Pair = readonly [old: MarkupDiffBlock | undefined, now: MarkupDiffBlock | undefined]

/** Letters, of which a changed paragraph mostly keeps some at either end. */
const KNOWN_BY = 12

/** By which blocks are paired, the surest first. */
const LIKENESSES: readonly Likeness[] = [
  ({ signature }) => signature,
  ({ text }) => text,
  ({ text }) => text.slice(0, KNOWN_BY),
  ({ text }) => text.slice(-KNOWN_BY),
]

/** What is between two pairs is paired by the next likeness, and in the end as it stands. */
function* pairBlocks(
  previous: readonly MarkupDiffBlock[],
  current: readonly MarkupDiffBlock[],
  [likeness, ...others] = LIKENESSES,
): Generator<Pair> {
  if (!likeness || previous.length === 0 || current.length === 0) {
    const length = Math.max(previous.length, current.length)
    for (let index = 0; index < length; index += 1) yield [previous[index], current[index]]
    return
  }
  // What only one side has can't be paired, and would make the search for the rest long.
  const olds = withPartner(previous, current, likeness)
  const nows = withPartner(current, previous, likeness)
  let [i, j] = [0, 0]
  for (const step of align(olds.map(likeness), nows.map(likeness))) {
    const [old, now] = [olds[step.previousIndex], nows[step.currentIndex]]
    if (step.kind !== 'unchanged' || !old || !now) continue
    const [previousIndex, currentIndex] = [previous.indexOf(old, i), current.indexOf(now, j)]
    yield* pairBlocks(previous.slice(i, previousIndex), current.slice(j, currentIndex), others)
    yield [old, now]
    i = previousIndex + 1
    j = currentIndex + 1
  }
  yield* pairBlocks(previous.slice(i), current.slice(j), others)
}

function withPartner(
  blocks: readonly MarkupDiffBlock[],
  others: readonly MarkupDiffBlock[],
  likeness: Likeness,
): MarkupDiffBlock[] {
  const known = new Set(others.map(likeness))
  return blocks.filter((block) => known.has(likeness(block)))
}
