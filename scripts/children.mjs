import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import { projectRoot } from './setup.mjs'

/** npm passes on signals that have arrived already. */
const SAME_SIGNAL_MS = 1000

/**
 * Starts a program of dist/. Ctrl+C does not reach it, so that the application can still save while its
 * backend runs: whoever called this ends it.
 */
export function startProgram(file, { values = [], env = {}, stdout = 'inherit' } = {}) {
  const parentWatch = join(projectRoot, 'scripts/endWithParent.mjs')
  return spawn(process.execPath, ['--import', parentWatch, join(projectRoot, file), ...values], {
    env: { ...process.env, ...env },
    stdio: ['ignore', stdout, 'inherit', 'ipc'],
    detached: true,
  })
}

/** Waits for the end of a program. Ctrl+C asks it to end, and the second time it ends at once. */
export async function waitForEnd(child) {
  let wasAsked = false
  const stopListening = onEndRequest(() => {
    child.kill(wasAsked ? 'SIGKILL' : 'SIGTERM')
    wasAsked = true
  })
  if (child.exitCode === null && child.signalCode === null) await once(child, 'exit')
  stopListening()
  return child.exitCode ?? 0
}

/** Calls the function at Ctrl+C and whatever else asks this process to end. */
export function onEndRequest(react) {
  let lastTime = 0
  const receive = () => {
    const isRepeated = Date.now() - lastTime < SAME_SIGNAL_MS
    if (!isRepeated) react()
    lastTime = Date.now()
  }
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP']
  for (const signal of signals) process.on(signal, receive)
  // npm does not tell its script when it is ended itself.
  const { ppid: parent } = process
  const parentWatch = setInterval(() => {
    if (!process.env.npm_lifecycle_event || process.ppid === parent) return
    clearInterval(parentWatch)
    receive()
  }, 2 * SAME_SIGNAL_MS)
  return () => {
    for (const signal of signals) process.off(signal, receive)
    clearInterval(parentWatch)
  }
}
