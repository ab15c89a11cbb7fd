import { useMemo } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import {
  listOutgoingSharedDocuments,
  listWorkspacePublicShareLinks,
} from '../../core/api/outgoingShares.ts'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import { indexShares } from './shareIndex.ts'

const NOTHING_SHARED = [[], []] as const

/** The direct shares and public links of a workspace; they arrive or fail together. */
export function useOutgoingShares(workspaceId: Id) {
  const language = useAppLanguage()
  const { value, isLoaded, failure, reload } = useLoaded(
    String(workspaceId),
    (signal) => readLists(workspaceId, signal),
    NOTHING_SHARED,
  )
  useWorkspaceNews('shares', reload)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the search texts are translated
  const index = useMemo(() => indexShares(...value, Date.now()), [value, language])
  return { index, isLoaded, failure, reload }
}

async function readLists(workspaceId: Id, signal: AbortSignal) {
  const [shares, links] = await Promise.all([
    listOutgoingSharedDocuments(workspaceId, { signal }),
    listWorkspacePublicShareLinks(workspaceId, { signal }),
  ])
  return [shares, links] as const
}
