import type { GitSyncConnection } from '../../../contract/api/git.ts'

/** A server that gives no verdict still shows it by a category without a name. */
export function isGitConnectionCategoryMissing(
  connection: Omit<GitSyncConnection, 'categoryMissing'> & { categoryMissing?: boolean | null },
): boolean {
  const { categoryMissing, automated, categoryId, categoryName } = connection
  return categoryMissing ?? (automated && categoryId !== null && !categoryName)
}

export function hasRunningJob({ latestJob }: GitSyncConnection): boolean {
  return latestJob?.status === 'WAITING' || latestJob?.status === 'RUNNING'
}

/** Its documents follow the pushes. A branch for which they don't may be set up again. */
export function isWorking(connection: GitSyncConnection): boolean {
  const { automated, latestJob } = connection
  return automated && !isGitConnectionCategoryMissing(connection) && latestJob?.status !== 'FAILED'
}

export function isConnectionOf(repositoryPath: string, branchName: string) {
  return (connection: GitSyncConnection) =>
    connection.repositoryPath === repositoryPath && connection.branchName === branchName
}

/** "team/tools/api" is "api" of the owner "team/tools". */
export function splitRepositoryPath(path: string): { owner: string; name: string } {
  const slash = path.lastIndexOf('/')
  return { owner: path.slice(0, Math.max(slash, 0)), name: path.slice(slash + 1) }
}
