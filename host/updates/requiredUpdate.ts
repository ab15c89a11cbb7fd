import { rm } from 'node:fs/promises'
import type { DownloadItem, Session } from 'electron'
import type { DesktopVersionCheck } from '../../contract/desktop.ts'
import { nativeText } from '../texts.ts'
import { isInstallerUrl, type ReleaseArtifact, verifyFile } from './artifact.ts'

const TIMEOUT_MS = 8000

interface RequiredUpdateOptions {
  /** Exists once Electron is ready. */
  readonly session: () => Session
  readonly currentVersion: string
  readonly manifestUrl: string
  readonly apiOrigin: string
  readonly platform: NodeJS.Platform
  /** What the manifest says of the file at the address, as far as it was read. */
  readonly findInstaller: (url: string) => ReleaseArtifact | null
}

export type RequiredUpdate = ReturnType<typeof createRequiredUpdate>

/** What the required-update screen falls back on when the host's own update does not get through. */
export function createRequiredUpdate(options: RequiredUpdateOptions) {
  const { session, currentVersion, manifestUrl, apiOrigin, platform } = options
  return { getVersionManifest, downloadInstaller }

  async function getVersionManifest(): Promise<DesktopVersionCheck> {
    const answer = await session().fetch(manifestUrl, {
      bypassCustomProtocolHandlers: true,
      headers: { 'cache-control': 'no-cache' },
      signal: AbortSignal.timeout(TIMEOUT_MS),
    })
    if (!answer.ok) throw new Error(nativeText('앱 버전 정보를 확인하지 못했습니다.'))
    return { currentVersion, manifestUrl, manifest: await answer.json() }
  }

  /** Ends when the file is saved, or when the user has cancelled that. */
  async function downloadInstaller(url: unknown): Promise<true> {
    if (!isInstallerUrl(url, apiOrigin, platform)) {
      throw new Error(nativeText('허용되지 않은 앱 다운로드 주소입니다.'))
    }
    const { state, file } = await download(session(), url)
    if (state === 'interrupted') throw new Error(nativeText('업데이트 다운로드에 실패했습니다.'))
    const artifact = options.findInstaller(new URL(url).href)
    if (state === 'completed' && file && artifact) await keepVerified(file, artifact)
    return true
  }
}

/** The user would open it next. */
async function keepVerified(file: string, artifact: ReleaseArtifact): Promise<void> {
  try {
    await verifyFile(file, artifact)
  } catch (error) {
    await rm(file, { force: true })
    throw error
  }
}

interface Download {
  readonly state: 'completed' | 'cancelled' | 'interrupted'
  /** Where the user has saved it. */
  readonly file: string
}

function download(session: Session, url: string): Promise<Download> {
  // As the session names it.
  const { href } = new URL(url)
  return new Promise((resolve) => {
    const follow = (_event: unknown, item: DownloadItem) => {
      if (item.getURLChain()[0] !== href) return
      session.off('will-download', follow)
      const end = (state: Download['state']) => resolve({ state, file: item.getSavePath() })
      if (item.getState() === 'interrupted') return end('interrupted')
      item.on('updated', (_updated, state) => {
        if (state === 'interrupted') end(state)
      })
      item.once('done', (_done, state) => end(state))
    }
    session.on('will-download', follow)
    session.downloadURL(href)
  })
}
