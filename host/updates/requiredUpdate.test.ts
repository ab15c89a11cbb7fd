import { createHash } from 'node:crypto'
import { EventEmitter } from 'node:events'
import { existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import type { Session } from 'electron'
import { expect, onTestFinished, test } from 'vitest'
import type { ReleaseArtifact } from './artifact.ts'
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

test.each([
  ['the installer', true],
  ['the installed', '업데이트 파일 무결성 검증에 실패했습니다. 다시 시도해 주세요.'],
] as const)(
  'of a file that holds %j stays only what the manifest describes',
  async (text, outcome) => {
    const file = join(mkdtempSync(join(tmpdir(), 'quorvane-download-')), 'Quorvane Setup.exe')
    onTestFinished(() => rmSync(dirname(file), { recursive: true }))
    const sha256 = createHash('sha256').update('the installer').digest('hex')
    const { update, begin } = open(
      { url: INSTALLER, fileName: '', sha256, size: text.length },
      file,
    )
    const downloading = update.downloadInstaller(INSTALLER).catch(({ message }) => message)
    writeFileSync(file, text)
    begin(INSTALLER).emit('done', {}, 'completed')
    expect(await downloading).toBe(outcome)
    expect(existsSync(file)).toBe(outcome === true)
  },
)

test('only an installer of the own site is downloaded', async () => {
  const { update } = open()
  for (const url of ['https://elsewhere.example/downloads/a.exe', `${ORIGIN}/downloads/a.dmg`]) {
    await expect(update.downloadInstaller(url)).rejects.toThrow('허용되지 않은')
  }
})

function open(artifact: ReleaseArtifact | null = null, file = '') {
  const session = Object.assign(new EventEmitter(), { downloadURL: () => {} })
  const update = createRequiredUpdate({
    session: () => session as unknown as Session,
    currentVersion: '1.2.9',
    manifestUrl: `${ORIGIN}/downloads/latest-desktop.json`,
    apiOrigin: ORIGIN,
    platform: 'win32',
    findInstaller: (url) => (url === artifact?.url ? artifact : null),
  })
  const begin = (url: string) => {
    const item = Object.assign(new EventEmitter(), {
      getURLChain: () => [url],
      getState: () => 'progressing',
      getSavePath: () => file,
    })
    session.emit('will-download', {}, item)
    return item
  }
  return { update, begin }
}
