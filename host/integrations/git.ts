import type { GitRepositoryInspection } from '../../contract/desktop.ts'
import { nativeText } from '../texts.ts'

/** Asks a remote repository for its branches. */
export async function listRemoteGitBranches(_url: unknown): Promise<GitRepositoryInspection> {
  throw new Error(nativeText('이 버전에서는 아직 제공하지 않는 기능입니다.'))
}

/** Reads where a project on this computer comes from. */
export async function inspectLocalGitRepository(
  _folder: string,
  _options: { readonly metadataOnly: boolean },
): Promise<GitRepositoryInspection> {
  throw new Error(nativeText('이 버전에서는 아직 제공하지 않는 기능입니다.'))
}
