import { defineConfig } from 'vitest/config'

const nodeMajor = Number.parseInt(process.versions.node, 10)

// One set of modules for all files of a worker: several times faster. ui/setup.ts gives each file fresh ones.
const shared = {
  pool: 'threads',
  isolate: false,
  // A busy machine is no fault of what is tested.
  testTimeout: 30_000,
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
          include: ['{contract,host,platform,backend,ui,site,demo,scripts}/**/*.test.ts'],
        },
      },
      {
        test: {
          ...shared,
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
          testTimeout: 60_000,
          hookTimeout: 60_000,
          isolate: false,
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
