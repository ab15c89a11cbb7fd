import { EventEmitter } from 'node:events'
import type { BrowserWindow, HandlerDetails, WindowOpenHandlerResponse } from 'electron'
import { expect, test } from 'vitest'
import { createExternalLinks } from './externalLinks.ts'
import { guardWindow } from './guard.ts'

const ORIGIN = 'https://quorvane.example'

test.each([
  ['will-navigate', `${ORIGIN}/docs`, 'stays'],
  ['will-navigate', `${ORIGIN}/api/auth/naver/start?next=1`, 'browser'],
  ['will-navigate', `${ORIGIN}/auth/v1/authorize?provider=google`, 'browser'],
  ['will-navigate', `${ORIGIN}/downloads/setup.exe`, 'browser'],
  ['will-navigate', 'https://elsewhere.example/', 'browser'],
  ['will-navigate', 'mailto:team@quorvane.example', 'nothing opens'],
  ['will-navigate', 'quorvane://git-auth/callback', 'taken by the host'],
  ['will-redirect', `${ORIGIN}/docs`, 'stays'],
  ['will-redirect', 'https://elsewhere.example/', 'browser'],
  ['window-open', `blob:${ORIGIN}/1`, 'saved'],
  ['window-open', 'blob:https://elsewhere.example/1', 'nothing opens'],
  ['window-open', `${ORIGIN}/public/abc`, 'browser'],
])('%s to %s: %s', async (kind, url, expected) => {
  const guarded = guard()
  let isCancelled = false
  if (kind === 'window-open') {
    isCancelled = guarded.openWindow({ url } as HandlerDetails).action === 'deny'
  } else {
    const preventDefault = () => (isCancelled = true)
    guarded.page.emit(kind, { url, isMainFrame: true, preventDefault })
  }
  const outcome = guarded.log[0] ?? (isCancelled ? 'nothing opens' : 'stays')
  expect(outcome).toBe(expected)
  expect(isCancelled).toBe(expected !== 'stays')
})

test('an embedded frame may be redirected', () => {
  const { page, log } = guard()
  const refuse = () => log.push('cancelled')
  page.emit('will-redirect', {
    url: 'https://b.example',
    isMainFrame: false,
    preventDefault: refuse,
  })
  expect(log).toEqual([])
})

test('a browser that does not open is reported', async () => {
  const { page, log } = guard({ browserFails: true })
  page.emit('will-navigate', { url: 'https://elsewhere.example/', preventDefault: () => {} })
  await new Promise(setImmediate)
  expect(log).toEqual(['링크 열기 실패: 기본 브라우저에서 링크를 열지 못했습니다.'])
})

test.each([
  [0, ['asked', 'stays']],
  [1, ['asked', 'leaves']],
])('unsaved changes: answer %s', (answer, expected) => {
  const { page, log } = guard({ answer })
  page.emit('will-prevent-unload', { preventDefault: () => log.push('leaves') })
  expect(log).toEqual(expected)
})

function guard({ browserFails = false, answer = 0 } = {}) {
  const log: string[] = []
  let openWindow = (_details: HandlerDetails): WindowOpenHandlerResponse => ({ action: 'allow' })
  const page = Object.assign(new EventEmitter(), {
    session: { downloadURL: () => log.push('saved') },
    setWindowOpenHandler: (handler: typeof openWindow) => {
      openWindow = handler
    },
  })
  const shell = {
    openExternal: async () => {
      if (browserFails) throw new Error('no browser')
      log.push('browser')
    },
  }
  const dialog = {
    showErrorBox: (title: string, text: string) => log.push(`${title}: ${text}`),
    showMessageBoxSync: () => {
      log.push('asked')
      return answer
    },
  }
  guardWindow({ webContents: page } as unknown as BrowserWindow, {
    appOrigin: ORIGIN,
    apiOrigin: ORIGIN,
    links: createExternalLinks(shell, dialog),
    dialog,
    consumeProtocolUrl: (url) => url.startsWith('quorvane:') && log.push('taken by the host') > 0,
    onStay: () => log.push('stays'),
  })
  return { page, log, openWindow }
}
