import type { Id } from '../../../contract/api/common.ts'
import {
  WORKSPACE_DOCUMENTS_UPDATED_EVENT,
  type WorkspaceDocumentsUpdated,
} from './workspaceEvents.ts'

export const NEWS_KINDS = [
  /** Categories, documents, drafts, and who may do what with them. */
  'workflow',
  /** Requests for review. */
  'review',
  /** Published documents. */
  'published',
  /** What the workspace shares with others. */
  'shares',
  /** What others share with the workspace. */
  'received',
] as const

export type NewsKind = (typeof NEWS_KINDS)[number]

const news = new EventTarget()

/** Tells this window's screens that what they show of the kind may be out of date. */
export function tellWorkspaceNews(workspaceId: Id, kind: NewsKind): void {
  news.dispatchEvent(new Event(`${kind}:${workspaceId}`))
}

/** Listens until the returned function ends it. Screens take `useWorkspaceNews`. */
export function listenToWorkspaceNews(
  workspaceId: Id,
  kind: NewsKind,
  listener: () => void,
): () => void {
  const name = `${kind}:${workspaceId}`
  const onNews = () => listener()
  const onDocumentsUpdated = ({ detail }: CustomEvent<WorkspaceDocumentsUpdated>) => {
    if (kind === 'workflow' && detail.workspaceId === workspaceId) listener()
  }
  news.addEventListener(name, onNews)
  window.addEventListener(WORKSPACE_DOCUMENTS_UPDATED_EVENT, onDocumentsUpdated)
  return () => {
    news.removeEventListener(name, onNews)
    window.removeEventListener(WORKSPACE_DOCUMENTS_UPDATED_EVENT, onDocumentsUpdated)
  }
}
