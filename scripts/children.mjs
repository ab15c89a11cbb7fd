import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { projectRoot } from './setup.mjs'

/** npm passes on signals that have arrived already. */
const SAME_SIGNAL_MS = 1000
/** Who presses Ctrl+C again so soon does not want to wait. */
const REPEATED_MS = 3000

// When its terminal has closed, what the programs say must not end this process, and them with it.
for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {})

/**
 * Each keeps the program at its other end running while anybody holds it. The application gets that of its backend:
 * Windows ends this process soon after the terminal has closed, but there may still be text to save.
 */
export const lifelines = []

/**
 * Starts a program of dist/. Ctrl+C does not reach it, so that the application can still save while its
 * backend runs: whoever called this ends it.
 */
export function startProgram(file, { values = [], env = {}, stdout = 'inherit' } = {}) {
  const parentWatch = new URL('endWithParent.mjs', import.meta.url).href
  const words = ['--import', parentWatch, join(projectRoot, file), ...values]
  const child = spawn(process.execPath, words, {
    env: { ...process.env, ...env },
    stdio: ['pipe', stdout, 'pipe', 'ipc', ...lifelines.filter(({ destroyed }) => !destroyed)],
    detached: true,
  })
  lifelines.push(child.stdin)
  // On Windows it has no terminal to write to.
  createInterface(child.stderr).on('line', (line) => console.error(line))
  return child
}

/** The program may refuse, and be asked again. */
export function askToEnd(child) {
  if (child.connected) child.send('END', () => {})
  else child.kill()
}

/** Waits for the end of a program. Ctrl+C asks it to end; pressed twice in a row, it ends it at once. */
export async function waitForEnd(child) {
  const stopListening = onEndRequest((isRepeated) => {
    if (isRepeated) child.kill('SIGKILL')
    else askToEnd(child)
  })
  if (child.exitCode === null && child.signalCode === null) await once(child, 'close')
  stopListening()
  return child.exitCode ?? 0
}

/** Calls the function at Ctrl+C and whatever else asks this process to end. */
export function onEndRequest(react) {
  let lastTime = 0
  const receive = (signal) => {
    // Only Ctrl+C leaves npm running, whose end is then a request of its own.
    if (signal !== 'SIGINT') clearInterval(parentWatch)
    const pause = Date.now() - lastTime
    if (pause < SAME_SIGNAL_MS) return
    lastTime = Date.now()
    react(signal === 'SIGINT' && pause < REPEATED_MS)
  }
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP']
  for (const signal of signals) process.on(signal, receive)
  // npm does not tell its script when it is ended itself.
  const { ppid: parent } = process
  const parentWatch = setInterval(() => {
    if (!process.env.npm_lifecycle_event || process.ppid === parent) return
    receive()
  }, 2 * SAME_SIGNAL_MS)
  return () => {
    for (const signal of signals) process.off(signal, receive)
    clearInterval(parentWatch)
  }
}
