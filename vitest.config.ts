import { defineConfig } from 'vitest/config'

const nodeMajor = Number.parseInt(process.versions.node, 10)

const shared = {
  pool: 'threads',
  // A busy machine is no fault of what is tested.
  testTimeout: 180_000,
  hookTimeout: 180_000,
  expect: { poll: { timeout: 20_000 } },
  // Newer Node.js brings an empty localStorage of its own that would hide the one of jsdom.
  execArgv: nodeMajor >= 25 ? ['--no-experimental-webstorage'] : [],
} as const

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          ...shared,
          name: 'node',
          // One set of modules for all files of a worker: several times faster.
          isolate: false,
          include: ['{contract,host,platform,backend,ui,site,demo,scripts}/**/*.test.ts'],
        },
      },
      {
        test: {
          ...shared,
          // Each file has a window of its own: what one leaves on it would fail another, by the luck of their order.
          name: 'dom',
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
