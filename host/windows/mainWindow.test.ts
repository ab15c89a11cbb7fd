import { EventEmitter } from 'node:events'
import type { BrowserWindow } from 'electron'
import { expect, test } from 'vitest'
import { createMainWindowKeeper } from './mainWindow.ts'

test('the window opens once, comes forward when asked for and opens anew after it closed', async () => {
  const { opened, keeper } = open('win32')
  keeper.reveal()
  expect(opened).toHaveLength(0)
  await keeper.createMainWindow()
  keeper.reveal()
  expect(opened[0]?.calls).toEqual(['load', 'restore', 'show', 'focus'])
  opened[0]?.emit('closed')
  expect(keeper.current()).toBeNull()
  keeper.reveal()
  expect(opened).toHaveLength(2)
})

test('a crashed page comes forward only loaded anew', async () => {
  const { opened, keeper } = open('darwin')
  await keeper.createMainWindow()
  const [window] = opened
  if (window) window.isCrashed = true
  keeper.reveal()
  expect(window?.calls).toEqual(['load', 'reload', 'restore', 'show', 'focus'])
})

test.each([
  ['darwin', false, ['load', 'hide']],
  ['darwin', true, ['load']],
  ['win32', false, ['load']],
] as const)('on %s, closing while quitting is %s', async (platform, isQuitting, calls) => {
  const { opened, keeper } = open(platform, isQuitting)
  await keeper.createMainWindow()
  let isHeldBack = false
  opened[0]?.emit('close', { preventDefault: () => (isHeldBack = true) })
  expect(opened[0]?.calls).toEqual(calls)
  expect(isHeldBack).toBe(calls.length === 2)
})

test('on macOS a window in full screen closes only after it has left that', async () => {
  const { opened, keeper } = open('darwin')
  await keeper.createMainWindow()
  const [window] = opened
  if (window) window.isFull = true
  window?.emit('close', { preventDefault: () => {} })
  expect(window?.calls).toEqual(['load', 'leave full screen'])
  window?.emit('leave-full-screen')
  expect(window?.calls).toEqual(['load', 'leave full screen', 'hide'])
})

function open(platform: NodeJS.Platform, isQuitting = false) {
  const opened: FakeWindow[] = []
  const keeper = createMainWindowKeeper({
    url: 'https://quorvane.example',
    platform,
    open: () => {
      const window = new FakeWindow()
      opened.push(window)
      return window as unknown as BrowserWindow
    },
    isQuitting: () => isQuitting,
    onPageLoaded: () => {},
    onFailure: (error) => {
      throw error
    },
  })
  return { opened, keeper }
}

class FakeWindow extends EventEmitter {
  readonly calls: string[] = []
  isCrashed = false
  isFull = false
  readonly webContents = Object.assign(new EventEmitter(), {
    isCrashed: () => this.isCrashed,
    reload: () => this.calls.push('reload'),
  })
  readonly isDestroyed = () => false
  readonly isMinimized = () => true
  readonly isFullScreen = () => this.isFull
  readonly setFullScreen = () => this.calls.push('leave full screen')
  readonly restore = () => this.calls.push('restore')
  readonly show = () => this.calls.push('show')
  readonly focus = () => this.calls.push('focus')
  readonly hide = () => this.calls.push('hide')
  readonly loadURL = async () => this.calls.push('load')
}
