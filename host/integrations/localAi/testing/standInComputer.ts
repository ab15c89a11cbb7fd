import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { onTestFinished } from 'vitest'
import { type Computer, thisComputer } from '../locations.ts'
import { installStandInTools } from './standInTools.ts'

/** A computer for one test, on which nothing can be found but the stand-ins. */
export function standInComputer() {
  const folder = mkdtempSync(join(tmpdir(), 'quorvane-tools-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  const tools = installStandInTools(folder)
  const computer: Computer = {
    platform: process.platform,
    environment: { PATH: tools.bin, HOME: tools.home, QUORVANE_MAIL_PASSWORD: 'secret' },
    userHome: tools.home,
    exists: () => false,
    isExecutable: (path) => dirname(path) === tools.bin && thisComputer().isExecutable(path),
  }
  return { computer, tools }
}
