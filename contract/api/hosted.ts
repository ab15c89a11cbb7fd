import type { CurrentUser, SignupConsentBody } from './account.ts'
import type { GitAuthorizationAttempt, GitAuthorizationState } from './git.ts'

/** What only a hosted backend answers. */
export interface HostedCalls {
  'POST /api/auth/naver/complete-consent': {
    for: 'ANYONE'
    body: SignupConsentBody
    answer: CurrentUser
  }
  'POST /api/workspaces/:workspaceId/git-automation/authorize': {
    for: 'ADMIN'
    body: { readonly repositoryUrl: string }
    answer: GitAuthorizationAttempt
  }
  'GET /api/workspaces/:workspaceId/git-automation/authorizations/:attempt': {
    for: 'ADMIN'
    answer: GitAuthorizationState
  }
}
