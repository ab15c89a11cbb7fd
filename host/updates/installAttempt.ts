import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'

/**
 * Remembers which version the updater was told to install. It does so after the application has ended,
 * so that a failure shows only when the old version starts again. No update fails for want of this note.
 */
export function createInstallAttempt(cacheDir: string) {
  const file = join(cacheDir, 'install-attempt')
  return { begin, withdraw, wasMadeFor }

  async function begin(version: string): Promise<void> {
    await mkdir(cacheDir, { recursive: true, mode: 0o700 })
      .then(() => writeFile(file, version))
      .catch(() => {})
  }

  async function withdraw(): Promise<void> {
    await rm(file, { force: true }).catch(() => {})
  }

  async function wasMadeFor(version: string): Promise<boolean> {
    return (await readFile(file, 'utf8').catch(() => '')) === version
  }
}
