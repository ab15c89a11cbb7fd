import { createTestServer } from './server.ts'

export type EmptyTeam = Awaited<ReturnType<typeof createEmptyTeam>>

/** An administrator and a worker whose workspace holds nothing yet. */
export async function createEmptyTeam() {
  const server = createTestServer()
  const [admin, worker] = [await server.person('admin'), await server.person('worker')]
  const id = await server.team({ [admin.id]: 'ADMIN', [worker.id]: 'WORKER' })
  const moveTo = async (categoryId: number, ...documentIds: readonly number[]) => {
    const target = { categoryId, targetIndex: 0, expectedLatestVersionNumber: 1 }
    for (const id of documentIds) await admin.put(`/api/documents/${id}/move`, target)
  }
  return { server, admin, worker, workspace: `/api/workspaces/${id}`, moveTo }
}
