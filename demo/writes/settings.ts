import type { Workspace, WorkspaceSettingsBody } from '../../contract/api/workspaces.ts'
import { store } from '../store.ts'

export function saveDemoWorkspaceSettings(sent: WorkspaceSettingsBody): Workspace {
  store.workspace = {
    ...store.workspace,
    xmlEnabled: sent.xmlEnabled,
    brandingName: sent.brandingName ?? store.workspace.brandingName,
  }
  return store.workspace
}
