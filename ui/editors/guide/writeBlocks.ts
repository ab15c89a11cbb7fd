import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { attribute } from '../../model/guide/guideAttributes.ts'
import { GUIDE_BODY, joinGuideSections } from '../../model/guide/guideBody.ts'
import type { StructuredBlockKind } from '../../model/guide/guideFormat.ts'
import { normalizeGuideHtml } from '../../model/guide/guideHtml.ts'
import { linkOutcome } from './blockLink.ts'
import type {
  BlockContent,
  BlockLink,
  CalloutTone,
  CardIcon,
  SummaryCard,
  TextBlock,
  TextBlockItem,
} from './blocks.ts'

/** The stored body. Only blocks that are new since the last call cost anything. */
export function textBlocksToHtml(blocks: readonly TextBlock[]): string {
  return joinGuideSections(blocks.map(storedSectionOf))
}

/** The normalised section of one block. */
export function storedSectionOf(block: TextBlock): string {
  const html = storedSections.get(block) ?? writeStoredSection(block)
  storedSections.set(block, html)
  return html
}

/** The section that the fields of a block give, before it is normalised. */
export function textBlockToHtml(block: BlockContent): string {
  switch (block.type) {
    case 'section':
      return section('section', [
        heading('h2', block.title),
        blockParagraphHtml(block.description, 'description'),
      ])
    case 'summaryCards':
      return section('summary-cards', block.cards.map(summaryCard))
    case 'infoCards':
      return section('info-cards', numberedCards('info', block.items))
    case 'steps': {
      const layout = block.layout === 'vertical' ? '' : attribute('data-text-layout', block.layout)
      return section('steps', numberedCards('step', block.steps), layout)
    }
    case 'callout': {
      const header = part('callout-header', [
        iconMark(TONE_ICONS[block.tone]),
        heading('h3', block.title),
        mark('status', block.status),
      ])
      const texts = [
        blockParagraphHtml(block.description),
        blockParagraphHtml(block.detail, 'detail'),
      ]
      const tone = attribute('data-text-tone', block.tone)
      return section('callout', [header, ...texts, blockLinkHtml(block)], tone)
    }
    case 'codeUrl':
      return section('code-url', [
        heading('h3', block.title),
        blockParagraphHtml(block.description),
        block.code.trim() && `<pre><code>${escapeHtml(block.code)}</code></pre>`,
        blockLinkHtml(block),
      ])
    case 'richText':
      return freeText('rich', block.html)
    case 'table':
      return freeText('table', block.html)
    case 'htmlMarkup':
      return freeText('html-markup', normalizeGuideHtml(block.html, { allowTables: true }))
  }
}

const storedSections = new WeakMap<TextBlock, string>()

function writeStoredSection(block: TextBlock): string {
  const written = textBlockToHtml(block)
  if (written === block.origin?.written) return block.origin.stored
  // Free text is normalised by now, and may be too long to do that twice at every key.
  return 'html' in block ? written : normalizeGuideHtml(written, GUIDE_BODY)
}

const TONE_ICONS: Readonly<Record<CalloutTone, CardIcon>> = {
  info: 'server',
  warning: 'shield',
  development: 'server',
  production: 'check',
}

function summaryCard({ icon, title, description }: SummaryCard): string {
  return element(
    'div',
    attribute('data-text-card', 'summary') + attribute('data-text-icon', icon),
    [iconMark(icon), heading('h3', title), blockParagraphHtml(description)],
  )
}

function numberedCards(kind: 'info' | 'step', items: readonly TextBlockItem[]): string[] {
  return items.map((item, index) =>
    element('div', attribute('data-text-card', kind), [
      mark('index', String(index + 1)),
      part('body', [
        heading('h3', item.title),
        mark('tag', item.tag),
        blockParagraphHtml(item.description),
        blockLinkHtml(item),
      ]),
    ]),
  )
}

function freeText(kind: StructuredBlockKind, html: string): string {
  return section(kind, [part('rich', [html])])
}

function blockLinkHtml(fields: BlockLink): string {
  const link = linkOutcome(fields)
  if (link.kind !== 'link') return ''
  const attributes = `${role('link')}${attribute('href', link.url)} target="_blank" rel="noreferrer"`
  return textElement('a', attributes, link.label)
}

function blockParagraphHtml(text: string, roleName?: string): string {
  const paragraph = textElement('p', roleName ? role(roleName) : '', text)
  return paragraph.replace(/\r?\n/g, '<br />')
}

function heading(name: 'h2' | 'h3', title: string): string {
  return textElement(name, '', title)
}

function mark(roleName: string, text: string): string {
  return textElement('span', role(roleName), text)
}

function iconMark(icon: CardIcon): string {
  return textElement('span', role('icon') + attribute('data-text-icon', icon), '✦')
}

function section(kind: StructuredBlockKind, children: readonly string[], attributes = ''): string {
  return element('section', attribute('data-text-block', kind) + attributes, children)
}

function part(roleName: string, children: readonly string[]): string {
  return element('div', role(roleName), children)
}

function role(name: string): string {
  return attribute('data-text-role', name)
}

/** Nothing for a blank text. */
function textElement(name: string, attributes: string, text: string): string {
  const trimmed = text.trim()
  return trimmed && element(name, attributes, [escapeHtml(trimmed)])
}

function element(name: string, attributes: string, children: readonly string[]): string {
  return `<${name}${attributes}>${children.join('')}</${name}>`
}
