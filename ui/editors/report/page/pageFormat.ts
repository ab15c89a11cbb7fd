import type { Size } from './drawing.ts'

/** The size of a page in layout units, as a picture, and in the file. */
export interface PageFormat extends Size {
  readonly pixels: Size
  readonly points: Size
}

export const PORTRAIT: PageFormat = {
  width: 1240,
  height: 1754,
  pixels: { width: 2480, height: 3508 },
  points: { width: 595.28, height: 841.89 },
}

export const LANDSCAPE: PageFormat = {
  ...turned(PORTRAIT),
  pixels: turned(PORTRAIT.pixels),
  points: turned(PORTRAIT.points),
}

export const MARGIN = 70
export const CONTENT_TOP = 74
/** Where content begins below a continuation header. */
export const CONTINUED_TOP = CONTENT_TOP + 92

function turned({ width, height }: Size): Size {
  return { width: height, height: width }
}
