import { translate } from '../../core/language/translate.ts'
import type { CALLOUT_TONES, CARD_ICONS, STEP_LAYOUTS } from '../../model/guide/guideFormat.ts'
import { makeRowId } from '../../model/rowId.ts'

/** One piece of a guide while it is edited. Every field but `html` is plain text, as it was typed. */
export type TextBlock = BlockContent & {
  /** Lasts while the editor is open; it is never stored. */
  readonly id: string
  readonly origin?: BlockOrigin
}

export type TextBlockKind = BlockContent['type']
export type BlockOf<Kind extends TextBlockKind> = TextBlock & { readonly type: Kind }

export type BlockContent =
  | ({ readonly type: 'section' } & Titled)
  | { readonly type: 'summaryCards'; readonly cards: readonly SummaryCard[] }
  | { readonly type: 'infoCards'; readonly items: readonly TextBlockItem[] }
  | {
      readonly type: 'steps'
      readonly layout: StepLayout
      readonly steps: readonly TextBlockItem[]
    }
  | ({ readonly type: 'callout' } & Callout)
  | ({ readonly type: 'codeUrl'; readonly code: string } & Titled & BlockLink)
  // Normalised with tables, as the rich-text editor reports it.
  | { readonly type: 'richText' | 'table'; readonly html: string }
  // Whatever was typed or pasted.
  | { readonly type: 'htmlMarkup'; readonly html: string }

/** A stored section may hold more than its fields say, such as inline code in a description. */
export interface BlockOrigin {
  /** The normalised section that the block was read from. */
  readonly stored: string
  /** What its fields wrote then. While they write the same, the section stays as it is stored. */
  readonly written: string
}

export interface SummaryCard extends Titled {
  readonly id: string
  readonly icon: CardIcon
}

/** An info card or a step. */
export interface TextBlockItem extends Titled, BlockLink {
  readonly id: string
  readonly tag: string
}

interface Callout extends Titled, BlockLink {
  readonly tone: CalloutTone
  readonly status: string
  readonly detail: string
}

export interface Titled {
  readonly title: string
  readonly description: string
}

export interface BlockLink {
  readonly linkLabel: string
  readonly linkUrl: string
}

export type CardIcon = (typeof CARD_ICONS)[number]
export type CalloutTone = (typeof CALLOUT_TONES)[number]
export type StepLayout = (typeof STEP_LAYOUTS)[number]

/** A new block, with sample texts in the language of this moment. */
export function createTextBlock(kind: TextBlockKind): TextBlock {
  return withBlockId(startingContent(kind))
}

export function withBlockId(content: BlockContent): TextBlock {
  return { ...content, id: makeRowId('text-block') }
}

export function copyTextBlock(block: TextBlock): TextBlock {
  const copy = withBlockId(block)
  switch (copy.type) {
    case 'summaryCards':
      return { ...copy, cards: copy.cards.map(createSummaryCard) }
    case 'infoCards':
      return { ...copy, items: copy.items.map(createInfoItem) }
    case 'steps':
      return { ...copy, steps: copy.steps.map(createStepItem) }
    default:
      return copy
  }
}

export function createSummaryCard(fields: Partial<SummaryCard> = {}): SummaryCard {
  return {
    icon: 'sparkles',
    title: translate('핵심 정보'),
    description: translate('문서에서 먼저 확인해야 할 내용을 입력하세요.'),
    ...fields,
    id: makeRowId('summary'),
  }
}

export function createInfoItem(fields: Partial<TextBlockItem> = {}): TextBlockItem {
  return {
    title: translate('안내 항목'),
    description: translate('항목에 대한 설명을 입력하세요.'),
    tag: '',
    ...NO_LINK,
    ...fields,
    id: makeRowId('info'),
  }
}

export function createStepItem(fields: Partial<TextBlockItem> = {}): TextBlockItem {
  return {
    title: translate('단계 제목'),
    description: translate('이 단계에서 해야 할 일을 입력하세요.'),
    tag: '',
    ...NO_LINK,
    ...fields,
    id: makeRowId('step'),
  }
}

export const CALLOUT_SAMPLE = '강조해서 전달할 내용을 입력하세요.'

const NO_LINK: BlockLink = { linkLabel: '', linkUrl: '' }

function startingContent(type: TextBlockKind): BlockContent {
  switch (type) {
    case 'section':
      return {
        type,
        title: translate('새 섹션'),
        description: translate('섹션에서 다룰 내용을 간단히 설명하세요.'),
      }
    case 'summaryCards':
      return {
        type,
        cards: [
          createSummaryCard({ title: translate('핵심 요약') }),
          createSummaryCard({ icon: 'list', title: translate('적용 범위') }),
          createSummaryCard({ icon: 'shield', title: translate('사전 확인') }),
        ],
      }
    case 'infoCards':
      return {
        type,
        items: [createInfoItem(), createInfoItem({ title: translate('두 번째 안내 항목') })],
      }
    case 'steps':
      return {
        type,
        layout: 'vertical',
        steps: [createStepItem(), createStepItem({ title: translate('다음 단계') })],
      }
    case 'callout':
      return {
        type,
        tone: 'info',
        title: translate('중요 안내'),
        status: '안내',
        description: translate(CALLOUT_SAMPLE),
        detail: '',
        ...NO_LINK,
      }
    case 'codeUrl':
      return {
        type,
        title: translate('코드 및 URL'),
        description: translate('호출 예시나 참고 주소를 입력하세요.'),
        code: '',
        ...NO_LINK,
      }
    case 'richText':
    case 'htmlMarkup':
      return { type, html: '' }
    case 'table':
      return {
        type,
        html: translate(
          '<table><tbody><tr><th><p>항목</p></th><th><p>내용</p></th></tr><tr><td><p></p></td><td><p></p></td></tr></tbody></table>',
        ),
      }
  }
}
