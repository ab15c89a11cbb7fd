import { waitForEnd } from './children.mjs'
import { buildAll, fail, setUpPackages } from './setup.mjs'
import { findBackend, runBackend } from './sharedBackend.mjs'

const running = await findBackend()
if (running) fail(`A backend runs on this data folder already: ${running}`)
// On the port where docs/operating.md lets a proxy look for it.
const { backend } = await runBackend(() => {
  setUpPackages()
  buildAll()
}, 8080)
process.exit(await waitForEnd(backend))
