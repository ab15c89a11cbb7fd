import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBackend as startProgram } from '../../backend/testing/process.ts'
import { createRepositories } from '../../backend/testing/repositories.ts'

export interface Mail {
  readonly to: string
  readonly subject: string
  readonly text: string
}

/** This computer, under an address that browsers take for a server without HTTPS. */
export const WITHOUT_HTTPS = { QUORVANE_HOST: '::ffff:127.0.0.1' }

export type Backend = Awaited<ReturnType<typeof startBackend>>

/** A backend of its own, with an empty data folder and no Git repositories yet. */
export async function startBackend(environment: Readonly<Record<string, string>> = {}) {
  const dataFolder = mkdtempSync(join(tmpdir(), 'quorvane-data-'))
  const repositories = createRepositories()
  const { url, output, end } = await startProgram('dist/tested/backend/backend.js', {
    QUORVANE_DATA: dataFolder,
    QUORVANE_FAKE_GOOGLE: '1',
    QUORVANE_GIT_REPOSITORIES: repositories.folder,
    ...environment,
  })
  if (url === null) throw new Error(`The backend did not start: ${output()}`)
  return {
    /** As browsers write it. */
    url: new URL(url).origin,
    dataFolder,
    /** The backend lists a new one, and notices a push, within 5 s. */
    repositories,
    output,
    mailsTo,
    end: async () => {
      await end('SIGTERM')
      rmSync(dataFolder, { recursive: true })
      repositories.remove()
    },
  }

  /** What was mailed to the address, the newest last. */
  function mailsTo(address: string): Mail[] {
    const outbox = join(dataFolder, 'outbox')
    return readdirSync(outbox)
      .filter((file) => file.endsWith('.json'))
      .sort()
      .map((file): Mail => JSON.parse(readFileSync(join(outbox, file), 'utf8')))
      .filter(({ to }) => to === address)
  }
}
