import { EventEmitter } from 'node:events'
import type { Session } from 'electron'
import { expect, test } from 'vitest'
import { createRequiredUpdate } from './requiredUpdate.ts'

const ORIGIN = 'https://quorvane.example'
const INSTALLER = `${ORIGIN}/downloads/Quorvane%20Setup.exe`

test.each([
  ['arrives', ['done', 'completed'], true],
  ['is cancelled by the user', ['done', 'cancelled'], true],
  ['is missing', ['done', 'interrupted'], '업데이트 다운로드에 실패했습니다.'],
  ['breaks off', ['updated', 'interrupted'], '업데이트 다운로드에 실패했습니다.'],
] as const)('the download of an installer that %s', async (_name, event, outcome) => {
  const { update, begin } = open()
  const downloading = update.downloadInstaller(decodeURI(INSTALLER)).catch(({ message }) => message)
  begin(`blob:${ORIGIN}/1`).emit('done', {}, 'interrupted')
  begin(INSTALLER).emit(event[0], {}, event[1])
  expect(await downloading).toBe(outcome)
})

test('only an installer of the own site is downloaded', async () => {
  const { update } = open()
  for (const url of ['https://elsewhere.example/downloads/a.exe', `${ORIGIN}/downloads/a.dmg`]) {
    await expect(update.downloadInstaller(url)).rejects.toThrow('허용되지 않은')
  }
})

function open() {
  const session = Object.assign(new EventEmitter(), { downloadURL: () => {} })
  const update = createRequiredUpdate({
    session: () => session as unknown as Session,
    currentVersion: '1.2.9',
    manifestUrl: `${ORIGIN}/downloads/latest-desktop.json`,
    apiOrigin: ORIGIN,
    platform: 'win32',
  })
  const begin = (url: string) => {
    const item = Object.assign(new EventEmitter(), {
      getURLChain: () => [url],
      getState: () => 'progressing',
    })
    session.emit('will-download', {}, item)
    return item
  }
  return { update, begin }
}
