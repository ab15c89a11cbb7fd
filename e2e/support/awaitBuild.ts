import { existsSync } from 'node:fs'
import { relative } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { expect } from 'vitest'

// Named by the run that finds the browser, and builds while its first tests are on their way.
const folder = process.env.QUORVANE_BUILD_FOLDER
if (!folder) {
  const file = relative('.', expect.getState().testPath ?? 'e2e')
  throw new Error(`End-to-end tests need the built application. Run: npm test -- ${file}`)
}
while (!existsSync(`${folder}/built`)) await wait(100)
