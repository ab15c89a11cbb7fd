import type { Id } from '../../../contract/api/common.ts'

/** What the next question of a workspace is kept under until it is sent. */
export const questionKey = (workspaceId: Id) => `assistant:${workspaceId}`
