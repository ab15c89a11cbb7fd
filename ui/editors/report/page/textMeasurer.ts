import { reportError } from '../failures.ts'
import { cssFont, PDF_LANGUAGE, type TextMeasurer, type TextStyle } from './fonts.ts'

type FontMeasurer = (text: string) => number

/** Measures with the fonts that painting will use. It remembers: most words come many times. */
export function createTextMeasurer(): TextMeasurer {
  const measurers = new Map<string, FontMeasurer>()
  let last: { readonly style: TextStyle; readonly measure: FontMeasurer } | undefined

  return (text, style) => {
    if (style !== last?.style) {
      const font = cssFont(style)
      last = { style, measure: measurers.get(font) ?? createFontMeasurer(font) }
      measurers.set(font, last.measure)
    }
    return last.measure(text)
  }
}

/** Has a context of its own, since a change of font costs more than measuring. */
function createFontMeasurer(font: string): FontMeasurer {
  const context = new OffscreenCanvas(1, 1).getContext('2d')
  if (!context) throw reportError('noContext')
  context.lang = PDF_LANGUAGE
  context.font = font
  const widths = new Map<string, number>()
  return (text) => {
    let width = widths.get(text)
    if (width === undefined) {
      width = context.measureText(text).width
      widths.set(text, width)
    }
    return width
  }
}
