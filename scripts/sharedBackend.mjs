// A data folder has one backend. The start that runs it tells later ones where it is, through a socket
// in the folder, and keeps it running for them.
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import {
  accessSync,
  constants,
  existsSync,
  mkdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { connect, createServer } from 'node:net'
import { homedir } from 'node:os'
import { join, resolve } from 'node:path'
import { createInterface } from 'node:readline'
import { askToEnd, lifelines, startProgram } from './children.mjs'
import { fail, inTurn, portFor, projectRoot } from './setup.mjs'

const ANNOUNCEMENT = 'Quorvane backend: '

const dataFolder = resolve(process.env.QUORVANE_DATA || join(homedir(), '.quorvane'))
const socket =
  process.platform === 'win32'
    ? `\\\\.\\pipe\\quorvane-${createHash('sha256').update(dataFolder).digest('hex')}`
    : 'backend.sock'

/** Does something that needs the backend of the data folder. Whoever comes second waits until all is set up and built. */
export async function withBackend({ setUp, build, built = 'desktop-web-dist/index.html', use }) {
  const shared = await findBackend()
  if (shared) {
    console.log('It already runs, as it was last built. To see changes, end it and start again.')
    await inTurn(() => {
      setUp()
      // Another checkout may run it, and this one never have been built.
      if (!existsSync(join(projectRoot, 'dist', built))) build()
    })
    return await use(shared)
  }
  const { address, backend, othersLeft } = await runBackend(() => {
    setUp()
    build()
  })
  const onCrash = () =>
    console.error('The backend has ended: close the application and start again.')
  backend.once('exit', onCrash)
  const result = await use(address)
  await othersLeft()
  backend.off('exit', onCrash)
  askToEnd(backend)
  if (backend.exitCode === null && backend.signalCode === null) await once(backend, 'exit')
  return result
}

/** The address of the backend that another start runs on the data folder, or null. */
export async function findBackend() {
  openDataFolder()
  const connection = inDataFolder(() => connect(socket))
  // The other start may be ended before its backend runs.
  connection.once('end', () => connection.destroy(new Error()))
  // It stays open until the application ends, and so tells that the backend is in use.
  const address = await once(connection, 'data').then(String, () => null)
  connection.on('error', () => {}).unref()
  if (address) lifelines.push(connection)
  return address
}

/** Whoever looks for the backend while it is being prepared waits for it. */
export async function runBackend(prepare, firstPort = portFor(dataFolder)) {
  let announce
  const announced = new Promise((resolve) => {
    announce = resolve
  })
  const othersLeft = tellOthers(announced)
  await inTurn(prepare)
  const port = process.env.QUORVANE_PORT || (await keptPort(firstPort))
  const backend = startProgram('dist/backend/backend.js', {
    env: { QUORVANE_DATA: dataFolder, QUORVANE_PORT: port },
    stdout: 'pipe',
  })
  // It says itself why it cannot start.
  const onEarlyEnd = (code) => process.exit(code || 1)
  backend.once('close', onEarlyEnd)
  createInterface(backend.stdout).on('line', (line) => {
    console.log(line)
    if (line.startsWith(ANNOUNCEMENT)) announce(line.slice(ANNOUNCEMENT.length))
  })
  const address = await announced
  backend.off('close', onEarlyEnd)
  return { address, backend, othersLeft }
}

function openDataFolder() {
  try {
    mkdirSync(dataFolder, { recursive: true, mode: 0o700 })
    accessSync(dataFolder, constants.W_OK)
  } catch (error) {
    fail(`The data folder ${dataFolder} can't be used: ${error.message}`)
  }
}

/** The socket is named from inside its folder, since the whole path may be longer than a socket allows. */
function inDataFolder(act) {
  const startFolder = process.cwd()
  process.chdir(dataFolder)
  try {
    return act()
  } finally {
    process.chdir(startFolder)
  }
}

/** The port is part of the application's origin: another one would mean empty storage and dead links. */
async function keptPort(firstPort) {
  const file = join(dataFolder, 'port')
  const kept = existsSync(file) && Number(readFileSync(file, 'utf8'))
  // A power cut may leave it empty.
  if (kept) return kept
  const port = await findFreePort(firstPort)
  writeFileSync(file, String(port))
  return port
}

async function findFreePort(port) {
  const server = createServer().listen(port, '127.0.0.1')
  const isFree = await once(server, 'listening').catch(() => false)
  server.close()
  return isFree ? port : findFreePort(port + 1)
}

/** Answers a function that waits until no other start uses the backend. */
function tellOthers(announced) {
  const users = new Set()
  const server = createServer(async (user) => {
    users.add(user)
    user.on('error', () => {})
    user.on('close', () => {
      users.delete(user)
      if (users.size === 0) server.emit('unused')
    })
    user.write(await announced)
  })
  inDataFolder(() => {
    // Left behind by an earlier start.
    if (process.platform !== 'win32') rmSync(socket, { force: true })
    server.listen(socket).unref()
  })
  return async () => {
    if (users.size === 0) return
    console.log('Another window still uses this backend, which ends with it. Ctrl+C ends it now.')
    // The end of this terminal is no reason.
    process.on('SIGHUP', () => {})
    await once(server, 'unused')
  }
}
