import type { PictureAnswer, PictureOrder } from './pagePictures.ts'
import { paintPage } from './paintPage.ts'

const JPEG = { type: 'image/jpeg', quality: 0.98 }

self.onmessage = ({ data }: MessageEvent<PictureOrder>) => {
  paintPictures(data).then(answer, () => answer('noImageData'))
}
self.onmessageerror = () => answer('noImageData')

function answer(result: PictureAnswer): void {
  self.postMessage(result)
}

/** A surface takes 35 MB, so one serves all pages. */
async function paintPictures({ pages, format, logo }: PictureOrder): Promise<PictureAnswer> {
  const surface = new OffscreenCanvas(format.pixels.width, format.pixels.height)
  const context = surface.getContext('2d', { alpha: false, willReadFrequently: true })
  if (!context) return 'noContext'
  const pictures: Blob[] = []
  for (const page of pages) {
    paintPage(context, page, format, logo)
    const picture = await surface.convertToBlob(JPEG)
    if (picture.type !== JPEG.type || picture.size === 0) return 'noImageData'
    pictures.push(picture)
  }
  // The next worker may have its surface before this one is cleared away.
  surface.width = 0
  return pictures
}
