import { mkdir, mkdtemp, open, readdir, rename, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { nativeText } from '../texts.ts'
import { type ReleaseArtifact, sizeMismatch, verifyFile } from './artifact.ts'

const TIMEOUT_MS = 10 * 60_000
/** The window offers nothing to press until the download ends. */
const STANDSTILL_MS = 30_000
const FOLDER_PREFIX = 'release-'

interface InstallerDownload {
  readonly artifact: ReleaseArtifact
  readonly cacheDir: string
  readonly fetcher: typeof fetch
  readonly onProgress: (percent: number) => void
}

/** Downloads an installer and returns its path once it is verified. What fails leaves no file. */
export async function downloadInstaller(download: InstallerDownload): Promise<string> {
  const { artifact, cacheDir } = download
  await mkdir(cacheDir, { recursive: true, mode: 0o700 })
  const folder = await mkdtemp(join(cacheDir, FOLDER_PREFIX))
  const partial = join(folder, `${artifact.fileName}.partial`)
  try {
    await writeDownload(partial, download)
    await verifyFile(partial, artifact)
    const file = join(folder, artifact.fileName)
    await rename(partial, file)
    return file
  } catch (error) {
    await rm(partial, { force: true }).catch(() => {})
    throw error
  }
}

async function writeDownload(path: string, download: InstallerDownload): Promise<void> {
  const { artifact, onProgress } = download
  const file = await open(path, 'wx', 0o600)
  try {
    let received = 0
    for await (const chunk of receive(download)) {
      received += chunk.byteLength
      if (received > artifact.size) throw sizeMismatch()
      await file.writeFile(chunk)
      onProgress(Math.min(99, (received / artifact.size) * 100))
    }
  } finally {
    await file.close().catch(() => {})
  }
}

async function* receive({ artifact, fetcher }: InstallerDownload): AsyncGenerator<Uint8Array> {
  const signal = AbortSignal.timeout(TIMEOUT_MS)
  const answer = await arrival(
    fetcher(artifact.url, { headers: { 'cache-control': 'no-cache' }, redirect: 'error', signal }),
  )
  if (!answer.ok || !answer.body) return failDownload(answer.status)
  const reader = answer.body.getReader()
  try {
    for (;;) {
      const { done, value } = await arrival(reader.read())
      if (done) return
      yield value
    }
  } finally {
    void reader.cancel().catch(() => {})
  }
}

/** Watched here, since Node.js 20 can lose the signal of a `fetch` whose body is being read. */
async function arrival<Part>(awaited: Promise<Part>): Promise<Part> {
  let timer: NodeJS.Timeout | undefined
  const standstill = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('Nothing arrives.')), STANDSTILL_MS)
  })
  try {
    return await Promise.race([awaited, standstill])
  } catch (error) {
    return failDownload(error)
  } finally {
    clearTimeout(timer)
  }
}

/** The reason is for the terminal: the network's own words are English and name no remedy. */
function failDownload(reason: unknown): never {
  console.error('The download has failed:', reason)
  throw new Error(nativeText('업데이트 다운로드에 실패했습니다.'))
}

/** Installers of earlier checks are never used again. */
export async function deleteOldDownloads(cacheDir: string): Promise<void> {
  const names = await readdir(cacheDir).catch(() => [])
  const old = names.filter((name) => name.startsWith(FOLDER_PREFIX))
  await Promise.allSettled(
    old.map((name) => rm(join(cacheDir, name), { recursive: true, force: true })),
  )
}
