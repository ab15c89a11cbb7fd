import { drawBox, drawText } from '../blocks/shapes.ts'
import type { Area, Size } from '../page/drawing.ts'
import { sans, type TextStyle } from '../page/fonts.ts'
import type { PdfExportRequest } from '../request.ts'
import type { PdfReportRenderer } from './PdfReportRenderer.ts'

export type Brand = ProductBrand | CustomerBrand

interface ProductBrand {
  readonly owner: 'product'
  readonly logo: Size | null
  readonly namesProduct: true
}

interface CustomerBrand {
  readonly owner: 'customer'
  readonly name: string
  readonly logo: Size | null
  /** "Powered by" and the invitation on the cover. */
  readonly namesProduct: boolean
}

export const POWERED_BY = 'Powered by Quorvane'

/** `logo` is the one of the branding if that has one, else the product's. */
export function brandOf({ branding, workspaceName }: PdfExportRequest, logo: Size | null): Brand {
  const name = branding?.name?.trim()
  if (!branding || !(name || branding.logoDataUrl || branding.hideQuorvaneBranding)) {
    return { owner: 'product', logo, namesProduct: true }
  }
  return {
    owner: 'customer',
    name: name || workspaceName,
    logo: branding.logoDataUrl ? logo : null,
    namesProduct: !branding.hideQuorvaneBranding,
  }
}

/** Draws the logo, if there is one, and answers where the name beside it begins. */
export function drawCustomerLogo(
  report: PdfReportRenderer,
  x: number,
  centreY: number,
  box: Size & { readonly gap: number },
): number {
  const { logo } = report.brand
  return logo ? x + drawContainedImage(report, logo, x, centreY, box) + box.gap : x
}

/** The product's mark, or a monogram where its picture could not be loaded. */
export function drawLogoMark(report: PdfReportRenderer, box: Area): void {
  const { logo } = report.brand
  if (logo) {
    drawContainedImage(report, logo, box.x, box.y + box.height / 2, box)
    return
  }
  const style = { ...sans(0, 900, 'accent'), size: Math.round(0.46 * box.height) }
  drawBox(report, box, { fill: 'accentSoft', radius: 12 })
  drawText(report, 'QV', box.x + box.width / 2, box.y + 0.66 * box.height, style, 'center')
}

/** Answers where it ends. */
export function drawWordmark(
  report: PdfReportRenderer,
  x: number,
  y: number,
  size: number,
): number {
  return drawProductName(report, 'quor', x, y, sans(size, 900, 'dark'))
}

export function drawProductName(
  report: PdfReportRenderer,
  firstRun: 'quor' | 'Quor',
  x: number,
  y: number,
  style: TextStyle,
): number {
  const secondStyle: TextStyle = { ...style, colour: 'accent' }
  const middle = x + report.measure(firstRun, style)
  drawText(report, firstRun, x, y, style)
  drawText(report, 'vane', middle, y, secondStyle)
  return middle + report.measure('vane', secondStyle)
}

function drawContainedImage(
  report: PdfReportRenderer,
  image: Size,
  x: number,
  centreY: number,
  box: Size,
): number {
  const scale = Math.min(box.width / image.width, box.height / image.height)
  const width = image.width * scale
  const height = image.height * scale
  report.draw({ kind: 'picture', x, y: centreY - height / 2, width, height })
  return width
}
