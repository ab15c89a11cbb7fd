import { waitForEnd } from './children.mjs'
import { buildAll, fail, setUpPackages } from './setup.mjs'
import { findBackend, runBackend } from './sharedBackend.mjs'

const running = await findBackend()
if (running) fail(`A backend runs on this data folder already: ${running}`)
const { backend } = await runBackend(() => {
  setUpPackages()
  buildAll()
})
process.exit(await waitForEnd(backend))
