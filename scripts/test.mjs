import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fail, inTurn, projectRoot, runBeside, setUp } from './setup.mjs'

await inTurn(() => setUp({ headless: true }))
process.env.QUORVANE_FAKE_GOOGLE = '1'
// The end-to-end tests wait for this file. All others begin while the application is being built.
const mark = join(projectRoot, 'dist/tested/built')
rmSync(mark, { force: true })
const built = runBeside('node', ['scripts/buildTested.mjs']).then(() => writeFileSync(mark, ''))
// What they find ends the run.
const checks = [
  runBeside('node', ['node_modules/typescript/bin/tsc', '-b']),
  runBeside('node', ['node_modules/@biomejs/biome/bin/biome', 'check', '--error-on-warnings']),
]

const report = join(projectRoot, 'dist', 'test-report.json')
// A run that crashes writes none, and must not be judged by that of the run before.
rmSync(report, { force: true })
const tests = spawn(
  process.execPath,
  [
    join(projectRoot, 'node_modules/vitest/vitest.mjs'),
    'run',
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${report}`,
    ...process.argv.slice(2),
  ],
  { cwd: projectRoot, stdio: 'inherit' },
)
process.once('exit', () => tests.kill())
const [status] = await once(tests, 'exit')
await Promise.all([built, ...checks])
const { numPassedTests, numFailedTests } = readReport()
console.log(`${numPassedTests} passed, ${numFailedTests} failed`)
process.exit(status ?? 1)

function readReport() {
  try {
    return JSON.parse(readFileSync(report, 'utf8'))
  } catch {
    return fail('The test run ended without a report.')
  }
}
