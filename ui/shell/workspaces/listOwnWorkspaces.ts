import type { Workspace } from '../../../contract/api/workspaces.ts'
import { createWorkspace, listWorkspaces } from '../../core/api/workspaces.ts'

interface OwnWorkspaces {
  readonly workspaces: readonly Workspace[]
  /** The first workspace, made for a user who had none. */
  readonly created: Workspace | null
}

const creations = new Map<number, Promise<Workspace>>()

/** The user's workspaces as the server has them now; who has none gets a first personal one. */
export async function listOwnWorkspaces(
  userId: number,
  signal?: AbortSignal,
): Promise<OwnWorkspaces> {
  const workspaces = await listWorkspaces({ signal })
  if (workspaces.length > 0) return { workspaces, created: null }
  const created = await createFirstWorkspace(userId)
  return { workspaces: [created], created }
}

/** Several loads may find the list empty at the same moment; they share one creation. */
function createFirstWorkspace(userId: number): Promise<Workspace> {
  const running = creations.get(userId)
  if (running !== undefined) return running
  // The name is the user's own from now on, so it is never translated.
  const creation = createWorkspace({ name: '개인 워크스페이스', scope: 'PERSONAL' }).finally(() =>
    creations.delete(userId),
  )
  creations.set(userId, creation)
  return creation
}
