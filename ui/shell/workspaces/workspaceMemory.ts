import { readStoredText, writeStoredText } from '../../core/storage.ts'

/** The one key that all users of the device shared before each got their own. */
const SHARED_ACTIVE_KEY = 'lumidrift-active-workspace-id'

export function readActiveWorkspaceId(userId: number): number | null {
  const own = readStoredText(activeKey(userId))
  return toId(own ?? readStoredText(SHARED_ACTIVE_KEY))
}

export function writeActiveWorkspaceId(userId: number, workspaceId: number | null): void {
  writeStoredText(activeKey(userId), workspaceId === null ? null : String(workspaceId))
  writeStoredText(SHARED_ACTIVE_KEY, null)
}

export function readDefaultWorkspaceId(userId: number): number | null {
  return toId(readStoredText(defaultKey(userId)))
}

export function writeDefaultWorkspaceId(userId: number, workspaceId: number | null): void {
  writeStoredText(defaultKey(userId), workspaceId === null ? null : String(workspaceId))
}

function activeKey(userId: number): string {
  return `lumidrift-user-active-workspace-id:${userId}`
}

function defaultKey(userId: number): string {
  return `lumidrift-user-default-workspace-id:${userId}`
}

function toId(text: string | null): number | null {
  return text !== null && /^\d+$/.test(text) ? Number(text) : null
}
