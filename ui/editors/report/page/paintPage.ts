import type { Box, Drawing, ReportPage, Size } from './drawing.ts'
import { cssFont, PDF_LANGUAGE } from './fonts.ts'
import { cssColour, PDF_PALETTE } from './palette.ts'

type Context = OffscreenCanvasRenderingContext2D | CanvasRenderingContext2D

/** Covers the whole surface, whatever its size and whatever it held. */
export function paintPage(
  context: Context,
  page: ReportPage,
  size: Size,
  logo: ImageBitmap | null,
): void {
  const scale = context.canvas.width / size.width
  context.setTransform(scale, 0, 0, scale, 0, 0)
  context.imageSmoothingQuality = 'high'
  context.lang = PDF_LANGUAGE
  context.fillStyle = PDF_PALETTE.paper
  context.fillRect(0, 0, size.width, size.height)
  for (const drawing of page.drawings) paint(context, drawing, logo)
}

function paint(context: Context, drawing: Drawing, logo: ImageBitmap | null): void {
  const { x, y } = drawing
  switch (drawing.kind) {
    case 'text':
      context.font = cssFont(drawing.style)
      context.fillStyle = cssColour(drawing.style.colour)
      context.fillText(drawing.text, x, y)
      break
    case 'box':
      paintBox(context, drawing)
      break
    case 'line':
      context.beginPath()
      context.moveTo(x, y)
      context.lineTo(x + drawing.width, y + drawing.height)
      context.strokeStyle = cssColour(drawing.colour)
      context.lineWidth = drawing.lineWidth
      context.stroke()
      break
    case 'picture':
      if (logo) context.drawImage(logo, x, y, drawing.width, drawing.height)
      break
    case 'gradient': {
      const gradient = context.createLinearGradient(x, y, x + drawing.width, y)
      gradient.addColorStop(0, cssColour(drawing.left))
      gradient.addColorStop(1, cssColour(drawing.right))
      context.fillStyle = gradient
      context.fillRect(x, y, drawing.width, drawing.height)
      break
    }
    default:
      drawing satisfies never
  }
}

function paintBox(context: Context, box: Box): void {
  traceBox(context, box)
  if (box.fill) {
    context.fillStyle = cssColour(box.fill)
    context.fill()
  }
  if (box.outline) {
    context.strokeStyle = cssColour(box.outline)
    context.lineWidth = box.lineWidth ?? 1
    context.stroke()
  }
}

function traceBox(context: Context, { x, y, width, height, radius = 0 }: Box): void {
  const right = x + width
  const bottom = y + height
  context.beginPath()
  if (radius === 0) {
    context.rect(x, y, width, height)
    return
  }
  context.moveTo(x + radius, y)
  context.lineTo(right - radius, y)
  context.quadraticCurveTo(right, y, right, y + radius)
  context.lineTo(right, bottom - radius)
  context.quadraticCurveTo(right, bottom, right - radius, bottom)
  context.lineTo(x + radius, bottom)
  context.quadraticCurveTo(x, bottom, x, bottom - radius)
  context.lineTo(x, y + radius)
  context.quadraticCurveTo(x, y, x + radius, y)
  context.closePath()
}
