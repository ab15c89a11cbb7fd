import { desktopBridge } from '../desktop.ts'
import { readBuildSetting } from './buildSettings.ts'

const LOCAL_BACKEND = 'http://localhost:8080'
const LOCAL_INTERFACE = 'http://localhost:5173'

const LOCAL_HOST_NAMES: ReadonlySet<string> = new Set(['localhost', '127.0.0.1', '0.0.0.0'])

/** Where the backend is reached, for the life of the page; empty for the page's own origin. */
export const API_BASE_URL = resolveApiBaseUrl()

/** Where the web application lives, without a trailing slash. */
export function getAppBaseUrl(): string {
  return ownWebOrigin() ?? (getConfiguredAppBaseUrl() || LOCAL_INTERFACE)
}

export function isLocalHostName(hostName: string): boolean {
  return LOCAL_HOST_NAMES.has(hostName)
}

function resolveApiBaseUrl(): string {
  const bridge = desktopBridge()
  // An empty text is a value: it makes every call relative to the page.
  const configured = bridge?.apiBaseUrl ?? import.meta.env.API_BASE_URL ?? LOCAL_BACKEND
  const baseUrl = configured.replace(/\/$/, '')
  return bridge || typeof window === 'undefined' ? baseUrl : onHostOfPage(baseUrl)
}

/** `localhost` and `127.0.0.1` are two sites to a browser: cookies travel only to the page's own. */
function onHostOfPage(baseUrl: string): string {
  if (!URL.canParse(baseUrl)) return baseUrl
  const url = new URL(baseUrl)
  if (!isLocalHostName(url.hostname) || !isLocalHostName(window.location.hostname)) return baseUrl
  url.hostname = window.location.hostname
  return url.href.replace(/\/$/, '')
}

function ownWebOrigin(): string | null {
  if (typeof window === 'undefined') return null
  const { origin, protocol, hostname } = window.location
  if (protocol !== 'http:' && protocol !== 'https:') return null
  // A local page in the desktop application comes from a development server.
  return desktopBridge() && isLocalHostName(hostname) ? null : origin
}

function getConfiguredAppBaseUrl(): string {
  return (
    withoutTrailingSlashes(readBuildSetting('APP_BASE_URL')) ||
    withoutTrailingSlashes(desktopBridge()?.apiBaseUrl ?? '')
  )
}

function withoutTrailingSlashes(url: string): string {
  return url.trim().replace(/\/+$/, '')
}
