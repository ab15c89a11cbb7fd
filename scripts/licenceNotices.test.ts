import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { rolldown } from 'rolldown'
import { build, type Rolldown } from 'vite'
import { afterAll, expect, test } from 'vitest'
import { licenceNotices } from './licenceNotices.ts'

const folder = mkdtempSync(join(tmpdir(), 'quorvane-licences-'))
afterAll(() => rmSync(folder, { recursive: true }))

const RUNS = { 'index.js': 'console.log(1)' }
const PACKAGES: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  '@some/page': { ...RUNS, LICENSE: 'Free\r\n' },
  late: { 'index.js': 'import "twice"', 'license.md': 'Free' },
  twice: { ...RUNS, 'LICENSE-MIT': 'Old', 'NOTICE.txt': 'By Somebody' },
  'late/node_modules/twice': { ...RUNS, LICENCE: 'New' },
  working: { ...RUNS, COPYING: 'Of a worker' },
  font: { 'files/a.woff2': 'x'.repeat(5000), 'files/LICENSE.txt': 'Of a font' },
  silent: RUNS,
}
for (const [path, files] of Object.entries(PACKAGES)) {
  const name = path.replace('late/node_modules/', '')
  const version = name === path ? '1.0.0' : '2.0.0'
  write(`node_modules/${path}/package.json`, JSON.stringify({ name, version }))
  for (const [file, text] of Object.entries(files)) write(`node_modules/${path}/${file}`, text)
}

function write(name: string, text: string): void {
  const file = join(folder, name)
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, text)
}

test('pages name the licences of their scripts, late parts, workers and fonts', async () => {
  write('index.html', '<script type="module" src="./page.js"></script>')
  write(
    'page.js',
    `import '@some/page'
     import 'twice'
     import './page.css'
     import('late')
     new Worker(new URL('./worker.js', import.meta.url), { type: 'module' })`,
  )
  write('worker.js', 'import "working"')
  write('page.css', '@font-face { font-family: a; src: url(font/files/a.woff2) }')
  const result = await build({
    root: folder,
    configFile: false,
    logLevel: 'error',
    plugins: [licenceNotices()],
    worker: { format: 'es' },
    build: { write: false },
  })
  expect(noticesIn('output' in result ? result.output : [])).toEqual([
    '@some/page 1.0.0\nlate 1.0.0\n\nFree',
    'font 1.0.0\n\nOf a font',
    'twice 1.0.0\n\nOld\n\nBy Somebody',
    'twice 2.0.0\n\nNew',
    'working 1.0.0\n\nOf a worker',
  ])
})

test('a program names what it finds installed, with all that this needs', async () => {
  const notices = await buildProgram('import "working"', ['@photostructure/sqlite'])
  expect(notices.map((notice) => notice.split(' ')[0])).toEqual([
    '@photostructure/sqlite',
    'node-addon-api',
    'node-gyp-build',
    'working',
  ])
})

test('a package without a licence ends the build', async () => {
  await expect(buildProgram('import "silent"')).rejects.toThrow('silent brings no licence')
})

async function buildProgram(code: string, installed?: readonly string[]) {
  write('program.js', code)
  const bundle = await rolldown({
    input: join(folder, 'program.js'),
    plugins: [licenceNotices(installed)],
  })
  return noticesIn((await bundle.generate()).output)
}

function noticesIn(output: readonly (Rolldown.OutputChunk | Rolldown.OutputAsset)[]): string[] {
  const file = output.find(({ fileName }) => fileName === 'licence-notices.txt')
  const text = file?.type === 'asset' ? String(file.source) : ''
  return text.split(/=+/).map((notice) => notice.trim())
}
