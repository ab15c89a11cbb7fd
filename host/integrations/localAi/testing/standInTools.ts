import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import type { LocalAiProviderId } from '../../../../contract/api/git.ts'

const TOOLS = ['codex', 'claude'] as const
// From the project's root: a benchmark runs this file bundled, in another folder.
const SCRIPT = resolve('host/integrations/localAi/testing/standInTool.mjs')

/** What a stand-in does from now on. Without a word it is signed in. */
export interface ToolPlan {
  readonly version?: string
  readonly signIn?: 'missing' | 'hangs'
  /** The model's answer, as an object or as its very text. */
  readonly answer?: object | string
  /** Ends a task so, without reading the prompt. */
  readonly exits?: { readonly code: number; readonly stdout?: string; readonly stderr?: string }
  /** Never ends a task, ignores SIGTERM, and has a child that does the same. */
  readonly hangs?: true
}

export interface NotedTask {
  readonly tool: LocalAiProviderId
  readonly args: readonly string[]
  readonly prompt: string
  readonly environment: Readonly<Record<string, string>>
  /** The working folder, and what it held. */
  readonly folder: string
  readonly files: readonly string[]
  readonly processIds: readonly number[]
}

/**
 * Puts stand-ins for both AI tools into a folder. No test may start the real ones:
 * they would run with the sign-in of the machine's owner, at the owner's cost.
 */
export function installStandInTools(folder: string) {
  const [bin, home] = [join(folder, 'bin'), join(folder, 'home')]
  const log = join(folder, 'tasks.jsonl')
  const plan = (tool: LocalAiProviderId, next: ToolPlan) =>
    writeFileSync(join(folder, `${tool}.json`), JSON.stringify(next))
  for (const made of [bin, home]) mkdirSync(made, { recursive: true })
  for (const tool of TOOLS) {
    if (existsSync(join(folder, `${tool}.json`))) continue
    const line = `"${process.execPath}" "${SCRIPT}" "${folder}" ${tool}`
    if (process.platform === 'win32') writeFileSync(join(bin, `${tool}.cmd`), `@${line} %*\r\n`)
    else writeFileSync(join(bin, tool), `#!/bin/sh\nexec ${line} "$@"\n`, { mode: 0o755 })
    plan(tool, {})
  }
  return {
    bin,
    home,
    plan,
    /** What the tools were asked to do, the newest last. Checks of version and sign-in are left out. */
    tasks: (): NotedTask[] =>
      (existsSync(log) ? readFileSync(log, 'utf8') : '')
        .split('\n')
        .slice(0, -1)
        .map((line) => JSON.parse(line)),
  }
}

/** An ended process that nobody has collected yet counts as gone. */
export function isRunning(processId: number): boolean {
  try {
    if (process.platform !== 'linux') return process.kill(processId, 0)
    return !/\) [ZX] /.test(readFileSync(`/proc/${processId}/stat`, 'utf8'))
  } catch {
    return false
  }
}
