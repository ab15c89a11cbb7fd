import type { ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import type { Readable } from 'node:stream'
import { setTimeout as wait } from 'node:timers/promises'
import spawn from 'cross-spawn'

/** How long a program may take to end by itself once it has been asked to. */
const GRACE_MS = 3_000

export type Environment = Readonly<Record<string, string | undefined>>

export interface ProgramOptions {
  readonly cwd?: string
  /** The whole environment, by default the host's. The product's own settings never pass. */
  readonly environment?: Environment
  readonly input?: string
  readonly timeoutMs: number
  /** For each of the two streams. */
  readonly maxOutputBytes: number
  readonly signal?: AbortSignal
}

export interface ProgramOutcome {
  /** `terminated`: by somebody else's SIGTERM. */
  readonly ending: 'exited' | 'terminated' | Stop
  /** 0 only after a success. */
  readonly code: number
  readonly stdout: string
  readonly stderr: string
}

type Stop = 'timed-out' | 'too-large' | 'cancelled'

const running = new Set<ChildProcess>()
// In a group of its own, a program would outlive a host that ends without warning.
process.on('exit', () => {
  for (const child of running) signalAll(child, 'SIGKILL')
})

/**
 * Runs a program within limits; fails only when it can't be started.
 * A program that is stopped has ended with all its children when this answers.
 */
export async function runProgram(
  file: string,
  args: readonly string[],
  options: ProgramOptions,
): Promise<ProgramOutcome> {
  const { cwd, environment, input = '', timeoutMs, maxOutputBytes, signal } = options
  if (signal?.aborted) return { ending: 'cancelled', code: 1, stdout: '', stderr: '' }
  const child = spawn(file, args, {
    cwd,
    env: withoutOwnSettings(environment),
    detached: process.platform !== 'win32',
    windowsHide: true,
  })
  let stop = (_reason: Stop) => {}
  const stopped = new Promise<Stop>((resolve) => {
    stop = resolve
  })
  const cancel = () => stop('cancelled')
  const timer = setTimeout(stop, timeoutMs, 'timed-out')
  signal?.addEventListener('abort', cancel)
  const stdout = collect(child.stdout, maxOutputBytes, () => stop('too-large'))
  const stderr = collect(child.stderr, maxOutputBytes, () => stop('too-large'))
  // A program may end before it has read its input; its exit status says why.
  child.stdin?.on('error', () => {}).end(input)
  running.add(child)
  try {
    const closed = once(child, 'close').then(([, by]) =>
      by === 'SIGTERM' ? 'terminated' : 'exited',
    )
    const ending = await Promise.race([stopped, closed])
    if (ending !== 'exited') await endWithChildren(child)
    const code = ending === 'exited' ? (child.exitCode ?? 1) : 1
    return { ending, code, stdout: stdout(), stderr: stderr() }
  } finally {
    running.delete(child)
    clearTimeout(timer)
    signal?.removeEventListener('abort', cancel)
  }
}

/** Starts a program that belongs to the user from then on: nobody waits for it or ends it. */
export function launchProgram(file: string, args: readonly string[], environment: Environment) {
  spawn(file, args, { env: withoutOwnSettings(environment), detached: true, stdio: 'ignore' })
    .on('error', () => {})
    .unref()
}

/** Started beside a backend, the host has inherited that one's secrets. */
function withoutOwnSettings(environment: Environment = process.env): Environment {
  return Object.fromEntries(
    Object.entries(environment).filter(([name]) => !/^QUORVANE_/i.test(name)),
  )
}

/** Decodes at the end, since a chunk may end within a letter. */
function collect(stream: Readable | null, limit: number, onTooLarge: () => void): () => string {
  const chunks: Buffer[] = []
  let size = 0
  stream?.on('data', (chunk: Buffer) => {
    size += chunk.length
    if (size > limit) onTooLarge()
    else chunks.push(chunk)
  })
  return () => Buffer.concat(chunks).toString('utf8')
}

async function endWithChildren(child: ChildProcess): Promise<void> {
  if (process.platform === 'win32') {
    const killer = spawn('taskkill', ['/pid', String(child.pid), '/T', '/F'], {
      stdio: 'ignore',
      windowsHide: true,
    })
    await once(killer, 'close').catch(() => child.kill())
  } else {
    const end = Date.now() + GRACE_MS
    signalAll(child, 'SIGTERM')
    while (signalAll(child, 0) && Date.now() < end) await wait(25)
    signalAll(child, 'SIGKILL')
  }
  // A child that has left the group may still hold the other ends.
  for (const stream of child.stdio) stream?.destroy()
}

/** False when nothing of the program is left. */
function signalAll({ pid }: ChildProcess, signal: NodeJS.Signals | 0): boolean {
  try {
    return pid !== undefined && process.kill(process.platform === 'win32' ? pid : -pid, signal)
  } catch {
    return false
  }
}
