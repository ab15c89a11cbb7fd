import type { ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { type Browser, type ConnectOverCDPTransport, chromium } from 'playwright-core'
import { WebSocket } from 'ws'
import { WAIT_LIMIT_MS } from './browser.ts'

/** Enough for a picture of the longest page. */
const LARGEST_MESSAGE = 256 * 1024 * 1024

/** Gives Playwright the windows of an application that is starting on the profile. */
export async function connect(host: ChildProcess, profile: string): Promise<Browser> {
  const transport = await openTransport(await readAddress(host, profile))
  return await chromium.connectOverCDP(transport, { timeout: WAIT_LIMIT_MS })
}

/** An earlier start has left its address on the profile. */
export function forgetLastConnection(profile: string): void {
  rmSync(addressFile(profile), { force: true })
}

async function readAddress(host: ChildProcess, profile: string): Promise<string> {
  const file = addressFile(profile)
  const end = Date.now() + WAIT_LIMIT_MS
  while (host.exitCode === null && Date.now() < end) {
    const [port, path] = existsSync(file) ? readFileSync(file, 'utf8').split('\n') : []
    if (port && path) return `ws://127.0.0.1:${port}${path}`
    await wait(20)
  }
  throw new Error('The application did not start')
}

function addressFile(profile: string): string {
  return join(profile, 'DevToolsActivePort')
}

/** Playwright's own packs every message, which costs more than sending it to a browser on this machine. */
async function openTransport(address: string): Promise<ConnectOverCDPTransport> {
  const socket = new WebSocket(address, { perMessageDeflate: false, maxPayload: LARGEST_MESSAGE })
  await once(socket, 'open')
  // A browser that is killed may reset the connection; that it has closed says enough.
  socket.on('error', () => {})
  const transport: ConnectOverCDPTransport = {
    send: (message) => socket.send(JSON.stringify(message)),
    close: () => socket.close(),
  }
  socket.on('message', (data) => {
    // What one message has started goes on before the next arrives.
    setImmediate(() => transport.onmessage?.(JSON.parse(String(data))))
  })
  socket.on('close', () => transport.onclose?.())
  return transport
}
