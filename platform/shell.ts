import { spawn } from 'node:child_process'
import { isObserved, report } from './observer.ts'

const OPENERS: Partial<Record<NodeJS.Platform, readonly string[]>> = {
  darwin: ['open'],
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
}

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
  const [program = '', ...values] = [...(OPENERS[process.platform] ?? ['xdg-open']), target]
  await new Promise<void>((resolve, reject) => {
    const opener = spawn(program, values, { stdio: 'ignore', detached: true })
    opener.on('error', reject)
    opener.on('exit', (code) =>
      code === 0 ? resolve() : reject(new Error(`${program} ended with code ${code}`)),
    )
  })
}
