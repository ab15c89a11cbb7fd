import type { BrowserWindow } from 'electron'
import { expect, test } from 'vitest'
import { loadPage } from './loadPage.ts'

test.each([
  ['the user reloads', 'ERR_ABORTED', false, 'ends'],
  ['the window is closed', 'ERR_FAILED', true, 'ends'],
  ['the server is gone', 'ERR_CONNECTION_REFUSED', false, 'fails'],
])('a load during which %s', async (_name, code, isDestroyed, expected) => {
  const window = {
    webContents: { isDestroyed: () => isDestroyed },
    isDestroyed: () => isDestroyed,
    loadURL: () => Promise.reject(Object.assign(new Error(code), { code })),
  }
  const loading = loadPage(window as unknown as BrowserWindow, 'https://quorvane.example')
  const outcome = await loading.then(
    () => 'ends',
    () => 'fails',
  )
  expect(outcome).toBe(expected)
})
