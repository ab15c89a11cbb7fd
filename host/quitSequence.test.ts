/*
 * Drives the quit sequence with a plain event emitter in place of Electron's app, and records the
 * order of the calls.
 */
import { EventEmitter } from 'node:events'
import { expect, test } from 'vitest'
import { createQuitSequence } from './quitSequence.ts'

test('a quit waits for the session once, and again after the user stayed', async () => {
  const calls: string[] = []
  const app = Object.assign(new EventEmitter(), { quit: () => calls.push('quit') })
  const finish = async () => {
    // Rejects on purpose: the quit has to go on after a failed save too.
    calls.push('finish')
    throw new Error('a failed save holds nothing up')
  }
  const sequence = createQuitSequence({ app: app as never, finish, endWork: finish })
  const isHeldBack = async () => {
    let isHeld = false
    app.emit('before-quit', { preventDefault: () => (isHeld = true) })
    // Lets the rejected finish and the quit that follows it run before the next step.
    await new Promise(setImmediate)
    return isHeld
  }
  expect(await isHeldBack()).toBe(false)
  sequence.start()
  // The first quit is held back and sets the flag, so the second passes and finish has run just
  // once. After cancel, the next one is held back again.
  expect([await isHeldBack(), await isHeldBack()]).toEqual([true, false])
  expect(calls).toEqual(['finish', 'quit'])
  sequence.cancel()
  expect(await isHeldBack()).toBe(true)
})

test('an installation leaves the work running until every window has closed', async () => {
  const calls: string[] = []
  const note = (call: string) => async () => void calls.push(call)
  const app = Object.assign(new EventEmitter(), { exit: note('exit') })
  const sequence = createQuitSequence({
    app: app as never,
    finish: note('finish'),
    endWork: note('end work'),
  })
  sequence.start()
  await sequence.begin()
  // begin has already set the flag, so this quit is not held back and the work has not ended yet.
  app.emit('before-quit', { preventDefault: note('held back') })
  expect(calls).toEqual(['finish'])
  app.emit('will-quit', { preventDefault: () => {} })
  await new Promise(setImmediate)
  expect(calls).toEqual(['finish', 'end work', 'exit'])
})
