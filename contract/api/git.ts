import type { Category, CategoryNameBody } from './categories.ts'
import type { Id, Time } from './common.ts'
import type { DocumentBody } from './documents.ts'

export type GitProvider = 'GITHUB' | 'BITBUCKET' | 'LOCAL'
export type GitDocumentSource = 'OPENAPI' | 'AI_CODE'
export type LocalAiProviderId = 'codex' | 'claude'

export type GitSyncJobStatus =
  | 'WAITING'
  | 'RUNNING'
  | 'DONE'
  | 'NO_CHANGE'
  | 'AWAITING_AI'
  | 'FAILED'
  | 'SUPERSEDED'
  | 'CANCELED'

export interface GitAutomationSummary {
  readonly enabled: boolean
  readonly githubReady: boolean
  readonly bitbucketReady: boolean
  readonly canManage: boolean
  readonly branchCount: number
  readonly repositories: readonly GitRepositoryAuthorization[]
  readonly connections: readonly GitSyncConnection[]
}

export interface GitRepositoryAuthorization {
  /** The authorisation. */
  readonly id: Id
  readonly provider: GitProvider
  readonly repositoryPath: string
  readonly repositoryUrl: string
}

export interface GitSyncConnection {
  readonly id: Id
  readonly repositoryPath: string
  readonly repositoryUrl: string | null
  readonly branchName: string
  readonly documentSource: GitDocumentSource
  readonly openapiPath: string | null
  readonly sourcePath: string | null
  readonly apiPathPrefix: string | null
  readonly aiProvider: LocalAiProviderId | null
  /** Null until the first sync creates the category. */
  readonly categoryId: Id | null
  readonly categoryName: string | null
  readonly categoryMissing: boolean
  /** False when it needs authorisation or setting up again. */
  readonly automated: boolean
  readonly headCommitSha: string | null
  readonly latestJob: GitSyncJob | null
}

export interface GitSyncJob {
  readonly id: Id
  readonly commitSha: string
  readonly status: GitSyncJobStatus
  readonly message: string
  readonly createdAt: Time
  readonly finishedAt: Time | null
}

export interface GitAuthorizationAttempt {
  readonly authorizationUrl: string
  readonly attemptId: string
}

export interface GitAuthorizationState {
  readonly status: 'PENDING' | 'CONNECTED' | 'FAILED' | 'EXPIRED'
  readonly authorizationId?: Id
}

export interface GitBranch {
  readonly name: string
  readonly commitSha: string
}

export interface GitBranchList {
  readonly branches: readonly GitBranch[]
}

export type GitConnectSource =
  | { readonly documentSource?: 'OPENAPI'; readonly openapiPath: string }
  | {
      readonly documentSource: 'AI_CODE'
      readonly sourcePath: string
      readonly aiProvider: LocalAiProviderId
      readonly apiPathPrefix?: string
    }

type GitConnectTarget = { readonly targetCategoryId: Id } | { readonly categoryName: string }

export type GitConnectRequest = {
  readonly authorizationId: Id
  readonly branchName: string
} & GitConnectSource &
  GitConnectTarget

export interface GitSourceFile {
  readonly path: string
  readonly content: string
}

export interface GitAiSource {
  readonly aiProvider: LocalAiProviderId
  readonly jobId: Id
  readonly repositoryPath: string
  readonly commitSha: string
  readonly previousCommitSha: string | null
  readonly sourcePath: string
  readonly apiPathPrefix: string | null
  readonly files: readonly GitSourceFile[]
}

export interface GitAiRequest {
  readonly jobId: Id
  readonly commitSha: string
  /** OpenAPI JSON text. */
  readonly content: string
  /** Only when applying: what the preview gave, unchanged. */
  readonly baseline?: unknown
}

export interface GitOperation extends DocumentBody {
  readonly documentType: 'API'
  readonly status: 'PUBLISHED'
}

export type GitAiOperationStatus = 'NEW' | 'UPDATED' | 'UNCHANGED'

export interface GitAiPreviewOperation {
  readonly status: GitAiOperationStatus
  readonly method: string
  readonly endpoint: string
  readonly title: string
  readonly before: GitOperation | null
  readonly after: GitOperation | null
  readonly changedSections: readonly string[]
}

export interface GitAiPreview {
  readonly created: number
  readonly updated: number
  readonly unchanged: number
  readonly previousBaseUrl: string | null
  readonly nextBaseUrl: string | null
  readonly baseline: unknown
  readonly operations: readonly GitAiPreviewOperation[]
}

export interface GitAiApplyResult {
  readonly created: number
  readonly updated: number
}

type RepositoryRefusal = 'GIT_REPOSITORY_UNAVAILABLE' | 'GIT_PERMISSION_DENIED'

/** The permission for Git stands in for the role. */
export interface GitCalls {
  'GET /api/workspaces/:workspaceId/git-automation': {
    for: 'VIEWER'
    answer: GitAutomationSummary
  }
  'GET /api/workspaces/:workspaceId/git-automation/repositories/:repositoryId/branches': {
    for: 'ADMIN'
    answer: GitBranchList
    refusals: RepositoryRefusal
  }
  'DELETE /api/workspaces/:workspaceId/git-automation/repositories/:repositoryId': {
    for: 'ADMIN'
  }
  'POST /api/workspaces/:workspaceId/git-automation/connections': {
    for: 'ADMIN'
    body: GitConnectRequest
    refusals:
      | RepositoryRefusal
      | 'GIT_BRANCH_UNAVAILABLE'
      | 'GIT_OPENAPI_FILE_UNAVAILABLE'
      | 'GIT_OPENAPI_INVALID'
      | 'GIT_SOURCE_FOLDER_UNAVAILABLE'
      | 'GIT_API_PATH_INVALID'
  }
  'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/sync': {
    for: 'ADMIN'
  }
  'PATCH /api/workspaces/:workspaceId/git-automation/connections/:connectionId/category': {
    for: 'ADMIN'
    body: CategoryNameBody
    answer: Pick<Category, 'id' | 'name'>
  }
  'DELETE /api/workspaces/:workspaceId/git-automation/connections/:connectionId': {
    for: 'ADMIN'
  }
  'GET /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-source': {
    for: 'ADMIN'
    answer: GitAiSource
  }
  'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-preview': {
    for: 'ADMIN'
    body: GitAiRequest
    answer: GitAiPreview
  }
  'POST /api/workspaces/:workspaceId/git-automation/connections/:connectionId/ai-apply': {
    for: 'ADMIN'
    body: GitAiRequest
    answer: GitAiApplyResult
  }
}
