import { availableParallelism } from 'node:os'
import { defineConfig, type Plugin } from 'vitest/config'

const nodeMajor = Number.parseInt(process.versions.node, 10)

const shared = {
  // A busy machine is no fault of what is tested.
  testTimeout: 180_000,
  hookTimeout: 180_000,
  expect: { poll: { timeout: 20_000 } },
  // Newer Node.js brings an empty localStorage of its own that would hide the one of jsdom.
  execArgv: nodeMajor >= 25 ? ['--no-experimental-webstorage'] : [],
} as const

/** A single worker gets all files at once, and those would share one window. */
const windowForEachFile: Plugin = {
  name: 'window-for-each-file',
  configureVitest({ vitest, project }) {
    if (vitest.config.maxWorkers === 1) project.config.isolate = true
  },
}

export default defineConfig({
  test: {
    // Without a number, two cores would mean a single worker.
    maxWorkers: Math.max(2, availableParallelism() - 1),
    // What the windows of past files leave behind goes with their worker.
    vmMemoryLimit: '1GB',
    projects: [
      {
        test: {
          ...shared,
          name: 'node',
          // Tests start many programs, and that takes far longer from one process that holds all workers.
          pool: 'forks',
          // One set of modules for all files of a worker: several times faster.
          isolate: false,
          include: ['{contract,host,platform,backend,ui,site,demo,scripts}/**/*.test.ts'],
        },
      },
      {
        plugins: [windowForEachFile],
        test: {
          ...shared,
          name: 'dom',
          // Each file has a window of its own: what one leaves on it would fail another, by the luck of their
          // order. This pool loads jsdom itself only once for each worker.
          pool: 'vmThreads',
          include: ['{ui,site,demo}/**/*.test.tsx'],
          environment: 'jsdom',
          setupFiles: ['ui/setup.ts'],
        },
      },
      {
        test: {
          name: 'e2e',
          include: ['e2e/**/*.test.ts'],
          // What takes seconds takes minutes on a machine that others use, too; each wait has its own limit.
          testTimeout: 600_000,
          hookTimeout: 600_000,
          isolate: false,
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
