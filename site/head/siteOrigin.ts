import { PUBLIC_WEB_ORIGIN } from '../../contract/constants.ts'
import { readBuildSetting } from '../../ui/core/settings/buildSettings.ts'

/** Where this deployment's public pages and installers live, without a trailing slash. */
export const PUBLIC_SITE_ORIGIN =
  readBuildSetting('APP_BASE_URL').replace(/\/+$/, '') || PUBLIC_WEB_ORIGIN

/** Null in the build, and for a page that no web server sent. */
export function servedLocation(): Location | null {
  return typeof location !== 'undefined' && /^https?:$/.test(location.protocol) ? location : null
}

export function absoluteSiteUrl(path = '/'): string {
  return new URL(path, `${servedLocation()?.origin ?? PUBLIC_SITE_ORIGIN}/`).href
}
