import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { downloadInstaller } from './installerDownload.ts'

const cacheDir = mkdtempSync(join(tmpdir(), 'quorvane-download-'))

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  rmSync(cacheDir, { recursive: true })
})

test('a download that stalls or breaks off ends in one sentence, and leaves no file', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const first = new Uint8Array(10)
  const bodies: Record<string, UnderlyingDefaultSource<Uint8Array>> = {
    stalls: { start: (body) => body.enqueue(first) },
    'breaks off': {
      start: (body) => body.enqueue(first),
      pull: (body) => body.error(new TypeError('terminated', { cause: 'other side closed' })),
    },
  }
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  for (const [way, source] of Object.entries(bodies)) {
    let outcome: unknown
    downloadInstaller({
      artifact: { url: 'https://a.example/a.exe', fileName: 'a.exe', sha256: '', size: 20 },
      cacheDir,
      fetcher: async () => new Response(new ReadableStream(source)),
      onProgress: () => {},
    }).catch((error) => {
      outcome = error
    })
    while (!outcome) await vi.advanceTimersByTimeAsync(1_000)
    expect(outcome, way).toMatchObject({ message: '업데이트 다운로드에 실패했습니다.' })
  }
  const left = readdirSync(cacheDir, { recursive: true, encoding: 'utf8' })
  expect(left.filter((name) => name.includes('a.exe'))).toEqual([])
})
