import type { GitBranch } from '../../../contract/api/git.ts'

export interface BranchListing {
  readonly defaultBranch: string | null
  /** The default branch first, the others by name. */
  readonly branches: readonly GitBranch[]
}

const HEAD_LINE = /^ref:\s+refs\/heads\/(.+?)\s+HEAD$/
const BRANCH_LINE = /^(?<commit>[\da-fA-F]{40,64})\s+refs\/heads\/(?<name>.+)$/
const TRACKING_LINE =
  /^refs\/remotes\/origin\/(?!HEAD\t)(?<name>[^\t]+)\t(?<commit>[\da-fA-F]{40,64})$/

/** Reads what `git ls-remote --symref` prints. */
export function parseGitLsRemoteOutput(output = ''): BranchListing {
  const lines = output.split('\n').map((line) => line.trim())
  const defaultBranch = lines.map((line) => HEAD_LINE.exec(line)?.[1]).findLast(Boolean) ?? null
  return readBranches(lines, BRANCH_LINE, defaultBranch)
}

/** Reads the branches of `origin` as the project saw them last. */
export function parseRemoteTrackingRefs(
  output: string,
  defaultBranch: string | null,
): BranchListing {
  return readBranches(output.split(/\r?\n/), TRACKING_LINE, defaultBranch)
}

function readBranches(
  lines: readonly string[],
  form: RegExp,
  defaultBranch: string | null,
): BranchListing {
  const byName = new Map<string, GitBranch>()
  for (const line of lines) {
    const { name, commit } = form.exec(line)?.groups ?? {}
    if (name && commit) byName.set(name, { name, commitSha: commit.toLowerCase() })
  }
  const rank = ({ name }: GitBranch) => (name === defaultBranch ? 0 : 1)
  const branches = [...byName.values()].sort(
    (one, other) => rank(one) - rank(other) || one.name.localeCompare(other.name),
  )
  return { defaultBranch, branches }
}
