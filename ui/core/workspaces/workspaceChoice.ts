import type { Workspace, WorkspaceScope } from '../../../contract/api/workspaces.ts'
import { translate } from '../language/translate.ts'

/** The names by which the built-in workspace of the demo is known. */
const DEMO_WORKSPACE_NAMES: readonly string[] = ['데모 · 파트너 API 운영 허브']

export function workspaceScopeLabel(scope: WorkspaceScope | null | undefined): string {
  return scope === 'PERSONAL' ? translate('개인') : translate('팀')
}

/** The demo's workspace, else a team's, else any. */
export function pickDefaultWorkspace(workspaces: readonly Workspace[]): Workspace | null {
  return (
    workspaces.find(({ name }) => DEMO_WORKSPACE_NAMES.includes(name)) ??
    workspaces.find(({ scope }) => scope === 'TEAM') ??
    workspaces[0] ??
    null
  )
}
