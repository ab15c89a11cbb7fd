import { createHash } from 'node:crypto'
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from 'node:fs'
import { join, resolve } from 'node:path'
import subsetFont from 'subset-font'
import type { Plugin } from 'vite'
import { renameFont } from './renameFont.ts'

const FONT = 'node_modules/pretendard/dist/web/variable/woff2/PretendardVariable.woff2'
/** The original's name is reserved for the unchanged font. */
const NAMES = {
  'Pretendard Variable': 'Quorvane Interface',
  PretendardVariable: 'QuorvaneInterface',
}
const KEPT_FONTS = 'node_modules/.cache/interface-font'
const FILE_NAME = 'interface.woff2'
/** What the style sheets use. */
const WEIGHTS = { min: 400, max: 900, default: 400 }
/** Where the texts that everybody sees are written. */
const SOURCES = ['contract', 'ui', 'site']
const LATIN = String.fromCharCode(...Array.from({ length: 95 }, (_, index) => 0x20 + index))
const SIGNS = '·×−…–—“”‘’←↑→↓'

/**
 * The letters of the interface's own texts in one font file, which every page asks for in its head.
 * Other people's texts bring further letters; those come from the small files of the original.
 */
export function interfaceFont(): Plugin {
  let letters = ''
  return {
    name: 'interface-font',
    apply: 'build',
    async buildStart() {
      letters = ownLetters()
      this.emitFile({
        type: 'asset',
        name: FILE_NAME,
        originalFileName: resolve(FONT),
        source: await fontOf(letters),
      })
    },
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle = {} }) {
        const font = Object.values(bundle).find(
          (file) => file.type === 'asset' && file.names.includes(FILE_NAME),
        )
        if (!font) throw new Error('The font of the interface was not built')
        const href = `/${font.fileName}`
        return [
          {
            tag: 'link',
            attrs: { rel: 'preload', as: 'font', type: 'font/woff2', crossorigin: '', href },
            injectTo: 'head-prepend',
          },
          { tag: 'style', children: fontFace(href, letters), injectTo: 'head' },
        ]
      },
    },
  }
}

/** Kept for the next build, since making it takes longer than all the rest. Installing packages clears the folder. */
async function fontOf(letters: string): Promise<Uint8Array> {
  const kind = JSON.stringify([letters, NAMES])
  const file = join(KEPT_FONTS, `${createHash('sha256').update(kind).digest('hex')}.woff2`)
  if (existsSync(file)) return readFileSync(file)
  const part = await subsetFont(readFileSync(FONT), letters, {
    targetFormat: 'sfnt',
    variationAxes: { wght: WEIGHTS },
  })
  const font = await subsetFont(renameFont(part, NAMES), letters, { targetFormat: 'woff2' })
  mkdirSync(KEPT_FONTS, { recursive: true })
  // Another build may look for it right now.
  const unfinished = `${file}.${process.pid}`
  writeFileSync(unfinished, font)
  renameSync(unfinished, file)
  return font
}

function ownLetters(): string {
  const letters = new Set(LATIN + SIGNS)
  for (const folder of SOURCES) {
    for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
      if (!/\.(?:tsx?|json)$/.test(file) || /\.test\.|(?:^|\W)testing\W/.test(file)) continue
      for (const letter of readFileSync(join(folder, file), 'utf8')) {
        if (letter >= '가' && letter <= '힣') letters.add(letter)
      }
    }
  }
  return [...letters].sort().join('')
}

function fontFace(href: string, letters: string): string {
  return [
    "@font-face{font-family:'Quorvane Interface'",
    `font-weight:${WEIGHTS.min} ${WEIGHTS.max}`,
    'font-display:swap',
    `src:url(${href}) format('woff2')`,
    `unicode-range:${unicodeRange(letters)}}`,
  ].join(';')
}

function unicodeRange(letters: string): string {
  const ranges: [first: number, last: number][] = []
  for (const letter of letters) {
    const code = letter.codePointAt(0) ?? 0
    const range = ranges.at(-1)
    if (range && code === range[1] + 1) range[1] = code
    else ranges.push([code, code])
  }
  return ranges
    .map(([first, last]) =>
      first === last ? `U+${first.toString(16)}` : `U+${first.toString(16)}-${last.toString(16)}`,
    )
    .join()
}
