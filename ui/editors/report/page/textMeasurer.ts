import { reportError } from '../failures.ts'
import { cssFont, type TextMeasurer, type TextStyle } from './fonts.ts'

/** Measures with the fonts that painting will use. It remembers: each pass asks the same again. */
export function createTextMeasurer(): TextMeasurer {
  const context = new OffscreenCanvas(1, 1).getContext('2d')
  if (!context) throw reportError('noContext')
  const widthsByFont = new Map<string, Map<string, number>>()
  let lastStyle: TextStyle | undefined
  let font = ''
  let fontOfContext = ''
  let widths = new Map<string, number>()

  return (text, style) => {
    if (style !== lastStyle) {
      lastStyle = style
      font = cssFont(style)
      widths = widthsByFont.get(font) ?? new Map()
      widthsByFont.set(font, widths)
    }
    let width = widths.get(text)
    if (width === undefined) {
      if (font !== fontOfContext) context.font = font
      fontOfContext = font
      width = context.measureText(text).width
      widths.set(text, width)
    }
    return width
  }
}
