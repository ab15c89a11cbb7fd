import { isPlainRecord } from '../isPlainRecord.ts'

/** The reads whose answers may be kept for a moment: documents, drafts, categories and shares. */
const CACHEABLE_PATHS = [
  /^\/api\/(?:documents|drafts|category-drafts)\/\d+(?:\/versions(?:\/\d+)?)?$/,
  /^\/api\/workspaces\/\d+\/(?:documents|categories|drafts|category-drafts|review-drafts|category-review-drafts|dashboard-summary|shared-documents)(?:\/\d+)?(?:\/versions(?:\/\d+)?)?$/,
  /^\/api\/workspaces\/\d+\/(?:shared-documents\/shares|public-links)$/,
  /^\/api\/received-shared-documents(?:\/\d+)?$/,
]

export function isCacheableApiPath(path: string): boolean {
  const [pathname = ''] = path.split('?', 1)
  return CACHEABLE_PATHS.some((form) => form.test(pathname))
}

/** The workspace whose changes make the answer stale; null when any workspace's may. */
export function snapshotWorkspaceId(path: string, answer: unknown): number | null {
  const [, inPath] = /^\/api\/workspaces\/(\d+)\//.exec(path) ?? []
  if (inPath) return Number(inPath)
  return isPlainRecord(answer) && typeof answer.workspaceId === 'number' ? answer.workspaceId : null
}
