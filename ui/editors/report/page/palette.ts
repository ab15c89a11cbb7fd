/** Paper has no themes, so reports keep colours of their own. */
export const PDF_PALETTE = {
  text: '#111827',
  muted: '#4b5563',
  faint: '#6b7280',
  subtle: '#94a3b8',
  line: '#dbe3ef',
  softLine: '#edf2f7',
  panel: '#fbfdff',
  panelStrong: '#f3f6fb',
  paper: '#ffffff',
  accent: '#2563eb',
  accentStrong: '#1d4ed8',
  accentSoft: '#eef2ff',
  vane: '#7c3bff',
  vaneSoft: '#f3e8ff',
  warning: '#9a3412',
  warningSoft: '#fff7ed',
  dark: '#0f172a',
} as const

export type Colour = keyof typeof PDF_PALETTE | `#${string}` | `rgba(${string})`

export interface BadgeColours {
  readonly background: Colour
  readonly text: Colour
}

const PDF_METHOD_COLOURS: ReadonlyMap<string, BadgeColours> = new Map([
  ['GET', { background: '#e0f2fe', text: '#0369a1' }],
  ['POST', { background: '#dcfce7', text: '#166534' }],
  ['PUT', { background: '#e7edf0', text: '#4e6670' }],
  ['PATCH', { background: '#fbefdc', text: '#936124' }],
  ['DELETE', { background: '#f7e4e7', text: '#8a4854' }],
])

export function methodColours(method: string): BadgeColours {
  return PDF_METHOD_COLOURS.get(method) ?? { background: '#e8eef3', text: '#334155' }
}

export function cssColour(colour: Colour): string {
  const named: Partial<Record<Colour, string>> = PDF_PALETTE
  return named[colour] ?? colour
}
