import type { WebContents } from 'electron'
import { afterEach, expect, test } from 'vitest'
import { type ChannelHandlers, type ChannelReply, installIpc } from './channels.ts'
import { setNativeLanguage } from './texts.ts'

const ORIGIN = 'http://127.0.0.1:8080'
const REFUSED = { failure: '허용되지 않은 앱 요청입니다.' }

afterEach(() => setNativeLanguage('ko'))

test('only the main frame of a known window on a page of the application is answered', async () => {
  const frame = { url: `${ORIGIN}/demo` }
  const page = { id: 1, mainFrame: frame }
  expect(await ask(page, frame)).toEqual({ answer: '0.0.164' })

  expect(await ask({ id: 2, mainFrame: frame }, frame)).toEqual(REFUSED)
  expect(await ask(page, { url: `${ORIGIN}/demo` })).toEqual(REFUSED)
  expect(await ask(page, null)).toEqual(REFUSED)
  frame.url = `${ORIGIN}/api/x`
  expect(await ask(page, frame)).toEqual(REFUSED)
  frame.url = 'https://elsewhere.example/demo'
  setNativeLanguage('en')
  expect(await ask(page, frame)).toEqual({ failure: 'Unauthorized app request.' })
})

test('a failure travels as its bare message', async () => {
  const frame = { url: `${ORIGIN}/` }
  const failing = () => Promise.reject(new TypeError('Unsupported window action'))
  expect(await ask({ id: 1, mainFrame: frame }, frame, failing)).toEqual({
    failure: 'Unsupported window action',
  })
})

async function ask(
  sender: object,
  senderFrame: object | null,
  handler: () => string | Promise<string> = () => '0.0.164',
): Promise<ChannelReply> {
  let reply: unknown
  const ipcMain = {
    handle: (_channel: string, listener: (event: never, argument: unknown) => unknown) => {
      reply = listener({ sender: sender as WebContents, senderFrame } as never, undefined)
    },
  }
  const handlers = { 'quorvane:get-app-version': handler } as unknown as ChannelHandlers
  installIpc({ ipcMain, appOrigin: ORIGIN, isKnownPage: (id) => id === 1 }, handlers)
  return (await reply) as ChannelReply
}
