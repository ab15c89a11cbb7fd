import type {
  GitAutomationSummary,
  GitSyncConnection,
  GitSyncJobStatus,
} from '../../../contract/api/git.ts'

const SHA = '8f3c21ab'.padEnd(40, '0')

export const SHOP = {
  id: 3,
  provider: 'GITHUB',
  repositoryPath: 'acme/shop',
  repositoryUrl: 'https://github.com/acme/shop.git',
} as const

export function aConnection(
  status: GitSyncJobStatus,
  { message = '', ...changes }: Partial<GitSyncConnection> & { message?: string } = {},
): GitSyncConnection {
  return {
    id: 5,
    repositoryPath: SHOP.repositoryPath,
    repositoryUrl: SHOP.repositoryUrl,
    branchName: 'main',
    documentSource: 'OPENAPI',
    openapiPath: 'openapi.yaml',
    sourcePath: null,
    apiPathPrefix: null,
    aiProvider: null,
    categoryId: 9,
    categoryName: 'Orders',
    categoryMissing: false,
    automated: true,
    headCommitSha: SHA,
    latestJob: {
      id: 1,
      commitSha: SHA,
      status,
      message,
      createdAt: '2026-03-29T05:12:00Z',
      finishedAt: null,
    },
    ...changes,
  }
}

export function aSummary(...connections: readonly GitSyncConnection[]): GitAutomationSummary {
  return {
    enabled: true,
    githubReady: true,
    bitbucketReady: false,
    canManage: true,
    branchCount: connections.length,
    repositories: [SHOP],
    connections,
  }
}
