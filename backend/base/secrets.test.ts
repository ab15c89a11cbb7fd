import crypto from 'node:crypto'
import { syncBuiltinESMExports } from 'node:module'
import { setImmediate as nextRound } from 'node:timers/promises'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { hashPassword, isPassword } from './secrets.ts'

/** What is being derived, with how each ends. */
const running = new Map<string, () => void>()

beforeAll(() => {
  vi.spyOn(crypto, 'scrypt').mockImplementation((password, _salt, length, _options, done) => {
    running.set(String(password), () => {
      running.delete(String(password))
      done(null, Buffer.alloc(length))
    })
  })
  syncBuiltinESMExports()
})
afterAll(() => {
  vi.restoreAllMocks()
  syncBuiltinESMExports()
})

async function runningAfter(ended = '') {
  running.get(ended)?.()
  await nextRound()
  return [...running.keys()]
}

test('one owner has one password hashed at a time, and all together never every thread', async () => {
  const hashes = [
    hashPassword('anna', 'anna 1'),
    isPassword('anna', 'anna 2', null),
    hashPassword('ben', 'ben'),
    hashPassword('cleo', 'cleo'),
    hashPassword('dora', 'dora'),
  ]
  expect(await runningAfter()).toEqual(['anna 1', 'ben', 'cleo'])
  expect(await runningAfter('anna 1')).toEqual(['ben', 'cleo', 'dora'])
  expect(await runningAfter('ben')).toEqual(['cleo', 'dora', 'anna 2'])
  for (const name of await runningAfter()) await runningAfter(name)
  await Promise.all(hashes)
})

test('what may not be hashed is refused when its turn has come, without the work', async () => {
  const allowed: string[] = []
  const first = hashPassword('anna', 'first', () => void allowed.push('first'))
  const second = hashPassword('anna', 'second', () => {
    throw new Error(`after ${allowed}`)
  })
  expect(await runningAfter()).toEqual(['first'])
  running.get('first')?.()
  await first
  await expect(second).rejects.toThrow('after first')
  expect(running.size).toBe(0)
})

test('who waits to be allowed keeps nobody else from signing in', async () => {
  let allow = () => {}
  const allowed = new Promise<void>((resolve) => (allow = resolve))
  const hashes = ['anna', 'ben', 'cleo'].map((name) => hashPassword(name, name, () => allowed))
  const signIn = isPassword('dora', 'dora', null)
  expect(await runningAfter()).toEqual(['dora'])
  allow()
  expect(await runningAfter('dora')).toEqual(['anna', 'ben', 'cleo'])
  for (const name of await runningAfter()) await runningAfter(name)
  await Promise.all([...hashes, signIn])
})
