import type { Workspace } from '../../../contract/api/workspaces.ts'

export interface WorkspaceSelection {
  readonly workspaces: readonly Workspace[]
  readonly activeId: number | null
  readonly defaultId: number | null
  /** No longer the user's, but shown in place of the active one while unsaved work stands in it. */
  readonly lost: Workspace | null
}

export function shownWorkspace({ workspaces, activeId, lost }: WorkspaceSelection) {
  return lost ?? workspaces.find(({ id }) => id === activeId) ?? null
}

/** What is active and default once the list is this one: a workspace that is gone is neither. */
export function withWorkspaceList(
  selection: WorkspaceSelection,
  workspaces: readonly Workspace[],
  hasUnsavedWork = false,
): WorkspaceSelection {
  const isListed = (id: number | null) => workspaces.some((workspace) => workspace.id === id)
  const defaultId = isListed(selection.defaultId) ? selection.defaultId : null
  const shown = shownWorkspace(selection)
  const activeId = [shown?.id ?? null, defaultId].find(isListed) ?? workspaces[0]?.id ?? null
  const lost = hasUnsavedWork && shown?.id !== activeId ? shown : null
  return { workspaces, activeId, defaultId, lost }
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
