import { waitForEnd } from './children.mjs'
import { buildAll, fail, setUpPackages } from './setup.mjs'
import { findBackend, runBackend } from './sharedBackend.mjs'

setUpPackages()
const running = await findBackend()
if (running) fail(`A backend runs on this data folder already: ${running}`)
buildAll()
const { backend } = await runBackend()
process.exit(await waitForEnd(backend))
