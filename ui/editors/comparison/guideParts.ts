import { firstNumberOf } from '../../model/guide/elements.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'
import type { DiffKind } from './alignment.ts'
import { showChangedAddresses } from './changedAddresses.ts'
import { diffClassName } from './diffColours.ts'
import { diffGuideBlocks, type MarkupDiffBlock, toDiffBlocks } from './guideDiff.ts'
import { hasChanged } from './marks.tsx'

/** A table, list or code in both its states, in which only what changed is marked. */
export type PartsDiff =
  | { readonly kind: 'parts'; readonly html: string }
  | { readonly kind: 'code'; readonly value: string; readonly previousValue: string }

/** Nothing for other blocks, and where no row, item or line stayed. */
export function diffParts(
  previous: MarkupDiffBlock,
  current: MarkupDiffBlock,
  compareFormatting: boolean,
): PartsDiff | null {
  const [old, now] = [previous, current].map(({ html }) => parseGuideHtml(html)?.firstElementChild)
  if (!old || !now || !beginAlike(old, now)) return null
  if (now.localName === 'pre') return diffCode(old.textContent, now.textContent)
  const isMerged = now.matches('table, ul, ol') && mergeParts(old, now, compareFormatting)
  return isMerged ? { kind: 'parts', html: now.outerHTML } : null
}

/** Another alignment or first number changes the whole. */
function beginAlike(old: Element, now: Element): boolean {
  return old.cloneNode().isEqualNode(now.cloneNode())
}

/** Puts old rows or items before the new ones in their place, if some of them stayed and some did not. */
function mergeParts(old: Element, now: Element, compareFormatting: boolean): boolean {
  const elements = new Map<MarkupDiffBlock, Element>()
  const blocksOf = (holder: Element) => {
    const children = [...holder.children]
    const blocks = toDiffBlocks(children, compareFormatting)
    for (const [index, child] of children.entries()) {
      const block = blocks[index]
      if (block) elements.set(block, child)
    }
    return blocks
  }
  const holder = holderOf(now)
  const changedInside = new Set<Element>()
  const parts: { part: Element; kind: DiffKind; other: Element | undefined }[] = []
  for (const { kind, row, counterpart } of diffGuideBlocks(
    blocksOf(holderOf(old)),
    blocksOf(holder),
  )) {
    const part = elements.get(row)
    const other = counterpart && elements.get(counterpart)
    if (!part) continue
    if (kind === 'removed' && other && mergeInnerLists(part, other, compareFormatting)) {
      changedInside.add(other)
    } else {
      parts.push({ part, kind: changedInside.has(part) ? 'unchanged' : kind, other })
    }
  }
  const kinds = new Set(parts.map(({ kind }) => kind))
  if (!kinds.has('unchanged') || kinds.size + changedInside.size === 1) return false

  let number = firstNumberOf(now)
  for (const { part, kind, other } of parts) {
    holder.append(part)
    // An old item has the number of the one that takes its place.
    if (now.localName === 'ol') part.setAttribute('value', String(number))
    if (kind !== 'removed') number += 1
    const className = diffClassName(kind)
    if (!className) continue
    part.classList.add('review-part', className)
    if (other) showChangedAddresses(part, other)
  }
  return true
}

/** Of items that differ in nothing but the lists at their ends. */
function mergeInnerLists(old: Element, now: Element, compareFormatting: boolean): boolean {
  const [oldList, list] = [old.lastChild, now.lastChild]
  if (!(oldList instanceof Element && list instanceof Element)) return false
  if (!list.matches('ul, ol') || !beginAlike(oldList, list)) return false
  const isSameAbove =
    old.innerHTML.slice(0, -oldList.outerHTML.length) ===
    now.innerHTML.slice(0, -list.outerHTML.length)
  return isSameAbove && mergeParts(oldList, list, compareFormatting)
}

/** Of the rows or items. */
function holderOf(block: Element): Element {
  return block.querySelector(':scope > tbody') ?? block
}

function diffCode(previousValue: string, value: string): PartsDiff | null {
  // Lines show no change of the blanks around all of them.
  if (!hasChanged({ value, previousValue })) return null
  const lines = new Set(previousValue.split('\n'))
  const hasCommonLine = value.split('\n').some((line) => line.trim() && lines.has(line))
  return hasCommonLine ? { kind: 'code', value, previousValue } : null
}
