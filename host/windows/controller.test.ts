import type { BrowserWindow, WebContents } from 'electron'
import { expect, test } from 'vitest'
import { createDesktopWindowController } from './controller.ts'

const page = { id: 1 } as WebContents

test.each([
  ['minimize', {}, 'minimize'],
  ['toggle-maximize', {}, 'maximize'],
  ['toggle-maximize', { isMaximized: true }, 'unmaximize'],
  ['toggle-maximize', { isMaximized: true, isFullScreen: true }, 'setFullScreen'],
  ['close', {}, 'close'],
])('%s of a window in the state %o calls %s', (action, state, expected) => {
  const calls: PropertyKey[] = []
  const window = new Proxy({} as BrowserWindow, {
    get: (_target, name) => () =>
      String(name).startsWith('is') ? name in state : void calls.push(name),
  })
  const controller = createDesktopWindowController({ windowFromSender: () => window })
  expect(controller.command(page, action)).toBe(true)
  expect(calls).toEqual([expected])
  expect(() => controller.command(page, 'shake')).toThrow('Unsupported window action')
})

test('a window that is gone is reported', () => {
  const controller = createDesktopWindowController({ windowFromSender: () => undefined })
  expect(() => controller.getState(page)).toThrow('Window is no longer available')
})
