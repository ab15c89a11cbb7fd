import type { Workspace } from '../../../contract/api/workspaces.ts'

export interface WorkspaceSelection {
  readonly workspaces: readonly Workspace[]
  readonly activeId: number | null
  readonly defaultId: number | null
}

/** What is active and default once the list is this one: a workspace that is gone is neither. */
export function withWorkspaceList(
  selection: WorkspaceSelection,
  workspaces: readonly Workspace[],
): WorkspaceSelection {
  const isListed = (id: number | null) => workspaces.some((workspace) => workspace.id === id)
  const defaultId = isListed(selection.defaultId) ? selection.defaultId : null
  const activeId = [selection.activeId, defaultId].find(isListed) ?? workspaces[0]?.id ?? null
  return { workspaces, activeId, defaultId }
}

/** Replaces the entry of the workspace, or adds it at the end. */
export function withWorkspace(
  selection: WorkspaceSelection,
  workspace: Workspace,
): WorkspaceSelection {
  const { workspaces } = selection
  return {
    ...selection,
    workspaces: workspaces.some(({ id }) => id === workspace.id)
      ? workspaces.map((other) => (other.id === workspace.id ? workspace : other))
      : [...workspaces, workspace],
  }
}
