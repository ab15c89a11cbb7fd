import { basename, isAbsolute } from 'node:path'
import type { GitRepositoryInspection } from '../../../contract/desktop.ts'
import { nativeText } from '../../texts.ts'
import { type NormalizedGitRemote, normalizeGitRemoteUrl } from './address.ts'
import { type BranchListing, parseGitLsRemoteOutput, parseRemoteTrackingRefs } from './branches.ts'
import { type RunGit, runGit } from './git.ts'
import { friendlyProjectError, friendlyRemoteError } from './messages.ts'

interface InspectOptions {
  /** Stops after the address of `origin`, and so asks no other computer. */
  readonly metadataOnly?: boolean
  readonly execute?: RunGit
}

type ReadProject = (...args: readonly string[]) => Promise<string>

const REMOTE_TIME_LIMIT_MS = 25_000
const LOCAL_TIME_LIMIT_MS = 10_000

/** Asks a remote repository for its branches. */
export async function listRemoteGitBranches(
  address: unknown,
  { execute = runGit }: Pick<InspectOptions, 'execute'> = {},
): Promise<GitRepositoryInspection> {
  const remote = normalizeGitRemoteUrl(address)
  const listing = await askRemote(remote.url, execute).catch((failure) => {
    throw new Error(friendlyRemoteError(failure))
  })
  if (listing.branches.length === 0) throw noBranches()
  return { ...describeRemote(remote), ...listing }
}

/** Reads where a project on this computer comes from. */
export async function inspectLocalGitRepository(
  folder: unknown,
  { metadataOnly = false, execute = runGit }: InspectOptions = {},
): Promise<GitRepositoryInspection> {
  if (typeof folder !== 'string' || !isAbsolute(folder)) {
    throw new Error(nativeText('Git 프로젝트 폴더를 다시 선택해 주세요.'))
  }
  const read: ReadProject = (...args) => execute(['-C', folder, ...args], LOCAL_TIME_LIMIT_MS)
  try {
    const topFolder = await read('rev-parse', '--show-toplevel')
    const origin = await read('remote', 'get-url', 'origin')
    return {
      ...describeRemote(normalizeGitRemoteUrl(origin, { allowHttpsUsername: true })),
      source: 'local',
      localRepositoryName: basename(topFolder),
      ...(metadataOnly
        ? { defaultBranch: null, branches: [] }
        : await readOriginBranches(origin, read, execute)),
    }
  } catch (failure) {
    throw new Error(friendlyProjectError(failure))
  }
}

/** From the remote, or, when that does not answer, as the project saw them last. */
async function readOriginBranches(origin: string, read: ReadProject, execute: RunGit) {
  const checkedOut = await read('branch', '--show-current')
  const originHead = await read(
    'symbolic-ref',
    '--quiet',
    '--short',
    'refs/remotes/origin/HEAD',
  ).catch(() => '')
  const cachedDefault = originHead.replace(/^origin\//, '') || checkedOut || null
  try {
    const { defaultBranch, branches } = await askRemote(origin, execute)
    if (branches.length === 0) throw noBranches()
    return { defaultBranch: defaultBranch ?? cachedDefault, branches, remoteVerified: true }
  } catch (failure) {
    const refs = await read(
      'for-each-ref',
      '--format=%(refname)%09%(objectname)',
      'refs/remotes/origin',
    )
    const cached = parseRemoteTrackingRefs(refs, cachedDefault)
    if (cached.branches.length === 0) throw failure
    const syncWarning = nativeText(
      '원격 인증을 확인하지 못해 이 PC에 마지막으로 저장된 origin 브랜치를 표시합니다. 로컬 전용 브랜치와 Push 전 커밋은 포함되지 않습니다.',
    )
    return { ...cached, remoteVerified: false, syncWarning }
  }
}

/** Never from inside a project: its settings could name a program for Git to run. */
async function askRemote(address: string, execute: RunGit): Promise<BranchListing> {
  const listing = ['ls-remote', '--symref', address, 'HEAD', 'refs/heads/*']
  return parseGitLsRemoteOutput(
    await execute(['-c', 'credential.interactive=never', ...listing], REMOTE_TIME_LIMIT_MS),
  )
}

function describeRemote({ url, host, repositoryPath }: NormalizedGitRemote) {
  return { repositoryUrl: url, repositoryHost: host, repositoryPath }
}

function noBranches(): Error {
  return new Error(nativeText('원격 브랜치를 찾지 못했습니다.'))
}
