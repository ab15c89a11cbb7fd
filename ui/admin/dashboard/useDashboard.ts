/*
 * Reads the summary and the outgoing shares of a workspace and reloads them on workspace news. The
 * summary comes through a cached read; the shares come through a separate load whose key is null
 * where showsDeliveries says no. Both outcomes are folded into values, flags and one failure text.
 */
import type { DashboardSummary } from '../../../contract/api/dashboard.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { listOutgoingSharedDocuments } from '../../core/api/outgoingShares.ts'
import { getWorkspaceDashboardSummary } from '../../core/api/workspaces.ts'
import { errorText } from '../../core/errorText.ts'
import { useWorkspaceDeletions, useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { useHoldArrival } from '../../core/screens/arrival.ts'
import { useCachedRead } from '../../core/state/useCachedRead.ts'
import { type Loaded, useLoaded } from '../../core/state/useLoaded.ts'
import { showsDeliveries } from './deliveries.ts'

export const SHARES_NOT_LOADED = '문서 전달 현황을 불러오지 못했습니다.'

/** The two reads of the dashboard, side by side. What is not known is null, never zero. */
export function useDashboard(workspace: Workspace) {
  const { id } = workspace
  const summary = useCachedRead<DashboardSummary | null>(
    String(id),
    (options) => getWorkspaceDashboardSummary(id, options),
    null,
  )
  const shares = useLoaded<readonly DirectShare[] | null>(
    showsDeliveries(workspace) ? String(id) : null,
    (signal) => listOutgoingSharedDocuments(id, { signal }),
    null,
  )
  // They also decide on the look of the head, which would change under the eyes.
  useHoldArrival(shares.isLoading && !shares.isLoaded)
  const reload = () => {
    summary.reload()
    shares.reload()
  }
  // These three kinds of news reload the summary alone; published, shares and deletions reload the
  // shares as well.
  useWorkspaceNews('workflow', summary.reload)
  useWorkspaceNews('review', summary.reload)
  useWorkspaceNews('received', summary.reload)
  useWorkspaceNews('published', reload)
  useWorkspaceNews('shares', reload)
  useWorkspaceDeletions(reload)

  // isLoading follows the summary only and ends on its failure too. Shares report through
  // haveSharesFailed, so the summary can be shown without them.
  return {
    summary: summary.value,
    shares: shares.value,
    isLoading: !summary.isLoaded && summary.failure === null,
    haveSharesFailed: shares.failure !== null,
    failure: failureText(summary, shares),
    reload,
  }
}

type Outcome = Pick<Loaded<unknown>, 'isLoaded' | 'failure'>

function failureText(summary: Outcome, shares: Outcome): string | null {
  // The summary's failure goes before that of the shares. If a summary was loaded earlier, the
  // fallback text says that the latest state could not be checked, not that the dashboard failed
  // to load.
  if (summary.failure !== null) {
    const otherwise = summary.isLoaded ? '최신 현황을 확인하지 못했습니다.' : '대시보드 로드 실패'
    return errorText(summary.failure, otherwise)
  }
  return shares.failure === null ? null : errorText(shares.failure, SHARES_NOT_LOADED)
}
