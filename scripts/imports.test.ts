import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { parseSync } from 'rolldown/utils'
import { expect, it } from 'vitest'

const CORE = ['contract/', 'ui/core/', 'ui/i18n/', 'ui/styles/']
const MODEL = [...CORE, 'ui/model/']
const EDITORS = [...MODEL, 'ui/editors/']
const SCREENS = [
  'ui/workspace/',
  'ui/review/',
  'ui/sharing/',
  'ui/admin/',
  'ui/tools/',
  'ui/integrations/',
]
const SHELL = [...EDITORS, ...SCREENS, 'site/', 'ui/shell/']

/** What each folder may import besides itself and packages. Tests may import anything. */
const MAY_IMPORT: Readonly<Record<string, readonly string[]>> = {
  'contract/': [],
  'electron-stand-in/': [],
  'host/': ['contract/'],
  'backend/': ['contract/'],
  'demo/': ['contract/'],
  'ui/styles/': [],
  'ui/public/': [],
  'ui/core/': CORE,
  // The host's English texts stand once.
  'ui/i18n/': [...CORE, 'host/locales/en.json'],
  'ui/model/': MODEL,
  'ui/editors/': EDITORS,
  ...Object.fromEntries(SCREENS.map((area) => [area, EDITORS])),
  'site/': EDITORS,
  'ui/shell/': SHELL,
  'ui/root/': SHELL,
  'ui/main.tsx': [...SHELL, 'ui/root/', 'demo/'],
}

const PROGRAMS = ['contract', 'electron-stand-in', 'host', 'backend', 'demo', 'ui', 'site']
const SOURCE = /\.[cm]?[jt]sx?$/
const TEST = /\.test\.tsx?$|\/testing\/|^ui\/setup\.ts$/

it('keeps every import within the table', () => {
  const sources = listSources(PROGRAMS)
  expect(sources).toContain('ui/main.tsx')
  expect(sources.flatMap((file) => findBreaches(file, readFileSync(file, 'utf8')))).toEqual([])
})

it.each([
  ['ui/workspace/Page.tsx', "import './review/Queue.tsx'", true],
  ['ui/workspace/review/Queue.tsx', "import { a } from '../../editors/a.ts'", true],
  ['ui/workspace/Page.tsx', "import type { A } from '../review/a.ts'", false],
  ['ui/core/a.ts', "export * from './b/../../model/a.ts'", false],
  ['site/a.ts', "const a = () => import('../ui/shell/App.tsx')", false],
  ['ui/i18n/a.ts', "import en from '../../host/locales/en.json'", true],
  ['ui/i18n/a.ts', "import '../../host/main.ts'", false],
  ['ui/unlisted/a.ts', '', false],
])('%s with `%s` is allowed: %s', (file, code, isAllowed) => {
  expect(findBreaches(file, code).length === 0).toBe(isAllowed)
})

it('lets no folders of the backend import each other', () => {
  const imports = listSources(['backend/*/*']).flatMap((file) =>
    listOwnImports(file, readFileSync(file, 'utf8'))
      .filter((target) => target.startsWith('backend/'))
      .map((target) => [file, target] as const),
  )
  expect(imports.length).toBeGreaterThan(0)
  expect(findCircles(imports)).toEqual([])
})

it.each([
  ['a/1 b/1, b/2 a/2', ['a → b', 'b → a']],
  ['a/1 b/1, b/1 c/1, c/1 a/1, d/1 a/1', ['a → b', 'b → c', 'c → a']],
  ['a/1 b/1, a/1 a/2, b/1 c/1, a/1 c/1', []],
])('finds the circles of %s', (imports, circles) => {
  const pairs = imports.split(', ').map((pair) => pair.split(' ').map((file) => `backend/${file}`))
  expect(findCircles(pairs as [string, string][])).toEqual(circles)
})

it('keeps what draws out of the documents as data', () => {
  const drawing = /(?<!\.test)\.tsx$|\.css$/
  expect(listFiles(['ui/model']).filter((file) => drawing.test(file))).toEqual([])
})

it('lets readers load nothing that edits, and no dialog', () => {
  const loaded = new Set(
    ['DocumentReading', 'ReadingPane', 'SharedCategoryWorkspace'].map(
      (name) => `ui/editors/reading/${name}.tsx`,
    ),
  )
  for (const file of loaded) {
    if (!SOURCE.test(file)) continue
    const code = readFileSync(file, 'utf8')
      .replace(/^import type .*$/gm, '')
      // The version history is a dialog, and comes only at the press.
      .replace("import('./ReadingVersions.tsx')", 'null')
    for (const target of listOwnImports(file, code)) loaded.add(target)
  }
  expect(loaded).toContain('ui/editors/fieldTable/FieldRow.tsx')
  expect(loaded).toContain('ui/editors/interface/MappingRow.tsx')
  const forEditing =
    /editors\/(api|category|guide|richText)\/|Edit(or|able)|Dialog|\/(cells|tableKeys|rowDrag|useInterface\w+|sample)\./
  expect([...loaded].filter((file) => forEditing.test(file))).toEqual([])
})

function listSources(places: readonly string[]): string[] {
  return listFiles(places).filter((file) => SOURCE.test(file) && !TEST.test(file))
}

/** Also in a copy without a repository. */
function listFiles(places: readonly string[]): string[] {
  const words = ['grep', '--no-index', '--exclude-standard', '--files-with-matches', '-z', '']
  return execFileSync('git', [...words, ...places])
    .toString()
    .split('\0')
}

/** The steps from folder to folder of the backend by which one comes back to where one began. */
function findCircles(imports: readonly (readonly [file: string, target: string])[]): string[] {
  const folderOf = (file: string) => file.split('/')[1] ?? ''
  const steps = new Map<string, Set<string>>()
  for (const [file, target] of imports) {
    const [from, to] = [folderOf(file), folderOf(target)]
    if (from !== to) steps.set(from, (steps.get(from) ?? new Set()).add(to))
  }
  const reach = (start: string, reached = new Set<string>()) => {
    for (const next of steps.get(start) ?? []) {
      if (!reached.has(next)) reach(next, reached.add(next))
    }
    return reached
  }
  return [...steps].flatMap(([from, targets]) =>
    [...targets].filter((to) => reach(to).has(from)).map((to) => `${from} → ${to}`),
  )
}

function findBreaches(file: string, code: string): string[] {
  const rule = Object.entries(MAY_IMPORT).find(([folder]) => file.startsWith(folder))
  if (!rule) return [`${file} lies in no folder of the table`]
  const [folder, others] = rule
  return listOwnImports(file, code)
    .filter((target) => ![folder, ...others].some((allowed) => target.startsWith(allowed)))
    .map((target) => `${file} may not import ${target}`)
}

function listOwnImports(file: string, code: string): string[] {
  return listImports(file, code)
    .filter((specifier) => specifier.startsWith('.'))
    .map((specifier) => posix.join(posix.dirname(file), specifier))
}

function listImports(file: string, code: string): string[] {
  const { staticImports, staticExports, dynamicImports } = parseSync(file, code).module
  return [
    ...staticImports.map(({ moduleRequest }) => moduleRequest.value),
    ...staticExports.flatMap(({ entries }) => entries.flatMap((e) => e.moduleRequest?.value ?? [])),
    ...dynamicImports.map(({ moduleRequest: { start, end } }) => code.slice(start + 1, end - 1)),
  ]
}
