import type { Workspace, WorkspaceScope } from '../../../contract/api/workspaces.ts'
import { translate } from '../../core/language/translate.ts'

export interface WorkspaceCount {
  /** Without the sample workspace. */
  readonly personal: number
  readonly team: number
}

export function countWorkspaces(workspaces: readonly Workspace[]): WorkspaceCount {
  return {
    personal: workspaces.filter((one) => one.scope === 'PERSONAL' && !one.sampleWorkspace).length,
    team: workspaces.filter((one) => one.scope === 'TEAM').length,
  }
}

/** As an invitation names it. */
export function workspaceKindLabel(scope: WorkspaceScope): string {
  return scope === 'TEAM' ? translate('팀 워크스페이스') : translate('개인 워크스페이스')
}

export function workspaceCountLabel(count: number): string {
  return translate('{0}개 운영 중', { 0: count })
}

export function suggestWorkspaceName(scope: WorkspaceScope, count: WorkspaceCount): string {
  if (scope === 'TEAM') return translate('협업 워크스페이스 {0}', { 0: count.team + 1 })
  return count.personal > 0
    ? translate('개인 워크스페이스 {0}', { 0: count.personal + 1 })
    : translate('나의 문서 스튜디오')
}
