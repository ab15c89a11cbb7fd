// Uses Node.js alone, since it runs before the packages are there.
import { spawn, spawnSync } from 'node:child_process'
import { createHash, randomUUID } from 'node:crypto'
import { createSocket } from 'node:dgram'
import { once } from 'node:events'
import {
  accessSync,
  constants,
  existsSync,
  lstatSync,
  readFileSync,
  realpathSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'

export const projectRoot = fileURLToPath(new URL('..', import.meta.url))

/** The second runs tests twice as fast; the third has the Korean letters of questions and menus. */
const DEBIAN_PACKAGES = ['chromium', 'chromium-headless-shell', 'fonts-nanum']

/** Makes everything ready that building, starting and testing need. */
export function setUp({ headless = false } = {}) {
  setUpPackages()
  process.env.QUORVANE_CHROMIUM = findChromium() ?? installChromium()
  if (headless) {
    // The application may be open meanwhile, and still load parts of what `npm start` has built.
    process.env.QUORVANE_BUILD_FOLDER = 'dist/tested'
    process.env.QUORVANE_HEADLESS_CHROMIUM =
      findProgram(['chromium-headless-shell']) ?? process.env.QUORVANE_CHROMIUM
  }
}

/** Two at once would spoil what the other installs or builds. However one ends, its port is free again. */
export async function inTurn(prepare, isWaiting = false) {
  const port = portFor(projectRoot)
  const turn = createSocket('udp4').bind(port, '127.0.0.1')
  const { code } = await once(turn, 'listening').catch((error) => error)
  const isTaken = code === 'EADDRINUSE'
  if (!isTaken) prepare()
  turn.close()
  if (!isTaken) return
  if (!isWaiting) {
    console.log(`Waiting for another command that installs or builds here (UDP port ${port})…`)
  }
  await wait(500)
  await inTurn(prepare, true)
}

/** A port for what belongs to a folder: above those of usual servers, below those that systems give out. */
export function portFor(folder) {
  return 23_000 + (createHash('sha256').update(folder).digest().readUInt16BE() % 1000)
}

/** Builds everything into dist/, or into the folder of the tests. */
export function buildAll() {
  buildPrograms()
  const plain = plainRoot()
  const vite = ['node_modules/vite/bin/vite.js', 'build', '--bypass-lock', '--logLevel', 'warn']
  run('node', vite, { ...imitatedGoogle(), ...plain })
  // This process may be killed while the application runs, and leave the link behind.
  if (plain.QUORVANE_PLAIN_ROOT) rmSync(plain.QUORVANE_PLAIN_ROOT)
}

/** The backend can imitate the hosted sign-in; the interface learns where that is when it is built. */
export function imitatedGoogle() {
  return process.env.QUORVANE_FAKE_GOOGLE === '1'
    ? { SUPABASE_URL: '/', SUPABASE_PUBLISHABLE_KEY: 'imitated' }
    : {}
}

/** Vite reads paths as addresses, in which some characters mean more: it gets a link to a folder named so. */
export function plainRoot() {
  if (!/[#?%]/.test(projectRoot)) return {}
  const link = join(tmpdir(), `quorvane-${randomUUID()}`)
  symlinkSync(projectRoot, link, 'junction')
  process.once('exit', () => rmSync(link, { force: true }))
  return { QUORVANE_PLAIN_ROOT: link }
}

/** Only the host and the backend. */
export function buildPrograms() {
  const rolldown = ['node_modules/rolldown/bin/cli.mjs', '-c', '--logLevel', 'warn']
  run('node', rolldown, {}, { quiet: true })
}

export function setUpPackages() {
  requireNode()
  takeHugePages()
  installPackages()
}

/** Runs a program, and ends with it when it fails. */
export function run(program, args, env = {}, { quiet = false } = {}) {
  const result = spawnSync(program, args, programOptions(env, quiet))
  if (result.error) fail(`${program}: ${result.error.message}`)
  requireSuccess(`${program} ${args[0]}`, result.status, result.signal)
}

/** Starts a program. Its failure ends whoever waits for the answer. */
export async function runBeside(program, args) {
  const child = spawn(program, args, programOptions())
  process.once('exit', () => child.kill())
  requireSuccess(`${program} ${args[0]}`, ...(await once(child, 'exit')))
}

function requireSuccess(command, status, signal) {
  if (signal) fail(`${command} was killed, perhaps for want of memory.`)
  if (status !== 0) process.exit(status)
}

function programOptions(env = {}, quiet = false) {
  return {
    cwd: projectRoot,
    stdio: ['inherit', quiet ? 'ignore' : 'inherit', 'inherit'],
    env: { ...process.env, ...env },
  }
}

export function fail(sentence) {
  console.error(sentence)
  process.exit(1)
}

function requireNode() {
  const [major = 0, minor = 0] = process.versions.node.split('.').map(Number)
  // As the packages say that build the application.
  const lowest = { 20: 19, 21: Infinity, 22: 12 }[major] ?? 0
  if (major < 20 || minor < lowest) {
    fail(`Quorvane needs Node.js 20.19+ or 22.12+; this is ${process.versions.node}.`)
  }
}

/**
 * For large pieces of memory in whatever is started, where Linux has them. A password check fills 32 MB, and in
 * a virtual machine 8,000 small pages can cost three times as much as the check itself.
 */
function takeHugePages() {
  process.env.GLIBC_TUNABLES ??= 'glibc.malloc.hugetlb=1'
}

function installPackages() {
  const packages = join(projectRoot, 'node_modules')
  // Installing through a link would take the packages from another checkout that runs.
  if (lstatSync(packages, { throwIfNoEntry: false })?.isSymbolicLink()) return
  const lock = readFileSync(join(projectRoot, 'package-lock.json'))
  const wanted = createHash('sha256').update(lock).digest('hex')
  // Packages may have been copied from another system, whose programs do not run here.
  const mark = join(packages, `.quorvane-lock-${process.platform}-${process.arch}`)
  // Packages may have gone since, and left the mark.
  const isComplete = Object.entries(JSON.parse(lock).packages).every(
    ([path, { optional }]) => optional || existsSync(join(projectRoot, path)),
  )
  if (isComplete && existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return
  console.log('Installing packages…')
  const words = [
    'ci',
    // Settings of a server or a company would leave out the tools that build the application, or refuse them.
    '--include=dev',
    '--include=optional',
    '--engine-strict=false',
    '--prefer-offline',
    '--no-audit',
    '--no-fund',
    '--loglevel=error',
  ]
  const { npm_execpath: npm, NODE_OPTIONS = '' } = process.env
  const env = {
    NODE_OPTIONS: `${NODE_OPTIONS} --import=${new URL('endAtOnce.mjs', import.meta.url)}`,
  }
  // Windows would need a shell for the mere name.
  if (npm?.endsWith('npm-cli.js')) run('node', [npm, ...words], env)
  else run('npm', words, env)
  // npm goes on without the programs of this system when it cannot fetch them.
  const loading = ['--import=rolldown', '--import=lightningcss', '--eval', '0']
  if (spawnSync('node', loading, { cwd: projectRoot }).status !== 0) {
    fail('npm could not fetch all packages: start again when the network works.')
  }
  writeFileSync(mark, wanted)
}

function findChromium() {
  const named = process.env.QUORVANE_CHROMIUM
  if (named) {
    if (isProgram(named)) return named
    fail(`QUORVANE_CHROMIUM names no program: ${named}`)
  }
  const usual = [
    // Behind the script of the same name, which only starts more slowly.
    '/usr/lib/chromium/chromium',
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
    '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
    ...[process.env.PROGRAMFILES, process.env['PROGRAMFILES(X86)'], process.env.LOCALAPPDATA]
      .filter(Boolean)
      .flatMap((folder) => [
        join(folder, 'Google/Chrome/Application/chrome.exe'),
        join(folder, 'Microsoft/Edge/Application/msedge.exe'),
      ]),
  ]
  return (
    usual.find(isProgram) ??
    findProgram([
      'chromium',
      'google-chrome',
      'google-chrome-stable',
      'microsoft-edge',
      'chromium-browser',
    ]) ??
    findFetchedChromium()
  )
}

/** Playwright has one for nearly every system, which needs no administrator. */
function findFetchedChromium() {
  let program
  try {
    program = createRequire(import.meta.url)('playwright-core').chromium.executablePath()
  } catch {
    return undefined
  }
  // A download that was broken off lacks it.
  const mark = program.replace(/(chromium-\d+).*/, '$1/INSTALLATION_COMPLETE')
  if (!existsSync(mark)) return undefined
  // Linux names a library that is missing. Windows would open a window.
  const works =
    process.platform === 'win32' ||
    spawnSync(program, ['--version'], programOptions({}, true)).status === 0
  return works ? program : undefined
}

function installChromium() {
  const env = { DEBIAN_FRONTEND: 'noninteractive' }
  const fetching = ['node_modules/playwright-core/cli.js', 'install', 'chromium', '--no-shell']
  if (existsSync('/etc/debian_version') && process.getuid?.() === 0) {
    console.log('Installing Chromium…')
    run('apt-get', ['update', '-qq'])
    const words = ['install', '-y', '-qq', '--no-install-recommends', ...DEBIAN_PACKAGES]
    // Ubuntu has it only as a snap.
    const isOffered = spawnSync('apt-get', [...words, '--simulate']).status === 0
    if (isOffered) run('apt-get', words, env)
    const installed = findChromium()
    if (installed) return installed
    fetching.push('--with-deps')
  }
  spawnSync('node', fetching, programOptions(env))
  return (
    findChromium() ??
    fail(
      'No Chromium was found that works here: start again when the network works, install Chrome, Edge or Chromium (but no snap), or name one in QUORVANE_CHROMIUM.',
    )
  )
}

function findProgram(names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names
    .flatMap((name) => folders.map((folder) => join(folder, name)))
    .find((path) => isProgram(path) && !isSnap(path))
}

/** A snap may not write to hidden folders, where the profile lies, and has a temporary folder of its own. */
function isSnap(path) {
  // All programs of snaps are links to one that starts them.
  if (/\/snap(?:\/|$)/.test(realpathSync(path))) return true
  // Ubuntu's `chromium-browser` is a script that starts the snap, or asks for it.
  return statSync(path).size < 10_000 && readFileSync(path).includes('/snap/')
}

function isProgram(path) {
  try {
    accessSync(path, constants.X_OK)
    return statSync(path).isFile()
  } catch {
    return false
  }
}
