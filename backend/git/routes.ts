import { z } from 'zod'
import type { Id } from '../../contract/api/common.ts'
import type { GitBranchList } from '../../contract/api/git.ts'
import type { Services } from '../base/services.ts'
import { saveCategory } from '../categories/rules.ts'
import type { Reader } from '../database/database.ts'
import { member } from '../http/access.ts'
import { name } from '../http/input.ts'
import { route } from '../http/route.ts'
import { gitManager, mayManage, onConnection } from './access.ts'
import { applyAnalysis, previewAnalysis, readAnalysis, readAnalysisSource } from './analysis.ts'
import { gitFailure } from './failures.ts'
import { analysisBody, connectBody } from './input.ts'
import { addJob } from './jobs.ts'
import { listRepositories } from './queries.ts'
import { Repository } from './repositories.ts'
import { connect, disconnect, requireConnectable, requireFollowed, revoke } from './rules.ts'
import { selectSources } from './sources.ts'
import { readSpecificationAt } from './specification.ts'
import { writeSummary } from './summary.ts'

const GIT = '/api/workspaces/:workspaceId/git-automation'
const REPOSITORY = `${GIT}/repositories/:repositoryId` as const
const CONNECTION = `${GIT}/connections/:connectionId` as const

export const gitRoutes = [
  route(`GET ${GIT}`, member, (call) =>
    writeSummary(call.database, call.workspace.id, {
      enabled: call.services.outside.gitRepositories !== null,
      // Their sign-in needs a registered application and a public address.
      githubReady: false,
      bitbucketReady: false,
      canManage: mayManage(call.database, call.member.id),
      repositories: listRepositories(call.database),
    }),
  ),

  route(`GET ${REPOSITORY}/branches`, gitManager, {
    answer: async (call): Promise<GitBranchList> => ({
      branches: await openListed(call, call.parameters.repositoryId).branches(),
    }),
  }),
  route(`DELETE ${REPOSITORY}`, gitManager, (call) => {
    requireListed(call.database, call.parameters.repositoryId)
    revoke(call, call.workspace.id, call.parameters.repositoryId)
  }),

  route(`POST ${GIT}/connections`, gitManager, {
    long: 'IMPORT',
    body: connectBody,
    // Tried now, so that a mistake is told beside its input and leaves no connection behind.
    prepare: async (call) => {
      const { repositoryId, branchName, documentSource, path } = call.body
      const repository = openListed(call, repositoryId)
      requireConnectable(call.database, call.workspace.id, call.body)
      const commitSha = await repository.headOf(branchName)
      const read = documentSource === 'OPENAPI' ? readSpecificationAt : selectSources
      await read(repository, commitSha, path)
      return commitSha
    },
    run: (call, commitSha) => connect(call, call.workspace.id, call.body, commitSha),
  }),
  route(`POST ${CONNECTION}/sync`, onConnection, {
    prepare: ({ services, connection }) => {
      const { repositoryPath, branchName } = requireFollowed(connection)
      return new Repository(services.outside.gitRepositories, repositoryPath).headOf(branchName)
    },
    run: (call, commitSha) => addJob(call, requireFollowed(call.connection), commitSha),
  }),
  route(`PATCH ${CONNECTION}/category`, onConnection, {
    body: z.object({ name }),
    run: (call) => {
      const { categoryId } = call.connection
      if (categoryId === null) throw gitFailure('NO_CATEGORY_YET')
      saveCategory(call, categoryId, call.body)
      return { id: categoryId, name: call.body.name }
    },
  }),
  route(`DELETE ${CONNECTION}`, onConnection, (call) => disconnect(call, call.connection)),

  route(`GET ${CONNECTION}/ai-source`, onConnection, { long: true, answer: readAnalysisSource }),
  route(`POST ${CONNECTION}/ai-preview`, onConnection, {
    long: 'IMPORT',
    largeBody: true,
    body: analysisBody,
    answer: previewAnalysis,
  }),
  route(`POST ${CONNECTION}/ai-apply`, onConnection, {
    long: 'IMPORT',
    largeBody: true,
    body: analysisBody,
    prepare: readAnalysis,
    run: applyAnalysis,
  }),
]

function openListed(
  { services, database }: { readonly services: Services; readonly database: Reader },
  repositoryId: Id,
): Repository {
  const { repositoryPath } = requireListed(database, repositoryId)
  return new Repository(services.outside.gitRepositories, repositoryPath)
}

function requireListed(database: Reader, repositoryId: Id) {
  const repository = listRepositories(database).find(({ id }) => id === repositoryId)
  if (!repository) throw gitFailure('REPOSITORY_NOT_FOUND')
  return repository
}
