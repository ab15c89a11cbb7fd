import { afterEach, expect, it, vi } from 'vitest'
import { sans } from './fonts.ts'
import { PORTRAIT } from './pageFormat.ts'
import { paintPage } from './paintPage.ts'
import { PDF_PALETTE } from './palette.ts'
import { createTextMeasurer } from './textMeasurer.ts'

afterEach(() => {
  vi.unstubAllGlobals()
})

it('a text is painted in a worker with the font that the page has measured', () => {
  const page = fontsIn('en')
  vi.stubGlobal(
    'OffscreenCanvas',
    class {
      getContext = () => page.context
    },
  )
  const style = sans(10, 400, PDF_PALETTE.paper)
  createTextMeasurer()('주문', style)

  const worker = fontsIn('ja')
  const text = { kind: 'text', text: '주문', x: 0, y: 0, style } as const
  paintPage(worker.context, { drawings: [text] }, PORTRAIT, null)
  expect(worker.used).toEqual(page.used)
})

/** As in Firefox, a font is another one in another language. */
function fontsIn(ownLanguage: string) {
  const used: string[] = []
  const use = () => {
    const { lang, font } = context
    used.push(`${lang === 'inherit' ? ownLanguage : lang} ${font}`)
    return { width: 1 }
  }
  const context = {
    canvas: PORTRAIT.pixels,
    lang: 'inherit',
    font: '',
    measureText: use,
    fillText: use,
    setTransform: () => {},
    fillRect: () => {},
  }
  return { used, context: context as unknown as OffscreenCanvasRenderingContext2D }
}
