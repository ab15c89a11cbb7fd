// Fetches the program of Electron, which the package leaves out, and starts the application on it.
import { run, setUpPackages } from './setup.mjs'

setUpPackages()
run('install-electron', [])
await import('./start.mjs')
