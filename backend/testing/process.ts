import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import { rolldown } from 'rolldown'

/**
 * For the programs of tests, not of benchmarks. Other tests use the other cores, so that threads
 * which help with one would only take turns with them. And none lives until it pays to optimise
 * what Node.js reads HTTP with, which is a third of what a start costs.
 */
export const NODE_SWITCHES = process.env.VITEST ? ['--single-threaded', '--liftoff-only'] : []

const PARENT_WATCH = new URL('../../scripts/endWithParent.mjs', import.meta.url).href

/** Bundles the backend as it is now, beside the packages that it needs. */
export async function buildBackend() {
  const folder = mkdtempSync(
    join(fileURLToPath(new URL('../../node_modules/', import.meta.url)), '.backend-'),
  )
  const bundle = await rolldown({
    input: {
      backend: fileURLToPath(new URL('../main.ts', import.meta.url)),
      longCalls: fileURLToPath(new URL('../longCalls.ts', import.meta.url)),
    },
    platform: 'node',
    external: ['@photostructure/sqlite'],
  })
  await bundle.write({ dir: folder, format: 'esm' })
  await bundle.close()
  return {
    program: join(folder, 'backend.js'),
    longCalls: pathToFileURL(join(folder, 'longCalls.js')),
    remove: () => rmSync(folder, { recursive: true }),
  }
}

/** Runs it until it listens or has ended. It does not outlive this process. */
export async function startBackend(program: string, environment: Readonly<Record<string, string>>) {
  const { PATH, GLIBC_TUNABLES } = process.env
  const child = spawn(process.execPath, [...NODE_SWITCHES, '--import', PARENT_WATCH, program], {
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    env: { PATH, GLIBC_TUNABLES, QUORVANE_PORT: '0', ...environment },
  })
  let output = ''
  // Its last words may arrive after its exit, but not after this.
  const ended = once(child, 'close')
  const url = await new Promise<string | null>((resolve) => {
    for (const stream of [child.stdout, child.stderr]) {
      stream?.on('data', (text) => {
        output += text
        const address = /^Quorvane backend: (\S+)$/m.exec(output)?.[1]
        if (address) resolve(address)
      })
    }
    void ended.then(() => resolve(null))
  })
  return {
    /** Null when it did not come to listen. */
    url,
    id: child.pid,
    output: () => output,
    end: async (signal: 'SIGTERM' | 'SIGKILL') => {
      child.kill(signal)
      await ended
      return child.exitCode
    },
  }
}
