import type { PdfBranding } from '../request.ts'
import PDF_LOGO_IMAGE_PATH from './mark.png'

/** Twice the pixels of the largest place that a logo has. */
const LARGEST = { width: 760, height: 272 }

/** The brand's logo if it has one, else ours. One that cannot be read is no failure. */
export async function loadLogo(branding: PdfBranding | undefined): Promise<ImageBitmap | null> {
  const own = branding?.logoDataUrl
  if (!own) return loadImage(PDF_LOGO_IMAGE_PATH)
  // The backend stores any text, and another address would be asked for by every reader.
  return /^data:image\//i.test(own) ? loadImage(own) : null
}

async function loadImage(url: string): Promise<ImageBitmap | null> {
  try {
    const image = new Image()
    await new Promise((resolve, reject) => {
      image.onload = resolve
      image.onerror = reject
      image.src = url
    })
    // An SVG may have no size of its own.
    const naturalWidth = image.naturalWidth || LARGEST.width
    const naturalHeight = image.naturalHeight || LARGEST.height
    const scale = Math.min(LARGEST.width / naturalWidth, LARGEST.height / naturalHeight)
    const width = Math.ceil(naturalWidth * scale)
    const height = Math.ceil(naturalHeight * scale)
    const context = new OffscreenCanvas(width, height).getContext('2d')
    if (!context) return null
    context.imageSmoothingQuality = 'high'
    context.drawImage(image, 0, 0, width, height)
    // Reading the pixels fails here for an image that would make every page unreadable.
    return await createImageBitmap(context.getImageData(0, 0, width, height))
  } catch {
    return null
  }
}
