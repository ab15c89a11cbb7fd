// Fetches the program of Electron, which the package leaves out, and starts the application on it.
import { spawnSync } from 'node:child_process'
import { join } from 'node:path'
import { fail, inTurn, projectRoot, setUpPackages } from './setup.mjs'

await inTurn(setUpPackages)
const installer = join(projectRoot, 'node_modules/electron/install.js')
const { status } = spawnSync(process.execPath, [installer], { stdio: 'ignore' })
if (status !== 0) fail('Electron could not be fetched. `npm start` works without it.')
await import('./start.mjs')
