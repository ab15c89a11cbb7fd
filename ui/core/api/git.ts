import type { Id } from '../../../contract/api/common.ts'
import type { GitAiRequest, GitConnectRequest } from '../../../contract/api/git.ts'
import { call } from '../http/call.ts'

export function getGitAutomation(workspaceId: Id, signal?: AbortSignal) {
  return call('GET /api/workspaces/:workspaceId/git-automation', { workspaceId }, { signal })
}

export function beginGitAuthorization(workspaceId: Id, repositoryUrl: string) {
  const sent = { workspaceId, body: { repositoryUrl } }
  return call('POST /api/workspaces/:workspaceId/git-automation/authorize', sent)
}

export function getGitAuthorizationStatus(workspaceId: Id, attempt: string, signal?: AbortSignal) {
  return call(
    'GET /api/workspaces/:workspaceId/git-automation/authorizations/:attempt',
    { workspaceId, attempt },
    { signal },
  )
}

export function getGitAutomationBranches(workspaceId: Id, repositoryId: Id) {
  return call(
    'GET /api/workspaces/:workspaceId/git-automation/repositories/:repositoryId/branches',
    { workspaceId, repositoryId },
  )
}

/** Begins the first sync; `getGitAutomation` tells how it goes. */
export function connectGitAutomation(workspaceId: Id, body: GitConnectRequest) {
  return call('POST /api/workspaces/:workspaceId/git-automation/connections', { workspaceId, body })
}

export function renameGitAutomationCategory(workspaceId: Id, connectionId: Id, name: string) {
  return call(
    'PATCH /api/workspaces/:workspaceId/git-automation/connections/:connectionId/category',
    { workspaceId, connectionId, body: { name } },
  )
}

export function disconnectGitAutomation(workspaceId: Id, connectionId: Id) {
  const sent = { workspaceId, connectionId }
  return call('DELETE /api/workspaces/:workspaceId/git-automation/connections/:connectionId', sent)
}

export function syncGitAutomation(workspaceId: Id, connectionId: Id) {
  return call('POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/sync', {
    workspaceId,
    connectionId,
  })
}

export function revokeGitAuthorization(workspaceId: Id, repositoryId: Id) {
  const sent = { workspaceId, repositoryId }
  return call('DELETE /api/workspaces/:workspaceId/git-automation/repositories/:repositoryId', sent)
}

export function getGitAiSource(workspaceId: Id, connectionId: Id, signal?: AbortSignal) {
  return call(
    'GET /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-source',
    { workspaceId, connectionId },
    { signal },
  )
}

export function previewGitAiResult(
  workspaceId: Id,
  connectionId: Id,
  body: GitAiRequest,
  signal?: AbortSignal,
) {
  return call(
    'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-preview',
    { workspaceId, connectionId, body },
    { signal },
  )
}

export function applyGitAiResult(workspaceId: Id, connectionId: Id, body: GitAiRequest) {
  return call(
    'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-apply',
    { workspaceId, connectionId, body },
  )
}
