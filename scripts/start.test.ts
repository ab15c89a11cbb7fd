import { execFile, execFileSync, spawn, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { promisify } from 'node:util'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'

afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

test('a program is asked to end again and again, until the terminal wants it at once', async () => {
  // It stays, as an application whose user wants to save first.
  const project = createProject({
    'program.mjs': `
      process.on('SIGTERM', () => console.log('asked'))
      setInterval(() => {}, 1000)
      console.log('ready')`,
  })
  const { startProgram, waitForEnd } = await project.load('children.mjs')
  vi.useFakeTimers({ toFake: ['Date'] })
  const program = startProgram('program.mjs', { stdout: 'pipe' })
  onTestFinished(() => void program.kill('SIGKILL'))
  const says = async () => String((await once(program.stdout, 'data'))[0]).trim()
  expect(await says()).toBe('ready')
  const ended = waitForEnd(program)

  process.emit('SIGHUP', 'SIGHUP')
  expect(await says()).toBe('asked')
  vi.advanceTimersByTime(10_000)
  process.emit('SIGINT', 'SIGINT')
  expect(await says()).toBe('asked')
  vi.advanceTimersByTime(1500)
  process.emit('SIGINT', 'SIGINT')
  await ended
  expect(program.signalCode).toBe('SIGKILL')
})

test.each([
  ['is a request of its own after Ctrl+C', 'SIGINT', 2],
  ['belongs to that of its terminal', 'SIGHUP', 1],
] as const)('the end of npm %s', async (_, signal, requests) => {
  const { onEndRequest } = await createProject({}).load('children.mjs')
  const { ppid: npm } = process
  onTestFinished(() => void Object.defineProperty(process, 'ppid', { value: npm }))
  vi.stubEnv('npm_lifecycle_event', 'start')
  vi.useFakeTimers()
  const react = vi.fn()
  onTestFinished(onEndRequest(react))
  process.emit(signal, signal)
  Object.defineProperty(process, 'ppid', { get: () => 1 })
  vi.advanceTimersByTime(10_000)
  expect(react).toHaveBeenCalledTimes(requests)
})

test('a backend ends after the application that uses it, also when their start was killed', async () => {
  const program = (name: string, lastWork: number) => `
    process.once('SIGTERM', () => setTimeout(() => process.exit(console.log('${name} ends')), ${lastWork}))
    setInterval(() => {}, 1000)
    console.log('ready')`
  const { folder } = createProject({
    'start.mjs': `
      import { startProgram } from './scripts/children.mjs'
      startProgram('backend.mjs')
      startProgram('application.mjs')`,
    'backend.mjs': program('backend', 0),
    'application.mjs': program('application', 500),
  })
  const start = spawn(process.execPath, [join(folder, 'start.mjs')])
  let output = ''
  for await (const text of start.stdout.setEncoding('utf8')) {
    output += text
    if (output === 'ready\nready\n') start.kill('SIGKILL')
  }
  expect(output).toBe('ready\nready\napplication ends\nbackend ends\n')
})

test('a program ends whose start was broken off before it ran', async () => {
  const { folder } = createProject({
    'start.mjs': `
      import { startProgram } from './scripts/children.mjs'
      startProgram('program.mjs')
      process.exit()`,
    'program.mjs': "setTimeout(() => console.log('still there'), 60_000)",
  })
  const start = spawn(process.execPath, [join(folder, 'start.mjs')])
  let output = ''
  for await (const text of start.stdout.setEncoding('utf8')) output += text
  expect(output).toBe('')
})

test('what a program still has to save when its terminal closes is saved', async () => {
  const { folder } = createProject({
    'start.mjs': `
      import { startProgram, waitForEnd } from './scripts/children.mjs'
      process.exit(await waitForEnd(startProgram('program.mjs')))`,
    'program.mjs': `
      import { writeFileSync } from 'node:fs'
      import { setTimeout as wait } from 'node:timers/promises'
      process.once('SIGTERM', async () => {
        for (let part = 0; part < 20; part += 1) {
          console.log('Saving…')
          console.error('Saving…')
          await wait(10)
        }
        writeFileSync('saved', '')
        process.exit()
      })
      setInterval(() => {}, 1000)
      console.log('ready')`,
  })
  const start = spawn(process.execPath, ['start.mjs'], { cwd: folder })
  await once(start.stdout, 'data')
  start.stdout.destroy()
  start.stderr.destroy()
  start.kill('SIGHUP')
  await once(start, 'exit')
  expect(existsSync(join(folder, 'saved'))).toBe(true)
})

test('a backend is found in its own data folder, however long the path is, also before it runs', async () => {
  const project = createProject({
    'dist/host/main.js': '',
    'dist/backend/backend.js': `
      console.log('Quorvane backend: http://first.example:' + process.env.QUORVANE_PORT)
      setInterval(() => {}, 1000)`,
  })
  const folder = join(project.folder, '개발팀 문서'.repeat(10))
  const openData = (name: string) => {
    vi.stubEnv('QUORVANE_DATA', join(folder, name))
    return project.load(`sharedBackend.mjs?${name}`)
  }
  const first = await openData('first')
  await first.findBackend()
  // As after a power cut.
  writeFileSync(join(folder, 'first/port'), '')
  let early: unknown
  const { backend } = await first.runBackend(() => {
    early = first.findBackend()
  })
  onTestFinished(() => void backend.kill('SIGKILL'))
  expect(await early).toMatch(/^http:\/\/first\.example:2[34]\d{3}$/)
  expect(await (await openData('second')).findBackend()).toBe(null)
  // As from a checkout of its own, of which only `npm run dev` has built a part.
  const build = vi.fn()
  await first.withBackend({ setUp: () => {}, build, use: () => {} })
  expect(build).toHaveBeenCalled()
})

test('a start does not wait for the backend of another that has failed', async () => {
  const project = createProject({
    'start.mjs': `
      import { readFileSync } from 'node:fs'
      import { findBackend, runBackend } from './scripts/sharedBackend.mjs'
      await findBackend()
      await runBackend(() => {
        console.log('building')
        readFileSync(0)
      })`,
    'dist/backend/backend.js': 'process.exit(1)',
  })
  vi.stubEnv('QUORVANE_DATA', join(project.folder, 'data'))
  const other = spawn(process.execPath, [join(project.folder, 'start.mjs')])
  await once(other.stdout, 'data')
  const { findBackend } = await project.load('sharedBackend.mjs')
  const address = findBackend()
  other.stdin.end()
  expect(await address).toBe(null)
})

test('packages that have gone are installed again, and Ctrl+C ends that at once', async () => {
  const { folder } = createProject({
    ...installed('{"packages":{"node_modules/vite":{}}}'),
    'npm-cli.js': `
      process.on('SIGINT', () => setTimeout(() => process.exit(console.log('undone')), 500))
      setInterval(() => {}, 1000)
      console.log('ready')`,
    'start.mjs': `
      import { setUpPackages } from './scripts/setup.mjs'
      setUpPackages()`,
  })
  const env = { ...process.env, npm_execpath: join(folder, 'npm-cli.js') }
  const start = spawn(process.execPath, [join(folder, 'start.mjs')], { env, detached: true })
  let output = ''
  for await (const text of start.stdout.setEncoding('utf8')) {
    output += text
    if (output.endsWith('ready\n')) process.kill(-Number(start.pid), 'SIGINT')
  }
  expect(output).toBe('Installing packages…\nready\n')
})

test('of two commands that miss the packages, one installs them', async () => {
  const { folder } = createProject({
    'package-lock.json': '{"packages":{}}',
    'node_modules/lightningcss/index.js': '',
    'node_modules/rolldown/index.js': '',
    'npm-cli.js': 'setTimeout(() => {}, 500)',
    'start.mjs': `
      import { inTurn, setUpPackages } from './scripts/setup.mjs'
      await inTurn(setUpPackages)`,
  })
  const env = { ...process.env, npm_execpath: join(folder, 'npm-cli.js') }
  const start = () => promisify(execFile)(process.execPath, [join(folder, 'start.mjs')], { env })
  const outputs = (await Promise.all([start(), start()])).map(({ stdout }) => stdout)
  expect(outputs.filter((text) => text.includes('Installing'))).toHaveLength(1)
})

test('packages that npm could not fetch are asked for again', () => {
  const { folder } = createProject({
    'package-lock.json': '{"packages":{}}',
    'node_modules/vite/index.js': '',
    'npm-cli.js': '',
    'start.mjs': `
      import { setUpPackages } from './scripts/setup.mjs'
      setUpPackages()`,
  })
  const env = { ...process.env, npm_execpath: join(folder, 'npm-cli.js') }
  const start = () => spawnSync(process.execPath, [join(folder, 'start.mjs')], { env })
  expect(start().status).toBe(1)
  expect(String(start().stdout)).toBe('Installing packages…\n')
})

test('where the only browser is a snap, Playwright fetches one', ({ skip }) => {
  skip(process.platform === 'win32')
  const { folder } = createProject({
    ...installed('{"packages":{}}'),
    'node_modules/playwright-core/index.js':
      "exports.chromium = { executablePath: () => __dirname + '/fetched' }",
    'node_modules/playwright-core/cli.js':
      "require('node:fs').writeFileSync(__dirname + '/fetched', '#!/bin/sh', { mode: 0o755 })",
    'snap/bin/chromium': '#!/bin/sh',
    'bin/chromium-browser': '#!/bin/sh\nexec /snap/bin/chromium "$@"',
    'start.mjs': `
      import fs from 'node:fs'
      import { syncBuiltinESMExports } from 'node:module'
      const { accessSync } = fs
      // The browsers of this computer are hidden, and its packages safe.
      fs.accessSync = (path, mode) => accessSync(path.includes('홍 길동') ? path : '/nowhere', mode)
      syncBuiltinESMExports()
      process.getuid = () => 1000
      const { setUp } = await import('./scripts/setup.mjs')
      setUp()
      console.log(process.env.QUORVANE_CHROMIUM)`,
  })
  const PATH = [join(folder, 'snap/bin'), join(folder, 'bin'), process.env.PATH].join(':')
  const { stdout } = spawnSync(process.execPath, [join(folder, 'start.mjs')], {
    env: { ...process.env, PATH, QUORVANE_CHROMIUM: '' },
    encoding: 'utf8',
  })
  expect(stdout).toMatch(/playwright-core\/fetched\n$/)
})

test('the interface is built in a folder whose name would mean something in an address', async () => {
  const folder = join(createProject({}).folder, '#1')
  const isSource = (path: string) => !['.git', 'dist', 'node_modules'].includes(path)
  cpSync('.', folder, { recursive: true, filter: isSource })
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'), 'junction')
  vi.stubEnv('QUORVANE_BUILD_FOLDER', undefined)
  const build = `import('./scripts/setup.mjs').then(({ buildAll }) => buildAll())`
  await promisify(execFile)(process.execPath, ['-e', build], { cwd: folder })
  expect(existsSync(join(folder, 'dist/site/index.html'))).toBe(true)
})

test('files are checked out with the line ends that checks want, also on Windows', ({ skip }) => {
  skip(!existsSync('.git'))
  const folder = mkdtempSync(join(tmpdir(), 'quorvane-checkout-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const words = ['checkout-index', `--prefix=${folder}/`, 'package.json']
  execFileSync('git', ['-c', 'core.autocrlf=true', ...words])
  expect(readFileSync(join(folder, 'package.json'), 'utf8')).not.toContain('\r')
})

/** What says that the packages of the lock file are there. */
function installed(lock: string) {
  const mark = `node_modules/.quorvane-lock-${process.platform}-${process.arch}`
  return { 'package-lock.json': lock, [mark]: createHash('sha256').update(lock).digest('hex') }
}

/** The scripts beside programs of the test, in a folder whose name is no address. */
function createProject(programs: Readonly<Record<string, string>>) {
  const folder = mkdtempSync(join(tmpdir(), 'quorvane-50%25 홍 길동-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  cpSync('scripts', join(folder, 'scripts'), { recursive: true })
  for (const [name, code] of Object.entries(programs)) {
    mkdirSync(dirname(join(folder, name)), { recursive: true })
    writeFileSync(join(folder, name), code, { mode: 0o755 })
  }
  const scripts = pathToFileURL(join(folder, 'scripts/')).href
  return { folder, load: (script: string) => import(`${scripts}${script}`) }
}
