import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { normalizeGuideHtml } from '../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'
import type { GuideHtmlOptions } from '../../model/guide/sanitize.ts'
import { align, type DiffKind } from './alignment.ts'
import { type DiffRow, diffKeyedRows } from './rowDiff.ts'

/** One top-level node of a sanitised guide. */
export interface MarkupDiffBlock {
  readonly id: string
  /** By which two blocks are matched. */
  readonly signature: string
  readonly html: string
}

/** Blocks match by their visible text, or with `compareFormatting` by their whole markup. */
export function splitGuideBlocks(
  content: string | null | undefined,
  compareFormatting = false,
  options: GuideHtmlOptions = GUIDE_BODY,
): MarkupDiffBlock[] {
  const whole = normalizeGuideHtml(content, options)
  if (!whole) return []
  const container = parseGuideHtml(whole)
  if (!container) return [{ id: 'markup', signature: whole, html: whole }]
  return [...container.childNodes].flatMap((node, index) => {
    const text = (node.textContent ?? '').trim()
    const isElement = node.nodeType === Node.ELEMENT_NODE
    if (!isElement && !text) return []
    const html = isElement ? (node as Element).outerHTML : escapeHtml(node.textContent ?? '')
    const signature = compareFormatting ? html : text || `block-${index}`
    return { id: `markup-${index}`, signature, html }
  })
}

/** In reading order; within a run of changes each old block stands before the one that replaces it. */
export function diffGuideBlocks(
  previous: readonly MarkupDiffBlock[],
  current: readonly MarkupDiffBlock[],
): DiffRow<MarkupDiffBlock>[] {
  const entries: DiffRow<MarkupDiffBlock>[] = []
  const list = (kind: DiffKind, row: MarkupDiffBlock | undefined) => {
    const id = `${kind === 'unchanged' ? 'same' : kind}-${entries.length}`
    if (row) entries.push({ id, kind, row })
  }
  let i = 0
  let j = 0
  const listChangesUpTo = (previousEnd: number, currentEnd: number) => {
    while (i < previousEnd || j < currentEnd) {
      if (i < previousEnd) list('removed', previous[i++])
      if (j < currentEnd) list('added', current[j++])
    }
  }
  for (const step of align(previous.map(signatureOf), current.map(signatureOf))) {
    if (step.kind !== 'unchanged') continue
    listChangesUpTo(step.previousIndex, step.currentIndex)
    list('unchanged', current[j++])
    i += 1
  }
  listChangesUpTo(previous.length, current.length)
  return entries
}

/** A block that only moved is unchanged; one with the same text in other markup is not. */
export function diffKeyedGuideBlocks(
  previous: readonly MarkupDiffBlock[],
  current: readonly MarkupDiffBlock[],
): DiffRow<MarkupDiffBlock>[] {
  return diffKeyedRows(previous, current, signatureOf, (a, b) => a.html === b.html)
}

function signatureOf(block: MarkupDiffBlock): string {
  return block.signature
}
