import { buildAll, runBeside } from './setup.mjs'

// What the end-to-end tests open: the application, and the pages on which editors stand alone.
const sheets = runBeside('node', ['scripts/sheets.mjs'])
buildAll()
await sheets
