import type { DesktopUpdateMode, DesktopUpdateState } from '../../contract/desktop.ts'
import { failureMessage } from '../errors.ts'
import { nativeText } from '../texts.ts'
import type { ApplicationUpdater } from './applicationUpdater.ts'
import {
  isOlder,
  isReleaseFile,
  type ReleaseArtifact,
  validateArtifact,
  verifyFile,
} from './artifact.ts'
import { createInstallAttempt } from './installAttempt.ts'
import { deleteOldDownloads, downloadInstaller } from './installerDownload.ts'

const MANIFEST_TIMEOUT_MS = 8000
const MAX_MANIFEST_LENGTH = 65536

const ARTIFACT_KEYS: Readonly<Record<string, string>> = {
  'win32-x64': 'windowsX64',
  'darwin-arm64': 'macArm64',
  'darwin-x64': 'macX64',
}

interface UpdateOptions {
  readonly currentVersion: string
  readonly platform: NodeJS.Platform
  readonly arch: string
  readonly manifestUrl: string
  readonly cacheDir: string
  readonly fetcher: typeof fetch
  readonly createUpdater: (feedUrl: string) => Promise<ApplicationUpdater>
  readonly canAutoUpdate: () => Promise<boolean>
  /** Saves the session; in installer mode it also quits the application. */
  readonly beforeInstall: (mode: DesktopUpdateMode) => Promise<void>
  readonly onInstallFailed: () => void
  readonly openInstaller: (file: string) => Promise<void>
  readonly onChange: (state: DesktopUpdateState) => void
}

interface Manifest {
  readonly latestVersion?: unknown
  readonly artifacts?: Readonly<Record<string, { readonly update?: unknown } | undefined>>
  readonly autoUpdate?: Readonly<Record<string, unknown>>
}

/** A downloaded release, ready to be installed. */
interface VerifiedRelease {
  readonly version: string
  readonly mode: DesktopUpdateMode
  readonly file: string
  readonly artifact: ReleaseArtifact
}

export type UpdateController = ReturnType<typeof createUpdateController>

/** Finds, downloads, verifies and installs new releases. A page can ask for it but names no address or file. */
export function createUpdateController(options: UpdateOptions) {
  const { currentVersion, platform, arch, manifestUrl, cacheDir, fetcher } = options
  const attempt = createInstallAttempt(cacheDir)
  let state: DesktopUpdateState = {
    status: 'checking',
    currentVersion,
    message: nativeText('최신 앱 버전을 확인하고 있습니다.'),
  }
  let runningCheck: Promise<DesktopUpdateState> | null = null
  let updater: ApplicationUpdater | null = null
  let verified: VerifiedRelease | null = null
  let described: ReleaseArtifact | null = null
  let isInstalling = false
  /** The user shall not try in vain what has failed: the installer needs no updater. */
  let hasUpdaterFailed = false
  return { getState, check, install, resume, findInstaller }

  function findInstaller(url: string): ReleaseArtifact | null {
    return described?.url === url ? described : null
  }

  function getState(): DesktopUpdateState {
    return { ...state }
  }

  /** What is not named keeps its last value, so that a page can still offer the installer after an error. */
  function publish(change: Partial<DesktopUpdateState>): void {
    state = { ...state, ...change }
    options.onChange(getState())
  }

  function publishFailure(error: unknown, fallback: string): string {
    if (state.mode === 'automatic') hasUpdaterFailed = true
    const message = failureMessage(error, fallback)
    publish({ status: 'error', message })
    return message
  }

  /** Never rejects; a failure is a state. */
  async function check(): Promise<DesktopUpdateState> {
    if (runningCheck !== null) return await runningCheck
    if (state.status === 'ready' || state.status === 'installing') return getState()
    runningCheck = runCheck().finally(() => {
      runningCheck = null
    })
    return await runningCheck
  }

  async function runCheck(): Promise<DesktopUpdateState> {
    verified = null
    publish({
      status: 'checking',
      percent: 0,
      message: nativeText('최신 앱 버전을 확인하고 있습니다.'),
    })
    try {
      await deleteOldDownloads(cacheDir)
      const manifest = await fetchManifest()
      const { latestVersion } = manifest
      if (typeof latestVersion !== 'string') {
        throw new Error(nativeText('앱 버전 정보가 올바르지 않습니다.'))
      }
      if (isOlder(currentVersion, latestVersion)) {
        verified = await downloadRelease(latestVersion, manifest)
        publishReady(verified.mode)
      } else {
        publish({ status: 'current', latestVersion, message: nativeText('최신 버전입니다.') })
      }
    } catch (error) {
      publishFailure(error, nativeText('업데이트에 실패했습니다. 다시 시도해 주세요.'))
    }
    return getState()
  }

  async function fetchManifest(): Promise<Manifest> {
    const answer = await fetcher(manifestUrl, {
      headers: { 'cache-control': 'no-cache' },
      redirect: 'error',
      signal: AbortSignal.timeout(MANIFEST_TIMEOUT_MS),
    })
    if (!answer.ok) throw new Error(nativeText('앱 버전 서버에 연결하지 못했습니다.'))
    const text = await answer.text()
    if (text.length > MAX_MANIFEST_LENGTH) {
      throw new Error(nativeText('앱 버전 정보가 너무 큽니다.'))
    }
    return (JSON.parse(text) ?? {}) as Manifest
  }

  async function downloadRelease(version: string, manifest: Manifest): Promise<VerifiedRelease> {
    const release = { origin: new URL(manifestUrl).origin, version, platform, arch }
    const entry = manifest.artifacts?.[ARTIFACT_KEYS[`${platform}-${arch}`] ?? '']
    const installer = validateArtifact(entry, release)
    described = installer
    const isAutomatic =
      !hasUpdaterFailed &&
      manifest.autoUpdate?.[platform] === true &&
      (await options.canAutoUpdate()) &&
      !(await attempt.wasMadeFor(version))
    const mode = isAutomatic ? 'automatic' : 'installer'
    publish({
      status: 'downloading',
      latestVersion: version,
      mode,
      downloadUrl: installer.url,
      percent: 0,
      message: nativeText('새 버전을 자동으로 내려받고 있습니다.'),
    })
    if (!isAutomatic) {
      const onProgress = (percent: number) => publish({ percent })
      const file = await downloadInstaller({ artifact: installer, cacheDir, fetcher, onProgress })
      return { version, mode, file, artifact: installer }
    }
    const artifact =
      platform === 'darwin' ? validateArtifact(entry?.update, release, { update: true }) : installer
    return { version, mode, file: await downloadWithUpdater(artifact, release), artifact }
  }

  async function downloadWithUpdater(
    artifact: ReleaseArtifact,
    { origin, version }: { readonly origin: string; readonly version: string },
  ): Promise<string> {
    const feedUrl = `${origin}/downloads/`
    updater ??= await openUpdater(feedUrl)
    const { updateInfo } = (await updater.checkForUpdates().catch(failDownload)) ?? {}
    const listed = updateInfo?.files.map(({ url }) => new URL(url, feedUrl)) ?? []
    if (updateInfo?.version !== version || !listed.some(({ href }) => href === artifact.url)) {
      throw new Error(nativeText('업데이트 목록과 배포 버전이 일치하지 않습니다.'))
    }
    if (!listed.every((address) => isReleaseFile(address, origin))) {
      throw new Error(nativeText('허용되지 않은 업데이트 목록입니다.'))
    }
    const [file] = await updater.downloadUpdate().catch(failDownload)
    if (!file) failDownload('It names no file.')
    await verifyFile(file, artifact)
    return file
  }

  async function openUpdater(feedUrl: string): Promise<ApplicationUpdater> {
    const created = await options.createUpdater(feedUrl)
    created.logger = null
    created.autoDownload = false
    created.autoInstallOnAppQuit = false
    created.allowDowngrade = false
    created.disableDifferentialDownload = true
    // The failure of a check or a download reaches its caller, that of an installation comes only here.
    created.on('error', (error) => {
      if (state.status === 'installing') reportFailedInstallation(error)
    })
    created.on('download-progress', ({ percent }) => {
      publish({ percent: Math.min(99, Math.max(0, percent)) })
    })
    return created
  }

  async function install(): Promise<true> {
    if (isInstalling) throw new Error(nativeText('설치가 이미 진행 중입니다.'))
    if (state.status !== 'ready' || !verified) {
      throw new Error(nativeText('검증된 업데이트가 아직 준비되지 않았습니다.'))
    }
    isInstalling = true
    try {
      await handOver(verified)
      return true
    } catch (error) {
      throw new Error(reportFailedInstallation(error))
    } finally {
      isInstalling = false
    }
  }

  function reportFailedInstallation(error: unknown): string {
    options.onInstallFailed()
    return publishFailure(error, nativeText('설치를 시작하지 못했습니다.'))
  }

  async function handOver({ version, mode, file, artifact }: VerifiedRelease): Promise<void> {
    // The file has lain on the disk since it was checked.
    await verifyFile(file, artifact)
    publish({
      status: 'installing',
      message:
        mode === 'automatic'
          ? nativeText('앱을 종료하고 새 버전을 설치합니다.')
          : nativeText('설치 창을 열고 앱을 종료합니다. 앱을 교체한 뒤 다시 실행해 주세요.'),
    })
    if (mode === 'installer') await options.openInstaller(file)
    await options.beforeInstall(mode)
    if (mode === 'automatic') {
      await attempt.begin(version)
      updater?.quitAndInstall(false, true)
    }
  }

  /** The user kept the application open for unsaved changes: the release can be installed later. */
  async function resume(): Promise<void> {
    if (state.status !== 'installing' || !verified) return
    publishReady(verified.mode)
    // In the other mode the note tells of an earlier attempt, which has failed.
    if (verified.mode === 'automatic') await attempt.withdraw()
  }

  function publishReady(mode: DesktopUpdateMode): void {
    publish({ status: 'ready', percent: 100, message: readyMessage(mode) })
  }

  function readyMessage(mode: DesktopUpdateMode): string {
    if (mode === 'automatic') {
      return nativeText('새 버전이 준비되었습니다. 설치 후 앱을 다시 시작하세요.')
    }
    return platform === 'darwin'
      ? nativeText(
          '다운로드가 완료되었습니다. 설치 창에서 앱을 Applications 폴더로 옮겨 교체해 주세요.',
        )
      : nativeText('다운로드가 완료되었습니다. 설치 화면의 안내에 따라 업데이트해 주세요.')
  }
}

/** The updater's own words, with headers, whole pages and a stack, would push the buttons out of the window. */
function failDownload(reason: unknown): never {
  console.error('The updater has failed:', reason)
  throw new Error(nativeText('업데이트를 내려받지 못했습니다.'))
}
