import { call } from './load.ts'
import type { SeededWorkspace } from './seed.ts'

const RUNS = 41

/** Median milliseconds of a read in each workspace; they take turns, so that both have the same luck. */
export async function compareReads(
  url: string,
  workspaces: readonly SeededWorkspace[],
  pathIn: (workspace: SeededWorkspace, number: number) => string,
): Promise<number[]> {
  const timed = workspaces.map((workspace) => ({ workspace, times: [] as number[] }))
  for (let run = 0; run < RUNS; run++) {
    for (const { workspace, times } of timed) {
      const begin = performance.now()
      await call(url, { path: pathIn(workspace, run), cookie: workspace.cookies[0] ?? '' })
      times.push(performance.now() - begin)
    }
  }
  return timed.map(({ times }) => times.sort((a, b) => a - b)[RUNS >> 1] ?? 0)
}
