import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import {
  CALLOUT_TONES,
  CARD_ICONS,
  CARD_KINDS,
  type GuideAlignment,
  guideFontSizeBucket,
  STEP_LAYOUTS,
  STRUCTURED_BLOCK_KINDS,
  TEXT_ROLES,
} from './guideFormat.ts'
import { writtenAttribute } from './parseGuideHtml.ts'

// Each function gives the attributes that an element keeps, as they are written in its start tag.

/** The element's alignment, else that of the element around it. */
export function alignmentOf(element: Element, inherited: GuideAlignment): GuideAlignment {
  if (!element.hasAttributes()) return inherited
  const written =
    readAlignment(element.getAttribute('data-align')) ??
    readAlignment(styleValue(element, 'text-align'))
  return written ?? inherited
}

export function alignmentAttribute(alignment: GuideAlignment): string {
  return alignment === 'left' ? '' : attribute('data-align', alignment)
}

export function sizeAttribute(span: Element): string {
  const value = span.getAttribute('data-size') ?? styleValue(span, 'font-size')
  const size = guideFontSizeBucket(value)
  return size === 'normal' ? '' : attribute('data-size', size)
}

export function roleAttribute(element: Element): string {
  return listedAttribute(element, 'data-text-role', TEXT_ROLES)
}

export function iconAttribute(element: Element): string {
  return listedAttribute(element, 'data-text-icon', CARD_ICONS)
}

/** Of a section or `div` of the block editor; nothing for any other. */
export function structuredBlockAttributes(element: Element): string {
  if (!element.hasAttributes()) return ''
  if (element.localName === 'section') {
    const kind = listedAttribute(element, 'data-text-block', STRUCTURED_BLOCK_KINDS)
    if (kind.includes('"callout"')) {
      return kind + listedAttribute(element, 'data-text-tone', CALLOUT_TONES)
    }
    if (kind.includes('"steps"')) {
      return kind + listedAttribute(element, 'data-text-layout', STEP_LAYOUTS)
    }
    return kind
  }
  const card = listedAttribute(element, 'data-text-card', CARD_KINDS)
  if (!card) return roleAttribute(element)
  return card.includes('"summary"') ? card + iconAttribute(element) : card
}

export function attribute(name: string, value: string): string {
  return ` ${name}="${escapeHtml(value)}"`
}

function listedAttribute(element: Element, name: string, values: readonly string[]): string {
  const value = element.getAttribute(name)?.trim()
  return value !== undefined && values.includes(value) ? attribute(name, value) : ''
}

function readAlignment(text: string | null): GuideAlignment | null {
  const value = text?.trim().toLowerCase()
  return value === 'left' || value === 'center' || value === 'right' ? value : null
}

/** Read from the text: a page's security policy may keep browsers from reading inline styles. */
export function styleValue(element: Element, property: string): string {
  const style = writtenAttribute(element, 'style')
  if (!style?.toLowerCase().includes(property)) return ''
  const declaration = style
    .split(';')
    .findLast((text) => text.slice(0, text.indexOf(':')).trim().toLowerCase() === property)
  return (
    declaration
      ?.slice(declaration.indexOf(':') + 1)
      .replace(/!\s*important/i, '')
      .trim() ?? ''
  )
}
