// biome-ignore-all lint/suspicious/noArrayIndexKey: the pieces of a text have nothing but their place
import type { ReactNode } from 'react'

interface Block {
  readonly tag: 'h4' | 'ol' | 'ul' | 'p'
  readonly lines: string[]
}

const LINE_STARTS = [
  ['h4', /^#{1,3}\s+/],
  ['ol', /^\d+[.)]\s+/],
  ['ul', /^[-*]\s+/],
] as const

/** Headings, lists, bold and code. No links and no HTML: an answer may repeat a stranger's text. */
export function MiniMarkdown({ content }: { readonly content: string }) {
  return readBlocks(content).map(({ tag: Tag, lines }, index) => (
    <Tag key={index}>
      {Tag === 'ol' || Tag === 'ul'
        ? lines.map((line, place) => <li key={place}>{renderInlineMarkdown(line)}</li>)
        : renderInlineMarkdown(lines.join(' '))}
    </Tag>
  ))
}

function readBlocks(content: string): Block[] {
  const blocks: Block[] = []
  let open: Block | undefined
  for (const line of content.split('\n').map((text) => text.trim())) {
    if (!line) {
      open = undefined
      continue
    }
    const [tag, mark] = LINE_STARTS.find(([, start]) => start.test(line)) ?? ['p', '']
    if (open?.tag !== tag || tag === 'h4') {
      open = { tag, lines: [] }
      blocks.push(open)
    }
    open.lines.push(line.replace(mark, ''))
  }
  return blocks
}

function renderInlineMarkdown(text: string): ReactNode[] {
  return text.split(/(\*\*[^*]+\*\*|`[^`]+`)/).map((piece, index) => {
    const isMarked = index % 2 === 1
    if (!isMarked) return piece
    if (piece.startsWith('`')) return <code key={index}>{piece.slice(1, -1)}</code>
    return <strong key={index}>{piece.slice(2, -2)}</strong>
  })
}
