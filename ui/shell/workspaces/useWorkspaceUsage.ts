/*
 * Loads the usage summaries and hands them out as a map by workspace id, with a ready error text.
 */
import { useMemo } from 'react'
import type { WorkspaceUsage } from '../../../contract/api/workspaces.ts'
import { listWorkspaceUsageSummaries } from '../../core/api/workspaces.ts'
import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'

const NONE: readonly WorkspaceUsage[] = []

/** The usage figures of the user's workspaces, read only while a screen shows them. */
export function useWorkspaceUsage(
  userId: number | null,
  isShown: boolean,
  workspaceIds: readonly number[],
) {
  // Holds whether to read at all; a user without workspaces causes no request.
  const key = userId !== null && isShown && workspaceIds.length > 0
  // User 1 with workspaces 2 and 3 has the key "1:2,3". Joining or leaving one changes it and so
  // triggers a new reading.
  const usage = useLoaded(
    key ? `${userId}:${workspaceIds.join(',')}` : null,
    listWorkspaceUsageSummaries,
    NONE,
  )
  // The map stays the same object until new summaries arrive, so it can serve as a dependency.
  const byId = useMemo(
    () => new Map(usage.value.map((summary) => [summary.workspaceId, summary])),
    [usage.value],
  )
  return {
    byId,
    isLoading: usage.isLoading,
    message: usage.failure
      ? errorText(usage.failure, translate('워크스페이스 사용량을 불러오지 못했습니다.'))
      : '',
    reload: usage.reload,
  }
}
