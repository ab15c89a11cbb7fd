import { createTestServer } from './server.ts'

export type EmptyTeam = Awaited<ReturnType<typeof createEmptyTeam>>

/** An administrator and a worker whose workspace holds nothing yet. */
export async function createEmptyTeam() {
  const server = createTestServer()
  const [admin, worker] = [await server.person('admin'), await server.person('worker')]
  const id = await server.team({ [admin.id]: 'ADMIN', [worker.id]: 'WORKER' })
  return { server, admin, worker, workspace: `/api/workspaces/${id}` }
}
