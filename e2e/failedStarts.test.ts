import { spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { standInEnvironment } from './support/desktop.ts'

const START = 'scripts/start.mjs'
const HOST = 'dist/tested/host/main.js'
const OLD_NODE =
  "--import=data:text/javascript,Object.defineProperty(process,'versions',{value:{node:'22.11.0'}})"

test.each([
  [
    'a Node.js between those that do',
    START,
    { NODE_OPTIONS: OLD_NODE },
    'Quorvane needs Node.js 20.19+ or 22.12+; this is 22.11.0.',
  ],
  [
    'no Chromium',
    START,
    { QUORVANE_CHROMIUM: '/nowhere' },
    'QUORVANE_CHROMIUM names no program: /nowhere',
  ],
  [
    'a data folder that cannot be written',
    START,
    { QUORVANE_DATA: '/dev/null/data' },
    "The data folder /dev/null/data can't be used: ",
  ],
  [
    'a wrong address of the application',
    HOST,
    { QUORVANE_APP_BASE_URL: 'ftp://a.example' },
    '앱 주소가 올바르지 않습니다.',
  ],
  [
    'a browser that does not start',
    HOST,
    { QUORVANE_CHROMIUM: '/nowhere' },
    'Chromium did not start: ',
  ],
])('%s ends the start with one sentence', (_name, program, environment, sentence) => {
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-user-'))
  onTestFinished(() => rmSync(profile, { recursive: true }))
  const { status, stderr, stdout } = spawnSync(
    process.execPath,
    [program, '--headless', `--user-data-dir=${profile}`],
    {
      env: { ...process.env, ...environment, ...standInEnvironment(profile) },
      encoding: 'utf8',
    },
  )
  expect(status).toBe(1)
  expect(stdout).toBe('')
  expect(stderr.trim().split('\n')).toEqual([expect.stringContaining(sentence)])
})

test('the browser keeps a locale that works', () => {
  const said = startOn('echo ":ERROR:] $LC_ALL" >&2', { LC_ALL: 'C.utf8' })
  expect(said).toContain('C.utf8')
})

test('a browser that may have no sandbox starts again without', () => {
  const said = startOn(`
    if mkdir "$0.tried"; then echo ":FATAL:] No usable sandbox! See …" >&2
    else echo ":ERROR:] $*" >&2
    fi`)
  expect(said).toContain('--no-sandbox')
})

/** What the application says that starts on a script in place of its browser. */
function startOn(script: string, environment: NodeJS.ProcessEnv = {}): string {
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-user-'))
  onTestFinished(() => rmSync(profile, { recursive: true }))
  const browser = join(profile, 'browser')
  writeFileSync(browser, `#!/bin/sh\n${script}`, { mode: 0o755 })
  // As root, it has no sandbox anyway.
  const asPerson = '--import=data:text/javascript,process.getuid=()=>1000'
  return spawnSync(process.execPath, [asPerson, HOST, '--headless', `--user-data-dir=${profile}`], {
    env: { ...process.env, ...environment, QUORVANE_CHROMIUM: browser },
    encoding: 'utf8',
  }).stderr
}
