import { execFile, spawn } from 'node:child_process'
import { once } from 'node:events'
import { readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { fail, inTurn, projectRoot, runBeside, setUp } from './setup.mjs'

await inTurn(() => setUp({ headless: true }))
process.env.QUORVANE_FAKE_GOOGLE = '1'
// The end-to-end tests wait for this file. All others begin while the application is being built.
const mark = join(projectRoot, 'dist/tested/built')
rmSync(mark, { force: true })
const built = runBeside('node', ['scripts/buildTested.mjs']).then(() => writeFileSync(mark, ''))
// What they find ends a run of all tests, but not one of chosen ones. It is told last: the tests would draw over it.
const faults = []
const checks = [
  check(['typescript/bin/tsc', '-b']),
  check(
    ['@biomejs/biome/bin/biome', 'check', '--error-on-warnings'],
    '`npx biome check --write` mends the format.',
  ),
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
if (tests.killed) faults.push('The tests were stopped.')
else {
  const { numPassedTests, numFailedTests } = readReport()
  console.log(`${numPassedTests} passed, ${numFailedTests} failed`)
}
if (faults.length > 0) fail(faults.join('\n'))
process.exit(status ?? 1)

async function check([program, ...words], repair = '') {
  const options = { cwd: projectRoot, maxBuffer: Infinity }
  const running = promisify(execFile)('node', [`node_modules/${program}`, ...words], options)
  process.once('exit', () => running.child.kill())
  await running.catch(({ message, stdout, signal }) => {
    faults.push(message + stdout + (signal ? 'It was killed, perhaps for want of memory.' : repair))
    if (process.argv.length === 2) tests.kill()
  })
}

function readReport() {
  try {
    return JSON.parse(readFileSync(report, 'utf8'))
  } catch {
    return fail('The test run ended without a report.')
  }
}
