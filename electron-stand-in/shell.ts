import { spawn } from 'node:child_process'
import { isObserved, report } from './observer.ts'

const OPENERS: Partial<Record<NodeJS.Platform, readonly string[]>> = {
  darwin: ['open'],
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
}

/** Some openers turn into the program that they start: one that still runs has succeeded. */
const FAILURE_LIMIT_MS = 2_000

/** Opens things with the programs that the user has chosen for them. */
export const shell = {
  openExternal: open,
  /** Answers with what went wrong, or an empty text. */
  openPath: (path: string) =>
    open(path).then(
      () => '',
      (error: unknown) => String(error),
    ),
}

async function open(target: string): Promise<void> {
  if (isObserved) {
    report({ kind: 'opened', target })
    return
  }
  try {
    await run([...(OPENERS[process.platform] ?? ['xdg-open']), target])
  } catch (error) {
    // For root the usual browser does not start, because its sandbox refuses to.
    if (process.getuid?.() !== 0 || !/^https?:/.test(target)) throw error
    await run([process.env.QUORVANE_CHROMIUM ?? 'chromium', '--no-sandbox', target])
  }
}

function run([program = '', ...values]: readonly string[]): Promise<void> {
  return new Promise((resolve, reject) => {
    const opener = spawn(program, values, { stdio: 'ignore', detached: true })
    setTimeout(resolve, FAILURE_LIMIT_MS)
    opener.unref()
    opener.on('error', reject)
    opener.on('exit', (code) => {
      if (code === 0) resolve()
      else reject(new Error(`${program} ended with code ${code}`))
    })
  })
}
