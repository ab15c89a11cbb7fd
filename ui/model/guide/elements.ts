/** What is never shown, with all that it holds. */
const DROPPED_NAMES = nameSet(
  'script style title iframe object embed form input button textarea select option',
)

/** What stands on lines of its own, in a guide or elsewhere. */
const BLOCK_NAMES = nameSet(
  'p h1 h2 h3 h4 h5 h6 ul ol li blockquote pre hr table caption thead tbody tfoot tr th td section div address article aside center dd details dl dt fieldset figcaption figure footer header hgroup legend main menu nav summary',
)

const ANY_BLOCK = [...BLOCK_NAMES].join()

export function isDropped(element: Element): boolean {
  return DROPPED_NAMES.has(element.localName)
}

export function isBlock(node: Node): boolean {
  return node instanceof Element && BLOCK_NAMES.has(node.localName)
}

export function blocksIn(parent: Element): Iterable<Element> {
  return parent.querySelectorAll(ANY_BLOCK)
}

/** By which a list counts its first item. */
export function firstNumberOf(list: Element): number {
  return list instanceof HTMLOListElement ? list.start : 1
}

/** The text of an element besides the parts left out, with a line break wherever a reader sees one. */
export function linesOf(
  element: Element,
  leftOut: readonly (Element | null | undefined)[] = [],
): string {
  let text = ''
  let line: 'empty' | 'begun' | 'ended' = 'empty'
  const endLine = () => {
    if (line === 'begun') line = 'ended'
  }
  const write = (written: string) => {
    if (!written) return
    text += line === 'ended' ? `\n${written}` : written
    line = written.endsWith('\n') ? 'empty' : 'begun'
  }
  const read = (parent: Element) => {
    for (let node = parent.firstChild; node; node = node.nextSibling) {
      if (node instanceof Text) write(node.data.replace(/\r\n?/g, '\n'))
      if (!(node instanceof Element) || isDropped(node) || leftOut.includes(node)) continue
      if (node.localName === 'br') write('\n')
      else if (isBlock(node)) {
        endLine()
        read(node)
        endLine()
      } else read(node)
    }
  }
  read(element)
  return text
}

function nameSet(names: string): ReadonlySet<string> {
  return new Set(names.split(' '))
}
