/*
 * Runs short scripts in real Node processes to check the text, ending and code that the program
 * runner reports. The default limits are wide, so a case meets only the one it sets.
 */
import { expect, test } from 'vitest'
import { type ProgramOptions, runProgram } from './program.ts'

const run = (script: string, options: Partial<ProgramOptions> = {}) =>
  runProgram(process.execPath, ['-e', script], {
    timeoutMs: 100_000,
    maxOutputBytes: 1e6,
    ...options,
  })

test('Korean comes back whole, however the stream was cut', async () => {
  // Four letters of three bytes and two spaces make 14 bytes, in all 420,000, too much for one
  // chunk.
  const input = '주문 조회 '.repeat(30_000)
  const { stdout, code } = await run('process.stdin.pipe(process.stdout)', { input })
  expect([code, stdout === input]).toEqual([0, true])
})

const WAIT = 'setInterval(() => {}, 1000)'

// Forty letters of three bytes are 120, over the limit of 100 on stderr alone. `process.kill`
// sends SIGTERM by default, hence `terminated`.
test.each([
  ['process.exit(2)', { input: 'x'.repeat(600_000) }, 'exited', 2],
  [WAIT, { timeoutMs: 50 }, 'timed-out', 1],
  [`console.error('가'.repeat(40)); ${WAIT}`, { maxOutputBytes: 100 }, 'too-large', 1],
  [WAIT, { signal: AbortSignal.abort() }, 'cancelled', 1],
  [`process.kill(process.pid); ${WAIT}`, {}, 'terminated', 1],
])('the ending of %s', async (script, options, ending, code) => {
  expect(await run(script, options)).toMatchObject({ ending, code })
})

test('a program that is not there fails', async () => {
  const limits = { timeoutMs: 100_000, maxOutputBytes: 100 }
  await expect(runProgram('/nowhere/program', [], limits)).rejects.toMatchObject({ code: 'ENOENT' })
})
