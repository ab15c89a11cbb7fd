import { INSTALLER_PATH, LATEST_INSTALLERS } from '../../contract/installers.ts'
import { isPlainRecord } from '../../ui/core/isPlainRecord.ts'

export type Machine = keyof typeof LATEST_INSTALLERS

export interface Release {
  readonly version: string
  /** By machine; one without a link keeps its "latest" address. */
  readonly installerLinks: Readonly<Partial<Record<Machine, string>>>
}

/** What a version manifest may tell visitors; null for one that is malformed. */
export function readRelease(manifest: unknown, origin: string): Release | null {
  if (!isPlainRecord(manifest)) return null
  const { latestVersion: version, artifacts } = manifest
  if (typeof version !== 'string' || !/^\d+\.\d+\.\d+$/.test(version)) return null

  const installerLinks: Record<string, string> = {}
  for (const machine of Object.keys(LATEST_INSTALLERS)) {
    const artifact = isPlainRecord(artifacts) && artifacts[machine]
    if (!isPlainRecord(artifact) || typeof artifact.url !== 'string') continue
    if (!URL.canParse(artifact.url)) return null
    const { href, pathname } = new URL(artifact.url)
    // Nothing but origin and path: no user, query or fragment.
    if (href === new URL(origin).origin + pathname && INSTALLER_PATH.test(pathname)) {
      installerLinks[machine] = href
    }
  }
  return { version, installerLinks }
}
