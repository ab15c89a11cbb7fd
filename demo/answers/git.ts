import type { GitAutomationSummary } from '../../contract/api/git.ts'
import { findDemoCategory } from '../store.ts'
import { CATEGORY, COMMIT_SHA, OPENAPI_PATH, TIME } from '../story/names.ts'
import { demoCategorySummary } from './categories.ts'

const repositoryPath = 'quorvane/commerce-api'
const REPOSITORY = { repositoryPath, repositoryUrl: `https://github.com/${repositoryPath}.git` }

export function demoGitAutomationSummary(): GitAutomationSummary {
  const category = demoCategorySummary(findDemoCategory(CATEGORY.partner))
  return {
    enabled: true,
    githubReady: true,
    bitbucketReady: false,
    canManage: false,
    branchCount: 1,
    repositories: [{ id: 9751, provider: 'GITHUB', ...REPOSITORY }],
    connections: [
      {
        id: 9761,
        ...REPOSITORY,
        branchName: 'main',
        documentSource: 'OPENAPI',
        openapiPath: OPENAPI_PATH,
        sourcePath: null,
        apiPathPrefix: null,
        aiProvider: null,
        categoryId: category.id,
        categoryName: category.name,
        categoryMissing: false,
        automated: true,
        headCommitSha: COMMIT_SHA,
        latestJob: {
          id: 9771,
          commitSha: COMMIT_SHA,
          status: 'DONE',
          message: `내부 문서 ${category.documentCount}개 확인 · 변경 1 · 검토 요청 1`,
          createdAt: TIME.gitSync,
          finishedAt: '2026-10-29T06:42:18Z',
        },
      },
    ],
  }
}
