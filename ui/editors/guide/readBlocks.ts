import { linesOf } from '../../model/guide/elements.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { CALLOUT_TONES, CARD_ICONS, STEP_LAYOUTS } from '../../model/guide/guideFormat.ts'
import { normalizeGuideHtml } from '../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'
import {
  type BlockContent,
  type BlockLink,
  createInfoItem,
  createStepItem,
  createSummaryCard,
  type SummaryCard,
  type TextBlock,
  type TextBlockItem,
  withBlockId,
} from './blocks.ts'
import { textBlockToHtml } from './writeBlocks.ts'

/** The blocks of any stored body: whatever stands between its sections becomes rich text. */
export function parseTextBlocks(body: string): TextBlock[] {
  const html = normalizeGuideHtml(body, GUIDE_BODY)
  const container = parseGuideHtml(html)
  if (!container) return html ? [withBlockId({ type: 'richText', html })] : []

  const blocks: TextBlock[] = []
  const run = container.ownerDocument.createElement('div')
  const endRun = () => {
    const html = freeTextOf(run)
    if (html) blocks.push(withBlockId({ type: 'richText', html }))
    run.replaceChildren()
  }
  for (const node of Array.from(container.childNodes)) {
    const block = node instanceof Element ? readTextBlockSection(node) : null
    if (block) {
      endRun()
      blocks.push(block)
    } else {
      run.append(node)
    }
  }
  endRun()
  return blocks
}

function readTextBlockSection(section: Element): TextBlock | null {
  const content = readContent(section)
  if (!content) return null
  const stored = normalizeGuideHtml(section.outerHTML, GUIDE_BODY)
  return { ...withBlockId(content), origin: { stored, written: textBlockToHtml(content) } }
}

function readContent(section: Element): BlockContent | null {
  switch (section.getAttribute('data-text-block')) {
    case 'section':
      return {
        type: 'section',
        title: textOf(section, 'h2'),
        description: textOf(section, role('description')),
      }
    case 'summary-cards':
      return { type: 'summaryCards', cards: cardsOf(section, 'summary').map(readSummaryCard) }
    case 'info-cards':
      return { type: 'infoCards', items: readItems(section, 'info').map(createInfoItem) }
    case 'steps':
      return {
        type: 'steps',
        layout: listedOrFirst(STEP_LAYOUTS, section.getAttribute('data-text-layout')),
        steps: readItems(section, 'step').map(createStepItem),
      }
    case 'callout': {
      const header = partOf(section, 'callout-header')
      return {
        type: 'callout',
        tone: listedOrFirst(CALLOUT_TONES, section.getAttribute('data-text-tone')),
        title: textOf(header, 'h3'),
        status: textOf(header, role('status')),
        description: textLinesOf(section, 'p:not([data-text-role])'),
        detail: textLinesOf(section, role('detail')),
        ...readLink(section),
      }
    }
    case 'code-url':
      return {
        type: 'codeUrl',
        title: textOf(section, 'h3'),
        description: textOf(section, 'p'),
        code: section.querySelector('pre')?.textContent ?? '',
        ...readLink(section),
      }
    case 'rich':
      return { type: 'richText', html: freeTextOf(partOf(section, 'rich')) }
    case 'html-markup':
      return { type: 'htmlMarkup', html: freeTextOf(partOf(section, 'rich')) }
    case 'table':
      return { type: 'table', html: freeTextOf(partOf(section, 'rich')) }
    default:
      return null
  }
}

function readSummaryCard(card: Element): SummaryCard {
  const icon =
    card.getAttribute('data-text-icon') ??
    card.querySelector(role('icon'))?.getAttribute('data-text-icon')
  return createSummaryCard({ icon: listedOrFirst(CARD_ICONS, icon), ...readTexts(card) })
}

function readItems(section: Element, kind: 'info' | 'step'): Omit<TextBlockItem, 'id'>[] {
  return cardsOf(section, kind).map((card) => {
    const body = partOf(card, 'body')
    return { ...readTexts(body), tag: textOf(body, role('tag')), ...readLink(body) }
  })
}

function readTexts(parent: Element) {
  return { title: textOf(parent, 'h3'), description: textLinesOf(parent, 'p') }
}

function readLink(parent: Element): BlockLink {
  const link = parent.querySelector(`a${role('link')}`)
  return { linkLabel: link?.textContent.trim() ?? '', linkUrl: link?.getAttribute('href') ?? '' }
}

/** Empty when it shows nothing. */
function freeTextOf(parent: Element): string {
  if (!parent.hasChildNodes()) return ''
  // Without a tag around it, bare text would be taken for markdown.
  return normalizeGuideHtml(`<div>${parent.innerHTML}</div>`, { allowTables: true })
}

function cardsOf(section: Element, kind: string): Element[] {
  return Array.from(section.querySelectorAll(`:scope > [data-text-card="${kind}"]`))
}

/** The child with that role, else the parent itself. */
function partOf(parent: Element, roleName: string): Element {
  return parent.querySelector(`:scope > ${role(roleName)}`) ?? parent
}

/** For a field of one line. */
function textOf(parent: Element, childSelector: string): string {
  return textLinesOf(parent, childSelector).replace(/\n+/g, ' ')
}

function textLinesOf(parent: Element, childSelector: string): string {
  const child = parent.querySelector(`:scope > ${childSelector}`)
  return child ? linesOf(child).trim() : ''
}

function role(name: string): string {
  return `[data-text-role="${name}"]`
}

function listedOrFirst<Value extends string>(
  values: readonly [Value, ...Value[]],
  stored: string | null | undefined,
): Value {
  return values.find((value) => value === stored) ?? values[0]
}
