import { execFile } from 'node:child_process'
import { parse } from 'node:path'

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

export const runGit: RunGit = (args, timeLimitMs) =>
  new Promise((resolve, reject) => {
    const options = {
      // Outside every project, whose settings may name programs.
      cwd: parse(process.execPath).root,
      env: gitEnvironment(),
      timeout: timeLimitMs,
      maxBuffer: MAX_REMOTE_OUTPUT_BYTES,
      windowsHide: true,
    }
    execFile('git', args, options, (error, output, standardError) => {
      if (!error) resolve(output.trim())
      else if (error.code === 'ENOENT') reject(new GitFailure('not-installed'))
      else if (error.killed || error.signal) reject(new GitFailure('timed-out'))
      else reject(new GitFailure('refused', standardError))
    })
  })

function gitEnvironment(): NodeJS.ProcessEnv {
  const inherited = Object.entries(process.env).filter(
    ([name]) => !PROJECT_VARIABLES.has(name) && !name.startsWith('QUORVANE_'),
  )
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
