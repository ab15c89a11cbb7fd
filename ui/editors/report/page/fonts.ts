import type { Colour } from './palette.ts'

/** Fonts of the operating system: a worker draws with them without loading anything. */
const PDF_SANS_FONT_STACK =
  '"Apple SD Gothic Neo", "Noto Sans KR", "Malgun Gothic", "Segoe UI", sans-serif'
const PDF_MONO_FONT_STACK = '"SFMono-Regular", "Menlo", "Consolas", monospace'

/** Firefox has a `sans-serif` for each language, and the worker that paints does not know that of its page. */
export const PDF_LANGUAGE = 'ko'

export interface TextStyle {
  /** As drawn, in layout units. */
  readonly size: number
  readonly weight: number
  readonly colour: Colour
  readonly family: 'sans' | 'mono'
  readonly italic?: boolean
}

/** The width of a text in layout units. */
export type TextMeasurer = (text: string, style: TextStyle) => number

export function sans(nominalSize: number, weight: number, colour: Colour): TextStyle {
  return { size: scaleFontSize(nominalSize), weight, colour, family: 'sans' }
}

export function mono(nominalSize: number, weight: number, colour: Colour): TextStyle {
  return { ...sans(nominalSize, weight, colour), family: 'mono' }
}

export function cssFont({ italic, weight, size, family }: TextStyle): string {
  const stack = family === 'mono' ? PDF_MONO_FONT_STACK : PDF_SANS_FONT_STACK
  return `${italic ? 'italic ' : ''}${weight} ${size}px ${stack}`
}

function scaleFontSize(nominalSize: number): number {
  return Math.round(nominalSize * 1.4)
}
