import { linesOf } from '../../../model/guide/elements.ts'

/** The horizontal room of a block. */
export interface Span {
  readonly x: number
  readonly width: number
}

const NARROWEST_SPAN = 240

const BLOCK_NAMES = new Set(
  'p h1 h2 h3 ul ol li blockquote pre hr section div table tr th td'.split(' '),
)

/** Nesting has no limit, but the page has: what is narrow already is not indented again. */
export function indented({ x, width }: Span, left: number, right = 0): Span {
  return width < NARROWEST_SPAN ? { x, width } : { x: x + left, width: width - left - right }
}

export function isGuideBlockElement(node: Node): boolean {
  return node instanceof Element && BLOCK_NAMES.has(node.localName)
}

export function childrenOf(parent: Element, selector: string): Element[] {
  return Array.from(parent.children).filter((child) => child.matches(selector))
}

export function childOf(parent: Element | undefined, selector: string): Element | undefined {
  return parent && childrenOf(parent, selector)[0]
}

export function role(name: string): string {
  return `[data-text-role="${name}"]`
}

/** With a line break wherever a reader sees one, or "10" above "20" would become "1020". */
export function textOf(
  element: Element | null | undefined,
  leftOut: readonly (Element | null | undefined)[] = [],
): string {
  return element ? linesOf(element, leftOut).trim() : ''
}
