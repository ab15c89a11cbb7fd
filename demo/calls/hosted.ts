/*
 * Refuses the consent and git authorisation calls: each one points to notOffered, so none of them
 * gives an answer.
 */
import type { HostedCalls } from '../../contract/api/hosted.ts'
import { type AnswersTo, notOffered } from './answersTo.ts'

export const hostedCalls: AnswersTo<HostedCalls> = {
  'POST /api/auth/naver/complete-consent': notOffered,
  'POST /api/workspaces/:workspaceId/git-automation/authorize': notOffered,
  'GET /api/workspaces/:workspaceId/git-automation/authorizations/:attempt': notOffered,
}
