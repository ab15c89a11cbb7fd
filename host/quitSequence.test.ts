import { EventEmitter } from 'node:events'
import { expect, test } from 'vitest'
import { createQuitSequence } from './quitSequence.ts'

test('a quit waits for the session once, and again after the user stayed', async () => {
  const calls: string[] = []
  const app = Object.assign(new EventEmitter(), { quit: () => calls.push('quit') })
  const finish = async () => {
    calls.push('finish')
    throw new Error('a failed save holds nothing up')
  }
  const sequence = createQuitSequence({ app: app as never, finish, endWork: finish })
  const isHeldBack = async () => {
    let isHeld = false
    app.emit('before-quit', { preventDefault: () => (isHeld = true) })
    await new Promise(setImmediate)
    return isHeld
  }
  expect(await isHeldBack()).toBe(false)
  sequence.start()
  expect([await isHeldBack(), await isHeldBack()]).toEqual([true, false])
  expect(calls).toEqual(['finish', 'quit'])
  sequence.cancel()
  expect(await isHeldBack()).toBe(true)
})
