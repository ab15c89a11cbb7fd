import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { type Loaded, useLoaded } from '../../core/state/useLoaded.ts'
import { type Numbered, versionsBelow } from '../../editors/comparison/VersionFrame.tsx'

/** The calls that read the versions of one document or category. */
export interface VersionSource<Entry, Detail> {
  /** The newest first. */
  readonly list: () => Promise<readonly Entry[]>
  readonly read: (versionId: Id, signal: AbortSignal) => Promise<Detail>
}

export interface Versions<Entry, Detail> {
  readonly list: Loaded<readonly Entry[]>
  readonly latest: Entry | undefined
  readonly selected: Entry | undefined
  /** The version to begin with is not in the list. */
  readonly isMissing: boolean
  readonly detail: Loaded<Detail | null>
  /** What the selected version may be compared with, and is. */
  readonly bases: readonly Entry[]
  readonly base: Entry | undefined
  readonly baseDetail: Loaded<Detail | null>
  /** Its base is the version before it. */
  readonly select: (versionId: Id) => void
  readonly selectBase: (versionId: Id) => void
}

interface Choice {
  readonly versionId: Id | null
  readonly baseId?: Id
}

/** A history for as long as its dialog is open. It begins with `firstVersionId`, else the newest. */
export function useVersions<Entry extends Numbered, Detail>(
  source: VersionSource<Entry, Detail>,
  firstVersionId: Id | null = null,
): Versions<Entry, Detail> {
  const list = useLoaded('versions', source.list, [])
  const [latest] = list.value
  const [{ versionId, baseId }, choose] = useState<Choice>({ versionId: firstVersionId })
  // Once shown, a version stays selected when a newer one arrives.
  if (versionId === null && latest) choose({ versionId: latest.id })

  const selected = list.value.find(({ id }) => id === versionId)
  const bases = versionsBelow(list.value, selected)
  const base = bases.find(({ id }) => id === baseId) ?? bases[0]
  return {
    list,
    latest,
    selected,
    isMissing: list.isLoaded && versionId !== null && !selected,
    detail: useDetail(source, selected),
    bases,
    base,
    baseDetail: useDetail(source, base),
    select: (id) => choose({ versionId: id }),
    selectBase: (id) => choose({ versionId, baseId: id }),
  }
}

function useDetail<Detail>(
  { read }: Pick<VersionSource<never, Detail>, 'read'>,
  version: Numbered | undefined,
): Loaded<Detail | null> {
  return useLoaded<Detail | null>(
    version ? String(version.id) : null,
    async (signal) => (version ? read(version.id, signal) : null),
    null,
  )
}
