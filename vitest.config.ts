import { availableParallelism } from 'node:os'
import { relative } from 'node:path'
import { defineConfig, type Plugin } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'

const nodeMajor = Number.parseInt(process.versions.node, 10)

/** Newer Node.js brings an empty localStorage of its own that would hide the one of jsdom. */
const execArgv = nodeMajor >= 25 ? ['--no-experimental-webstorage'] : []

const forkArgv = [
  // Other tests use the other cores: threads that help with one would only take turns with them.
  '--single-threaded',
  // A test that waits or listens would keep its process alive when the run has been stopped.
  "--import=data:text/javascript,process.once('disconnect',()=>process.kill(process.pid,'SIGKILL'))",
  ...execArgv,
]

const shared = {
  // A busy machine is no fault of what is tested.
  testTimeout: 180_000,
  hookTimeout: 180_000,
  expect: { poll: { timeout: 20_000 } },
  execArgv,
} as const

/** A single worker gets all files at once, and those would share one window. */
const windowForEachFile: Plugin = {
  name: 'window-for-each-file',
  configureVitest({ vitest, project }) {
    if (vitest.config.maxWorkers === 1) project.config.isolate = true
  },
}

/** The files that take longest, by the start of their names: begun last, they would keep everybody waiting. */
const longest = [
  'e2e/workspace/team',
  'e2e/workspace/managing',
  'e2e/site',
  'e2e/workspace/editing',
  'e2e/shareLink',
  'e2e/localAi',
  'e2e/editors/',
  'e2e/screenshots',
  'backend/foreignIds',
  'backend/main',
  'backend/limits',
  'backend/git/jobs',
  'e2e/',
]

class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const place = ({ project, moduleId }: TestSpecification) => {
      // They need nothing built, and leave a core or two to the build and the checks beside them.
      if (project.name === 'dom') return -1
      const name = relative(import.meta.dirname, moduleId)
      const found = longest.findIndex((start) => name.startsWith(start))
      return found === -1 ? longest.length : found
    }
    return files.toSorted((one, other) => place(one) - place(other))
  }
}

export default defineConfig({
  test: {
    // An end-to-end test keeps more than one core busy. Two cores would else mean a single worker.
    maxWorkers: Math.max(2, availableParallelism() - 1),
    sequence: { sequencer: LongestFirst },
    // What the windows of past files leave behind goes with their worker.
    vmMemoryLimit: '1GB',
    projects: [
      {
        test: {
          ...shared,
          name: 'node',
          // Tests start many programs, and that takes far longer from one process that holds all workers.
          pool: 'forks',
          execArgv: forkArgv,
          // One set of modules for all files of a worker: several times faster.
          isolate: false,
          include: ['{contract,host,electron-stand-in,backend,ui,site,demo,scripts}/**/*.test.ts'],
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
          setupFiles: ['e2e/support/awaitBuild.ts'],
          execArgv: forkArgv,
          // What takes seconds takes minutes on a machine that others use, too; each wait has its own limit.
          testTimeout: 600_000,
          hookTimeout: 600_000,
          // Left out, it is a second. As long as every other wait (`WAIT_LIMIT_MS`).
          expect: { poll: { timeout: 90_000 } },
          isolate: false,
        },
      },
    ],
  },
})
