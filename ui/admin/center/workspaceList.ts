import type { Id } from '../../../contract/api/common.ts'
import type { Workspace, WorkspaceScope } from '../../../contract/api/workspaces.ts'
import { compareInKorean } from '../../core/display/koreanOrder.ts'

export type ScopeFilter = WorkspaceScope | 'ALL'

export interface MarkedWorkspaces {
  readonly activeWorkspaceId: Id | null
  readonly defaultWorkspaceId: Id | null
}

/** The active workspace, the default one, then the others by name. */
export function listWorkspaces(
  workspaces: readonly Workspace[],
  filter: ScopeFilter,
  { activeWorkspaceId, defaultWorkspaceId }: MarkedWorkspaces,
): readonly Workspace[] {
  const rankOf = ({ id }: Workspace) => {
    if (id === activeWorkspaceId) return 0
    return id === defaultWorkspaceId ? 1 : 2
  }
  return workspaces
    .filter(({ scope }) => filter === 'ALL' || scope === filter)
    .sort((a, b) => rankOf(a) - rankOf(b) || compareInKorean(a.name, b.name))
}

/** The wanted workspace while it is listed, else the first. */
export function selectedOf(listed: readonly Workspace[], wantedId: Id | null) {
  return listed.find(({ id }) => id === wantedId) ?? listed[0]
}
