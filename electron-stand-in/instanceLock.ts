import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { mkdirSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { join } from 'node:path'

const SOCKET = 'instance'

/**
 * Makes this process the only one on the profile, or hands its arguments to the one that is already
 * there and returns false. The lock is a socket, which answers exactly as long as its process lives.
 */
export function takeInstanceLock(
  profile: string,
  onLaunch: (commandLine: readonly string[]) => void,
): boolean {
  mkdirSync(profile, { recursive: true, mode: 0o700 })
  const startFolder = process.cwd()
  // Named from inside its folder, since the whole path may be longer than a socket allows.
  process.chdir(profile)
  try {
    const address = addressIn(profile)
    if (!listen(address, onLaunch)) {
      if (handOver(address)) return false
      // Left behind by a process that was killed.
      rmSync(SOCKET, { force: true })
      if (!listen(address, onLaunch)) return false
    }
    process.once('exit', () => rmSync(join(profile, SOCKET), { force: true }))
    return true
  } finally {
    process.chdir(startFolder)
  }
}

function addressIn(profile: string): string {
  if (process.platform !== 'win32') return SOCKET
  return `\\\\.\\pipe\\quorvane-${createHash('sha256').update(profile).digest('hex')}`
}

function listen(address: string, onLaunch: (commandLine: readonly string[]) => void): boolean {
  const server = createServer((connection) => {
    let text = ''
    connection.setEncoding('utf8')
    connection.on('data', (part: string) => {
      text += part
    })
    connection.on('end', () => {
      const commandLine = readCommandLine(text)
      if (commandLine) onLaunch(commandLine)
    })
    connection.on('error', () => {})
  })
  server.on('error', () => {})
  server.listen(address)
  server.unref()
  return server.listening
}

/** The answer is needed at once, so another process waits for it. */
function handOver(address: string): boolean {
  const deliver = `
    const connection = require('node:net').connect(process.argv[1])
    connection.on('connect', () => connection.end(process.argv[2], () => process.exit(0)))
    connection.on('error', () => process.exit(1))`
  const commandLine = JSON.stringify(process.argv)
  const values = ['-e', deliver, address, commandLine]
  return spawnSync(process.execPath, values, { windowsHide: true }).status === 0
}

function readCommandLine(text: string): readonly string[] | null {
  try {
    const value: unknown = JSON.parse(text)
    return Array.isArray(value) ? value.filter((item) => typeof item === 'string') : null
  } catch {
    return null
  }
}
