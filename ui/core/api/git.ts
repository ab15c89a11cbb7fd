import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type {
  GitAiApplyResult,
  GitAiPreview,
  GitAiRequest,
  GitAiSource,
  GitAuthorizationAttempt,
  GitAuthorizationState,
  GitAutomationSummary,
  GitBranchList,
  GitConnectRequest,
} from '../../../contract/api/git.ts'
import { request } from '../http/request.ts'
import { write } from './write.ts'

export function getGitAutomation(
  workspaceId: Id,
  signal?: AbortSignal,
): Promise<GitAutomationSummary> {
  return request(`/api/workspaces/${workspaceId}/git-automation`, { signal })
}

export function beginGitAuthorization(
  workspaceId: Id,
  repositoryUrl: string,
): Promise<GitAuthorizationAttempt> {
  return write('POST', `/api/workspaces/${workspaceId}/git-automation/authorize`, { repositoryUrl })
}

export function getGitAuthorizationStatus(
  workspaceId: Id,
  attemptId: string,
  signal?: AbortSignal,
): Promise<GitAuthorizationState> {
  return request(`/api/workspaces/${workspaceId}/git-automation/authorizations/${attemptId}`, {
    signal,
  })
}

export function getGitAutomationBranches(
  workspaceId: Id,
  repositoryId: Id,
): Promise<GitBranchList> {
  return request(
    `/api/workspaces/${workspaceId}/git-automation/repositories/${repositoryId}/branches`,
  )
}

/** Begins the first sync; `getGitAutomation` tells how it goes. */
export function connectGitAutomation(workspaceId: Id, record: GitConnectRequest): Promise<void> {
  return write('POST', `/api/workspaces/${workspaceId}/git-automation/connections`, record)
}

export function renameGitAutomationCategory(
  workspaceId: Id,
  connectionId: Id,
  name: string,
): Promise<Pick<Category, 'id' | 'name'>> {
  return write(
    'PATCH',
    `/api/workspaces/${workspaceId}/git-automation/connections/${connectionId}/category`,
    { name },
  )
}

export function disconnectGitAutomation(workspaceId: Id, connectionId: Id): Promise<void> {
  return write(
    'DELETE',
    `/api/workspaces/${workspaceId}/git-automation/connections/${connectionId}`,
  )
}

export function syncGitAutomation(workspaceId: Id, connectionId: Id): Promise<void> {
  return write(
    'POST',
    `/api/workspaces/${workspaceId}/git-automation/connections/${connectionId}/sync`,
  )
}

export function revokeGitAuthorization(workspaceId: Id, repositoryId: Id): Promise<void> {
  return write(
    'DELETE',
    `/api/workspaces/${workspaceId}/git-automation/repositories/${repositoryId}`,
  )
}

export function getGitAiSource(
  workspaceId: Id,
  connectionId: Id,
  signal?: AbortSignal,
): Promise<GitAiSource> {
  return request(
    `/api/workspaces/${workspaceId}/git-automation/connections/${connectionId}/ai-source`,
    { signal },
  )
}

export function previewGitAiResult(
  workspaceId: Id,
  connectionId: Id,
  record: GitAiRequest,
  signal?: AbortSignal,
): Promise<GitAiPreview> {
  return write(
    'POST',
    `/api/workspaces/${workspaceId}/git-automation/connections/${connectionId}/ai-preview`,
    record,
    { signal },
  )
}

export function applyGitAiResult(
  workspaceId: Id,
  connectionId: Id,
  record: GitAiRequest,
): Promise<GitAiApplyResult> {
  return write(
    'POST',
    `/api/workspaces/${workspaceId}/git-automation/connections/${connectionId}/ai-apply`,
    record,
  )
}
