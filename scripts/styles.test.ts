import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, it } from 'vitest'

type Files = Readonly<Record<string, string>>

/** Words that any component may draw. */
const FOR_ALL = /^(?:ui|is)-|-shell\b/
/** Drawn by packages. */
const OF_PACKAGES = /^(?:lucide|ProseMirror|tableWrapper|selectedCell|cm)(?:-|$)/

it('lets each sheet style only what the components beside it draw', () => {
  const files = readFiles()
  expect(files).toHaveProperty(['ui/core/components/Button.css'])
  expect(findStrangers(files)).toEqual([])
})

it.each([
  ['a/page.css', '.page, .page:hover { color: red }', []],
  ['a/page.css', '@media (width > 1.5px) { .page { &.is-open { color: red } } }', []],
  ['a/page.css', '/* .app-button { */ .page { background: url(".app-button{") }', []],
  ['a/page.css', '.page .lucide { color: red }', []],
  ['a/page.css', '.page { .app-button { color: red } }', ['.app-button, drawn by core/Button.tsx']],
  ['a/page.css', '.app-button-sm { color: red }', ['.app-button-sm, drawn by core/Button.tsx']],
  ['a/page.css', '.page:has(.gone) { color: red }', ['.gone, drawn by nobody']],
  ['ui/styles/base.css', 'b, .ui-word { color: red }', []],
  ['ui/styles/base.css', '.page { color: red }', ['.page, drawn by a/parts/Page.tsx']],
  ['core/Button.css', '.app-button { color: red }', []],
  ['b/shared.css', '.page { color: red }', []],
])('%s with `%s`', (sheet, styles, strangers) => {
  const files = {
    [sheet]: styles,
    'a/parts/Page.tsx': `import '../../b/shared.css'\nconst page = <i className="page ui-word" />`,
    'core/Button.tsx': 'const button = <b className={`app-button app-button-$' + '{size}`} />',
  }
  expect(findStrangers(files)).toEqual(strangers.map((stranger) => `${sheet}: ${stranger}`))
})

it('lets whatever enters do so `backwards`, as `motion.css` explains', () => {
  const code = Object.values(readFiles()).join('\n')
  const entrances = [...code.matchAll(/@keyframes (\S+) \{\s*from/g)].map(([, name]) => name)
  const uses = new RegExp(`(?:${entrances.join('|')}) (?!\\{)(?:\\(.*?\\)|[^;,])+`, 'g')
  expect(code.match(uses)?.filter((use) => !use.includes(' backwards'))).toEqual([])
})

/** The classes in each sheet that no component draws which lies in its folder or imports it. */
function findStrangers(files: Files): string[] {
  const components = Object.entries(files)
    .filter(([name]) => !name.endsWith('.css'))
    .map(([name, code]) => ({ name, draws: drawnBy(code), sheets: importedSheets(name, code) }))
  const sheets = Object.entries(files).filter(([name]) => name.endsWith('.css'))
  return sheets.flatMap(([sheet, styles]) => {
    const folder = `${posix.dirname(sheet)}/`
    return classesIn(styles).flatMap((one) => {
      if (FOR_ALL.test(one) || OF_PACKAGES.test(one)) return []
      const drawing = components.filter(({ draws }) => draws(one))
      if (drawing.some(({ name, sheets }) => name.startsWith(folder) || sheets.includes(sheet))) {
        return []
      }
      const names = drawing.map(({ name }) => name).join(', ')
      return [`${sheet}: .${one}, drawn by ${names || 'nobody'}`]
    })
  })
}

function classesIn(styles: string): string[] {
  const bare = styles.replace(/\/\*.*?\*\/|"[^"]*"/gs, '')
  const selectors = bare.match(/[^{};]+(?=\{)/g) ?? []
  return [...new Set(selectors.join().match(/(?<=\.)[a-z][\w-]*/gi))]
}

/** Any word of the code may be a class, and `app-button-${size}` is all that begin so. */
function drawnBy(code: string): (name: string) => boolean {
  const words = new Set(code.match(/[a-z][\w-]*/gi))
  const beginnings = code.match(/[a-z][\w-]*-(?=\$\{)/gi) ?? []
  return (name) => words.has(name) || beginnings.some((beginning) => name.startsWith(beginning))
}

function importedSheets(file: string, code: string): string[] {
  return [...code.matchAll(/^import '(\..*\.css)'/gm)].map(([, path = '']) =>
    posix.join(posix.dirname(file), path),
  )
}

/** Sheets and components; those that only show components to developers are none. */
function readFiles(): Files {
  // Also in a copy without a repository.
  const words = ['grep', '--no-index', '--exclude-standard', '--files-with-matches', '-z', '']
  const names = execFileSync('git', [...words, 'ui', 'site'])
    .toString()
    .split('\0')
    .filter((name) => /\.(?:css|tsx?)$/.test(name) && !/\.test\.|\/testing\//.test(name))
  return Object.fromEntries(names.map((name) => [name, readFileSync(name, 'utf8')]))
}
