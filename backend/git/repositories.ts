import { execFile } from 'node:child_process'
import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import type { GitBranch } from '../../contract/api/git.ts'
import { fileText } from '../../contract/fileText.ts'
import { gitFailure } from './failures.ts'

export interface TreeFile {
  readonly path: string
  readonly objectId: string
}

/**
 * A bare repository of the server's folder. Nothing is cloned or checked out, and nothing that a user typed
 * reaches Git: branches and files are looked up in its lists, and contents are read by object id.
 */
export class Repository {
  readonly #directory: string

  constructor(folder: string | null, path: string) {
    if (folder === null) throw gitFailure('GIT_REPOSITORY_UNAVAILABLE')
    this.#directory = join(folder, path)
  }

  /** The default one first, then by name. */
  async branches(): Promise<GitBranch[]> {
    const listed = await this.#git([
      'for-each-ref',
      '--sort=refname',
      '--sort=-HEAD',
      '--format=%(objectname) %(refname:lstrip=2)',
      'refs/heads/',
    ])
    return [...listed.toString().matchAll(/^([0-9a-f]+) ([^\n]+)/gm)].map(
      ([, commitSha = '', name = '']) => ({ name, commitSha }),
    )
  }

  async headOf(branchName: string): Promise<string> {
    const branch = (await this.branches()).find(({ name }) => name === branchName)
    if (!branch) throw gitFailure('GIT_BRANCH_UNAVAILABLE')
    return branch.commitSha
  }

  /** The first line of a commit's message. */
  async titleOf(commitSha: string): Promise<string> {
    const [commit = ''] = await this.read([commitSha])
    return /\n\n([^\n]*)/.exec(commit)?.[1]?.trim() ?? ''
  }

  /** Without submodules, and without links, whose content is a path. */
  async files(commitSha: string): Promise<TreeFile[]> {
    const listed = await this.#git(['ls-tree', '-r', '-z', commitSha])
    return listed
      .toString()
      .split('\0')
      .flatMap((entry) => {
        const [, objectId, path] = /^100\d{3} blob (\w+)\t(.+)$/s.exec(entry) ?? []
        return objectId && path ? { path, objectId } : []
      })
  }

  /** Whether the commit is still there: Git throws away what no branch leads to. */
  async has(commitSha: string): Promise<boolean> {
    const listed = await this.#git(['cat-file', '--batch-check'], [commitSha])
    return !listed.toString().endsWith(' missing\n')
  }

  /** In bytes, in the order of the ids. */
  async sizes(objectIds: readonly string[]): Promise<number[]> {
    const listed = await this.#git(['cat-file', '--batch-check'], objectIds)
    return listed.toString().split('\n', objectIds.length).map(sizeIn)
  }

  /** The texts, in the order of the ids. */
  async read(objectIds: readonly string[]): Promise<string[]> {
    const output = await this.#git(['cat-file', '--batch'], objectIds)
    let position = 0
    return objectIds.map(() => {
      const begin = output.indexOf('\n', position) + 1
      const end = begin + sizeIn(output.toString('utf8', position, begin))
      position = end + 1
      return fileText(output.subarray(begin, end))
    })
  }

  #git(words: readonly string[], lines: readonly string[] = []): Promise<Buffer> {
    return new Promise((resolve, reject) => {
      const child = execFile(
        'git',
        [`--git-dir=${this.#directory}`, ...words],
        { ...LIMITS, encoding: 'buffer', env: environment(), windowsHide: true },
        (error, output) => {
          if (!error) return resolve(output)
          // What Git says names paths of the server. That it is not installed is for the log.
          reject(error.code === 'ENOENT' ? error : gitFailure('GIT_REPOSITORY_UNAVAILABLE'))
        },
      )
      // Git may end before it has read everything; its exit status decides.
      child.stdin?.on('error', () => {}).end(lines.map((line) => `${line}\n`).join(''))
    })
  }
}

const LIMITS = { timeout: 20_000, maxBuffer: 128 * 1024 * 1024 }

/** None of the server's secrets, and none of its user's Git settings. */
function environment() {
  return {
    PATH: process.env.PATH,
    SystemRoot: process.env.SystemRoot,
    GIT_CONFIG_NOSYSTEM: '1',
    GIT_NO_REPLACE_OBJECTS: '1',
    // Else Git fetches a missing object, with programs that the repository's settings name.
    GIT_NO_LAZY_FETCH: '1',
    GIT_ALLOW_PROTOCOL: '',
  }
}

/** From "id type size"; an object that is not there has "id missing". */
function sizeIn(header: string): number {
  const size = Number.parseInt(header.split(' ')[2] ?? '', 10)
  if (Number.isNaN(size)) throw gitFailure('GIT_REPOSITORY_UNAVAILABLE')
  return size
}

const MOST_SEGMENTS = 5

/** The names of the bare repositories below a folder, such as "acme/shop.git". No link is followed. */
export async function findRepositories(folder: string, segments: string[] = []): Promise<string[]> {
  const entries = await readdir(join(folder, ...segments), { withFileTypes: true }).catch(() => [])
  const has = (name: string) => entries.some((entry) => entry.name === name)
  if (['HEAD', 'objects', 'refs'].every(has)) return segments.length > 0 ? [segments.join('/')] : []
  const isWorkingCopy = segments.length > 0 && has('.git')
  if (isWorkingCopy || segments.length === MOST_SEGMENTS) return []
  const below = entries
    .filter((entry) => entry.isDirectory() && !entry.name.startsWith('.'))
    .map(({ name }) => findRepositories(folder, [...segments, name]))
  return (await Promise.all(below)).flat().sort()
}
