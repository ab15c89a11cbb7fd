/** The steps of font size that a guide keeps. */
export type GuideFontSize = 'small' | 'normal' | 'large'

export type GuideAlignment = 'left' | 'center' | 'right'

/** The kinds of section that the block editor writes. */
export const STRUCTURED_BLOCK_KINDS = [
  'section',
  'summary-cards',
  'info-cards',
  'steps',
  'callout',
  'rich',
  'html-markup',
  'code-url',
  'table',
] as const
export type StructuredBlockKind = (typeof STRUCTURED_BLOCK_KINDS)[number]

export const CALLOUT_TONES = ['info', 'warning', 'development', 'production'] as const
export const STEP_LAYOUTS = ['vertical', 'horizontal'] as const
export const CARD_KINDS = ['summary', 'info', 'step'] as const
export const CARD_ICONS = [
  'sparkles',
  'list',
  'link',
  'code',
  'shield',
  'server',
  'file',
  'check',
] as const
export const TEXT_ROLES = [
  'description',
  'body',
  'index',
  'tag',
  'link',
  'callout-header',
  'status',
  'icon',
  'detail',
  'rich',
] as const

const FONT_SIZE_CSS = { small: '0.875rem', normal: undefined, large: '1.125rem' } as const

export function guideFontSizeCss(size: GuideFontSize): string | undefined {
  return FONT_SIZE_CSS[size]
}

/** The step of a CSS font size; `normal` for one that isn't recognised. */
export function guideFontSizeBucket(cssValue: string): GuideFontSize {
  const value = cssValue.trim().toLowerCase()
  if (value === 'small' || value === 'smaller') return 'small'
  if (value === 'large' || value === 'larger') return 'large'
  const [, number, unit] = /^(\d+(?:\.\d+)?|\.\d+)(px|rem)$/.exec(value) ?? []
  const size = Number(number)
  if (unit === 'px') return size <= 14 ? 'small' : size >= 18 ? 'large' : 'normal'
  if (unit === 'rem') return size <= 0.9 ? 'small' : size >= 1.1 ? 'large' : 'normal'
  return 'normal'
}
