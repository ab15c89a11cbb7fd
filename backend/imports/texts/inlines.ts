/*
 * Reads the nodes of one paragraph, heading or cell into text, code, marks, links and line breaks,
 * with each run of blanks in text as a single one. inlinesOf makes a new Line for each call and
 * cuts off what can't be seen at both ends. The Line goes through the nodes in their order and
 * remembers whether the last thing written ended in a blank and whether it is within a link. Both
 * carry over from one element to the next, so nodes must be read once and in sequence.
 */
import { type Element, type Node, textOf } from './elements.ts'
import type { Inline, Mark } from './tree.ts'

/** Without blanks and line breaks at both ends; nothing when nothing of it can be seen. */
export function inlinesOf(nodes: readonly Node[]): readonly Inline[] {
  const content = new Line().read(nodes)
  const start = content.findIndex(isSeen)
  if (start < 0) return []
  const seen = content.slice(start, content.findLastIndex(isSeen) + 1)
  const last = seen.at(-1)
  // The start needs no trimming, since a Line begins as if after a blank.
  return last?.kind === 'text' ? seen.with(-1, { ...last, text: last.text.trimEnd() }) : seen
}

/**
 * Code, marks and links count without a look inside, because they are added just when they hold
 * something to see.
 */
const isSeen = (part: Inline) =>
  part.kind === 'text' ? part.text.trim() !== '' : part.kind !== 'lineBreak'

/** Reads one paragraph, heading or cell. */
class Line {
  #isAfterBlank = true
  #isInLink = false

  read(nodes: readonly Node[]): Inline[] {
    const content: Inline[] = []
    for (const node of nodes) {
      if (typeof node === 'string') this.#addWritten(node, content)
      else this.#addElement(node, content)
    }
    return content
  }

  /** Markdown's mark for code is common between tags, where no parser of Markdown looks for it. */
  #addWritten(written: string, content: Inline[]) {
    // Split puts what the group in CODE caught at the odd places: "a `b` c" gives "a ", "b" and "
    // c". A second group in that pattern would shift them.
    for (const [index, part] of written.split(CODE).entries()) {
      if (index % 2 === 1) this.#addCode(part, content)
      else this.#addText(part, content)
    }
  }

  #addText(written: string, content: Inline[]) {
    // Blanks are also joined across nodes: "a " followed by " b" adds "a " and then "b".
    const blanksAsOne = written.replace(/\s+/g, ' ')
    const text = this.#isAfterBlank ? blanksAsOne.trimStart() : blanksAsOne
    if (!text) return
    this.#isAfterBlank = text.endsWith(' ')
    content.push({ kind: 'text', text })
  }

  #addCode(written: string, content: Inline[]) {
    const text = written.replace(/\s+/g, ' ')
    // Blanks at the edges of code move out of it, so that the words beside it stay apart.
    if (text.startsWith(' ')) this.#addText(' ', content)
    if (text.trim()) {
      this.#isAfterBlank = false
      content.push({ kind: 'code', text: text.trim() })
    }
    if (text.endsWith(' ')) this.#addText(' ', content)
  }

  #addElement(element: Element, content: Inline[]) {
    const { name, attributes, children } = element
    if (name === 'script' || name === 'style') return
    if (element.isBlock) {
      // Two paragraphs in one cell would else run together as one word.
      this.#addText(' ', content)
      content.push(...this.read(children))
      this.#addText(' ', content)
      return
    }
    switch (name) {
      case 'br':
        // The line break of the source that often follows the tag must not become a blank at the
        // start of the new line.
        this.#isAfterBlank = true
        content.push({ kind: 'lineBreak' })
        return
      case 'img':
        this.#addText(attributes.alt ?? '', content)
        return
      case 'code':
      case 'tt':
      case 'kbd':
      case 'samp':
        this.#addCode(textOf(children), content)
        return
      case 'sup':
        // 10 to the power of 6 is not 106.
        if (/^\s*[-+\u2212]?\d+\s*$/.test(textOf(children))) this.#addText('^', content)
        break
      case 'a': {
        const address = attributes.href?.trim()
        // Without an address, or within another link, just the content is read, so links never
        // nest.
        if (!address || this.#isInLink) break
        this.#isInLink = true
        this.#addAround(children, content, (label) => ({ kind: 'link', address, content: label }))
        this.#isInLink = false
        return
      }
    }
    const mark = MARKS.get(name)
    if (mark)
      this.#addAround(children, content, (inner) => ({ kind: 'mark', mark, content: inner }))
    else content.push(...this.read(children))
  }

  /** Around nothing that can be seen only the blanks stay, which part the words beside it. */
  #addAround(
    children: readonly Node[],
    content: Inline[],
    around: (inner: readonly Inline[]) => Inline,
  ) {
    // Reading has already changed the state for blanks, so its result must be added even when no
    // mark goes around it: `a<b> </b>c` stays "a c".
    const inner = this.read(children)
    if (inner.some(isSeen)) content.push(around(inner))
    else content.push(...inner)
  }
}

const CODE = /(?<![`\w])`([^`\n]+)`(?![`\w])/

const MARKS: ReadonlyMap<string, Mark> = new Map([
  ['strong', 'strong'],
  ['b', 'strong'],
  ['em', 'em'],
  ['i', 'em'],
  ['u', 'u'],
])
