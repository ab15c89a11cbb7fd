import { readFileSync } from 'node:fs'
import { PUBLIC_WEB_ORIGIN } from '../contract/constants.ts'
import { nativeText } from './texts.ts'
import { parseWebUrl } from './urls.ts'

/** The packaged file `desktop-env.json`. */
interface DesktopEnvConfig {
  readonly mode?: unknown
  readonly apiBaseUrl?: unknown
  readonly appBaseUrl?: unknown
  readonly versionManifestUrl?: unknown
}

interface ConfigurationSources {
  readonly file: DesktopEnvConfig
  readonly env: Readonly<Record<string, string | undefined>>
}

export interface HostConfiguration {
  readonly apiBaseUrl: string
  readonly appBaseUrl: string
  readonly buildMode: string
  readonly versionManifestUrl: string
  /** Where the interface is loaded from: the app base URL, or a development server. */
  readonly rendererBaseUrl: string
  readonly rendererScheme: string
  /** Whether the host answers for the interface's origin; a development server does it itself. */
  readonly servesBundle: boolean
  /** Whether the API's requests pass the host too, so that reads can be cancelled there. */
  readonly relaysReads: boolean
  readonly appOrigin: string
  readonly apiOrigin: string
  readonly apiHostName: string
}

/** Throws a sentence for the user when one of the addresses is no web address. */
export function resolveConfiguration(
  sources: ConfigurationSources & { readonly isPackaged: boolean },
): HostConfiguration {
  const developmentUrl = sources.isPackaged
    ? ''
    : fromEnvironment(sources, 'QUORVANE_DEV_SERVER_URL')
  const apiBaseUrl = getDesktopApiBaseUrl(sources)
  const appBaseUrl = getDesktopAppBaseUrl(sources)
  const rendererBaseUrl = developmentUrl || appBaseUrl
  const rendererUrl = parseWebUrl(rendererBaseUrl, { allowHttp: true })
  const apiUrl = parseWebUrl(apiBaseUrl, { allowHttp: true })
  if (!rendererUrl || !apiUrl) throw new Error(nativeText('앱 주소가 올바르지 않습니다.'))
  return {
    apiBaseUrl,
    appBaseUrl,
    buildMode: getDesktopBuildMode(sources),
    versionManifestUrl: getDesktopVersionManifestUrl(sources),
    rendererBaseUrl,
    rendererScheme: rendererUrl.protocol.slice(0, -1),
    servesBundle: developmentUrl === '',
    relaysReads: developmentUrl === '' && apiUrl.protocol === rendererUrl.protocol,
    appOrigin: rendererUrl.origin,
    apiOrigin: apiUrl.origin,
    apiHostName: apiUrl.hostname,
  }
}

function getDesktopApiBaseUrl({ file, env }: ConfigurationSources): string {
  return withoutTrailingSlashes(
    fromEnvironment({ env }, 'QUORVANE_API_BASE_URL') ||
      trimmed(file.apiBaseUrl) ||
      PUBLIC_WEB_ORIGIN,
  )
}

function getDesktopAppBaseUrl(sources: ConfigurationSources): string {
  return withoutTrailingSlashes(
    fromEnvironment(sources, 'QUORVANE_APP_BASE_URL') ||
      trimmed(sources.file.appBaseUrl) ||
      getDesktopApiBaseUrl(sources),
  )
}

function getDesktopBuildMode({ file, env }: ConfigurationSources): string {
  const mode = typeof file.mode === 'string' ? file.mode : 'production'
  return fromEnvironment({ env }, 'QUORVANE_BUILD_MODE') || mode
}

function getDesktopVersionManifestUrl(sources: ConfigurationSources): string {
  return (
    fromEnvironment(sources, 'QUORVANE_VERSION_MANIFEST_URL') ||
    trimmed(sources.file.versionManifestUrl) ||
    `${getDesktopApiBaseUrl(sources)}/downloads/latest-desktop.json`
  )
}

/** A missing file means the defaults; `warn` hears of one that is there but cannot be read. */
export function readEnvFile(path: string, warn: (sentence: string) => void): DesktopEnvConfig {
  try {
    const content: unknown = JSON.parse(readFileSync(path, 'utf8'))
    if (typeof content === 'object' && content !== null && !Array.isArray(content)) return content
  } catch (error) {
    if (error instanceof Error && 'code' in error && error.code === 'ENOENT') return {}
  }
  warn(`${path} holds no JSON object; the built-in addresses are used.`)
  return {}
}

function fromEnvironment({ env }: Pick<ConfigurationSources, 'env'>, name: string): string {
  return env[name]?.trim() ?? ''
}

function trimmed(value: unknown): string {
  return typeof value === 'string' ? value.trim() : ''
}

function withoutTrailingSlashes(url: string): string {
  return url.replace(/\/+$/, '')
}
