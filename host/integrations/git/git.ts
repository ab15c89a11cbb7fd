import { parse } from 'node:path'
import { type Environment, runProgram } from '../program.ts'

/** Runs one Git command and gives its output; fails with a `GitFailure`. */
export type RunGit = (args: readonly string[], timeLimitMs: number) => Promise<string>

/** It holds no command line: an address in one may carry a token. */
export class GitFailure extends Error {
  readonly kind: 'not-installed' | 'timed-out' | 'refused'

  constructor(kind: GitFailure['kind'], standardError = '') {
    super(standardError)
    this.kind = kind
  }
}

const MAX_REMOTE_OUTPUT_BYTES = 4 * 1024 * 1024
const NON_INTERACTIVE_SSH_COMMAND =
  'ssh -o BatchMode=yes -o ConnectTimeout=10 -o NumberOfPasswordPrompts=0'

/** What `git rev-parse --local-env-vars` lists: with one of them Git answers for another project. */
const PROJECT_VARIABLES = new Set([
  'GIT_ALTERNATE_OBJECT_DIRECTORIES',
  'GIT_COMMON_DIR',
  'GIT_CONFIG',
  'GIT_CONFIG_COUNT',
  'GIT_CONFIG_PARAMETERS',
  'GIT_DIR',
  'GIT_GRAFT_FILE',
  'GIT_IMPLICIT_WORK_TREE',
  'GIT_INDEX_FILE',
  'GIT_INTERNAL_SUPER_PREFIX',
  'GIT_NO_REPLACE_OBJECTS',
  'GIT_OBJECT_DIRECTORY',
  'GIT_PREFIX',
  'GIT_REPLACE_REF_BASE',
  'GIT_SHALLOW_FILE',
  'GIT_WORK_TREE',
])

export const runGit: RunGit = async (args, timeLimitMs) => {
  const { ending, code, stdout, stderr } = await runProgram('git', args, {
    // Outside every project, whose settings may name programs.
    cwd: parse(process.execPath).root,
    environment: gitEnvironment(),
    timeoutMs: timeLimitMs,
    maxOutputBytes: MAX_REMOTE_OUTPUT_BYTES,
  }).catch((failure: NodeJS.ErrnoException) => {
    throw new GitFailure(failure.code === 'ENOENT' ? 'not-installed' : 'refused')
  })
  if (ending === 'timed-out' || ending === 'terminated') throw new GitFailure('timed-out')
  if (code !== 0) throw new GitFailure('refused', stderr)
  return stdout.trim()
}

function gitEnvironment(): Environment {
  const inherited = Object.entries(process.env).filter(([name]) => !PROJECT_VARIABLES.has(name))
  return {
    ...Object.fromEntries(inherited),
    // Failures are recognised by their English words.
    LC_ALL: 'C',
    GIT_ALLOW_PROTOCOL: 'https:ssh',
    GIT_OPTIONAL_LOCKS: '0',
    // Nobody is there to answer a question.
    GIT_TERMINAL_PROMPT: '0',
    GIT_ASKPASS: '',
    SSH_ASKPASS: '',
    GIT_SSH_COMMAND: NON_INTERACTIVE_SSH_COMMAND,
  }
}
