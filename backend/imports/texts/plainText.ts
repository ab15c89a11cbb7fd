import { readMarkup } from './read.ts'
import type { Block, Blocks, Inline } from './tree.ts'

/** A description as people read it, made of the Markdown or HTML that files hold. */
export function plainText(source: string): string {
  return textOf(source, withAddress)
}

export function textWithoutAddresses(source: string): string {
  return textOf(source, (_, label) => label)
}

function textOf(source: string, link: WriteLink): string {
  const text = source.trim()
  return MARK.test(text) ? write(readMarkup(text), link) : text
}

/** Without one of these a text is as it should be, and so are most. */
const MARK = /[<*`[\\\n\r]|&#?\w+;|\b_|_\b|^[#>]/

type WriteLink = (address: string, label: string) => string

function write(blocks: Blocks, link: WriteLink): string {
  return blocks
    .map((block) => blockText(block, link))
    .filter(Boolean)
    .join('\n\n')
}

function blockText(block: Block, link: WriteLink): string {
  switch (block.kind) {
    case 'paragraph':
    case 'heading':
      return lineText(block.content, link)
    case 'quote':
      return write(block.content, link)
    case 'code':
      return block.text
    case 'rule':
      return ''
    case 'table':
      return block.rows.map((row) => lineText(row, link).replace(/\n+/g, ' ')).join('\n')
    case 'list':
      return block.items
        .map((item, index) => {
          const mark = block.firstNumber === null ? '- ' : `${block.firstNumber + index}. `
          const text = item
            .map((inner) => blockText(inner, link))
            .filter(Boolean)
            .join('\n')
          return mark + text.replace(/\n(?!\n)/g, `\n${' '.repeat(mark.length)}`)
        })
        .join('\n')
  }
}

function lineText(content: readonly Inline[], link: WriteLink): string {
  return inlineText(content, link)
    .replace(/ \n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
}

function inlineText(content: readonly Inline[], link: WriteLink): string {
  return content.map((one) => partText(one, link)).join('')
}

function partText(part: Inline, link: WriteLink): string {
  switch (part.kind) {
    case 'text':
    case 'code':
      return part.text
    case 'lineBreak':
      return '\n'
    case 'mark':
      return inlineText(part.content, link)
    case 'link':
      return link(part.address, inlineText(part.content, link))
  }
}

function withAddress(address: string, label: string): string {
  const text = label.trimEnd()
  if (address.startsWith('#') || bare(address) === bare(text)) return label
  return `${text} (${address})${label.slice(text.length)}`
}

/** An address that is its own label may be written there in short. */
const bare = (address: string) => address.replace(/^(?:https?:\/\/|mailto:)/, '').replace(/\/$/, '')
