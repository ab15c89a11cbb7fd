import { mkdir, mkdtemp, open, readdir, rename, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { nativeText } from '../texts.ts'
import { type ReleaseArtifact, sizeMismatch, verifyFile } from './artifact.ts'

const TIMEOUT_MS = 10 * 60_000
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
  const { artifact, fetcher, onProgress } = download
  const file = await open(path, 'wx', 0o600)
  try {
    const answer = await fetcher(artifact.url, {
      redirect: 'error',
      signal: AbortSignal.timeout(TIMEOUT_MS),
    })
    if (!answer.ok || !answer.body) throw new Error(nativeText('업데이트 다운로드에 실패했습니다.'))
    let received = 0
    for await (const chunk of answer.body) {
      received += chunk.byteLength
      if (received > artifact.size) throw sizeMismatch()
      await file.writeFile(chunk)
      onProgress(Math.min(99, (received / artifact.size) * 100))
    }
  } finally {
    await file.close().catch(() => {})
  }
}

/** Installers of earlier checks are never used again. */
export async function deleteOldDownloads(cacheDir: string): Promise<void> {
  const names = await readdir(cacheDir).catch(() => [])
  const old = names.filter((name) => name.startsWith(FOLDER_PREFIX))
  await Promise.allSettled(
    old.map((name) => rm(join(cacheDir, name), { recursive: true, force: true })),
  )
}
