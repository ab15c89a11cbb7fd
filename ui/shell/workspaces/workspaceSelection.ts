import type { Workspace } from '../../../contract/api/workspaces.ts'

export interface WorkspaceSelection {
  readonly workspaces: readonly Workspace[]
  readonly activeId: number | null
  readonly defaultId: number | null
}

export const NO_WORKSPACES: WorkspaceSelection = { workspaces: [], activeId: null, defaultId: null }

/** What is active and default once the list is this one: a workspace that is gone is neither. */
export function withWorkspaceList(
  selection: WorkspaceSelection,
  workspaces: readonly Workspace[],
  preferredId: number | null = null,
): WorkspaceSelection {
  const isListed = (id: number | null) => workspaces.some((workspace) => workspace.id === id)
  const defaultId = isListed(selection.defaultId) ? selection.defaultId : null
  const candidates = [preferredId, selection.activeId, defaultId]
  const activeId = candidates.find(isListed) ?? workspaces[0]?.id ?? null
  return { workspaces, activeId, defaultId }
}

/** Replaces the entry of the workspace, or adds it at the end. */
export function withWorkspace(
  workspaces: readonly Workspace[],
  workspace: Workspace,
): readonly Workspace[] {
  return workspaces.some(({ id }) => id === workspace.id)
    ? workspaces.map((other) => (other.id === workspace.id ? workspace : other))
    : [...workspaces, workspace]
}
