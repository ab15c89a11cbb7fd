// Layout writes these records and painting reads them. All of them are plain data in layout units,
// so that a page is small and can go to a worker.
import type { TextStyle } from './fonts.ts'
import type { Colour } from './palette.ts'

export interface ReportPage {
  readonly drawings: readonly Drawing[]
}

export type Drawing = Text | Box | Line | Picture | Gradient

export interface Size {
  readonly width: number
  readonly height: number
}

export interface Point {
  readonly x: number
  readonly y: number
}

export interface Area extends Point, Size {}

/** `x` is its left end and `y` its baseline. */
export interface Text extends Point {
  readonly kind: 'text'
  readonly text: string
  readonly style: TextStyle
}

export interface BoxLook {
  readonly fill?: Colour
  readonly outline?: Colour
  readonly lineWidth?: number
  readonly radius?: number
}

export interface Box extends Area, BoxLook {
  readonly kind: 'box'
}

/** From the top left corner of its area to the opposite one. */
export interface Line extends Area {
  readonly kind: 'line'
  readonly colour: Colour
  readonly lineWidth: number
}

/** The logo, the only picture of a report. */
export interface Picture extends Area {
  readonly kind: 'picture'
}

export interface Gradient extends Area {
  readonly kind: 'gradient'
  readonly left: Colour
  readonly right: Colour
}
