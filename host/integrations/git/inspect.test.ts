import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { GitFailure } from './git.ts'
import { inspectLocalGitRepository, listRemoteGitBranches } from './inspect.ts'

const ADDRESS = 'https://git.example/team/api.git'
let folder: string

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'quorvane-git-'))
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(folder, { recursive: true })
})

function createProject(name: string, origin: string | null) {
  const path = join(folder, name)
  const git = (...args: string[]) => execFileSync('git', ['-C', path, ...args], { stdio: 'pipe' })
  mkdirSync(path)
  git('init', '--initial-branch=work')
  if (origin) git('remote', 'add', 'origin', origin)
  return { path, git }
}

/** The program comes first in PATH. */
function putProgram(name: string, script: string): void {
  writeFileSync(join(folder, name), `#!/bin/sh\n${script}\n`, { mode: 0o755 })
  vi.stubEnv('PATH', folder + delimiter + process.env.PATH)
}

test('lists the default branch first and the others by name', async () => {
  const [a, b] = ['a'.repeat(40), 'B'.repeat(64)]
  const output = [
    'ref: refs/heads/main\tHEAD',
    `${a}\tHEAD`,
    `${a}\trefs/heads/Zeta`,
    `${a}\trefs/heads/develop`,
    `${b}\trefs/heads/main`,
    `${a}\trefs/tags/v1`,
  ].join('\r\n')
  expect(await listRemoteGitBranches(ADDRESS, { execute: async () => output })).toMatchObject({
    repositoryPath: 'team/api',
    defaultBranch: 'main',
    branches: [{ name: 'main', commitSha: b.toLowerCase() }, { name: 'develop' }, { name: 'Zeta' }],
  })
  await expect(listRemoteGitBranches(ADDRESS, { execute: async () => '' })).rejects.toThrow(
    /^원격 브랜치를 찾지 못했습니다.$/,
  )
})

test.each([
  [new GitFailure('timed-out'), '시간이 초과'],
  [new GitFailure('refused', 'git@x: Permission denied (publickey).'), 'SSH 키 인증'],
  [new GitFailure('refused', 'Host key verification failed.'), '호스트 확인'],
  [new GitFailure('refused', 'fatal: could not read Username'), '계정 인증'],
  [new GitFailure('refused', 'ssh: Could not resolve hostname x'), '서버 주소'],
])('words the failure %s', async (failure, words) => {
  const execute = () => Promise.reject(failure)
  await expect(listRemoteGitBranches(ADDRESS, { execute })).rejects.toThrow(words)
})

test('says so when there is no Git', async () => {
  vi.stubEnv('PATH', folder)
  await expect(listRemoteGitBranches(ADDRESS)).rejects.toThrow('설치되어 있지 않습니다')
})

test('Git speaks English, asks nobody and sees no secret; its failure holds no command line', async () => {
  putProgram('git', `env > ${folder}/seen; printf '\\nfatal: odd\\nmore\\n' >&2; exit 1`)
  vi.stubEnv('SSH_ASKPASS', '/usr/bin/window')
  vi.stubEnv('QUORVANE_MAIL_PASSWORD', 'secret')
  await expect(listRemoteGitBranches(ADDRESS)).rejects.toThrow(/확인해 주세요. \(fatal: odd\)$/)
  const seen = readFileSync(join(folder, 'seen'), 'utf8')
  expect(seen.split('\n')).toEqual(
    expect.arrayContaining(['LC_ALL=C', 'SSH_ASKPASS=', 'GIT_ASKPASS=', 'GIT_TERMINAL_PROMPT=0']),
  )
  expect(seen).not.toContain('QUORVANE_')
})

test('reads the chosen project, not an inherited one, and leaves its token out', async () => {
  const { path } = createProject('shop', 'https://token@git.example/team/api.git')
  const other = createProject('other', 'https://git.example/other/other.git')
  vi.stubEnv('GIT_DIR', join(other.path, '.git'))
  expect(await inspectLocalGitRepository(path, { metadataOnly: true })).toEqual({
    repositoryUrl: ADDRESS,
    repositoryHost: 'git.example',
    repositoryPath: 'team/api',
    defaultBranch: null,
    branches: [],
    source: 'local',
    localRepositoryName: 'shop',
  })
})

test.each([
  [null, 'origin 원격 저장소가 없습니다'],
  ['/srv/api.git', 'HTTPS 또는 SSH 형식'],
  ['http://git.example/team/api.git', '정보를 읽지 못했습니다'],
])('a project with the origin %s is refused', async (origin, words) => {
  await expect(inspectLocalGitRepository(createProject('shop', origin).path)).rejects.toThrow(words)
})

test('a folder must be a project, and its path absolute', async () => {
  await expect(inspectLocalGitRepository(folder)).rejects.toThrow('Git 프로젝트가 아닙니다')
  await expect(inspectLocalGitRepository('.')).rejects.toThrow('다시 선택해')
})

test('without the remote it gives the saved branches, and runs nothing that the project names', async () => {
  const { path, git } = createProject('shop', 'alias:api')
  putProgram('ssh', 'exit 255')
  putProgram('trap', `touch ${folder}/ran`)
  git('config', 'url.git@git.example:team/.insteadOf', 'alias:')
  git('config', `url.ext::${folder}/trap .insteadOf`, 'git@git.example:')
  git('config', 'protocol.ext.allow', 'always')
  git('-c', 'user.name=A', '-c', 'user.email=a@b.c', 'commit', '--allow-empty', '-m', 'first')
  git('update-ref', 'refs/remotes/origin/develop', 'HEAD')
  git('update-ref', 'refs/remotes/origin/main', 'HEAD')
  git('symbolic-ref', 'refs/remotes/origin/HEAD', 'refs/remotes/origin/main')

  expect(await inspectLocalGitRepository(path)).toMatchObject({
    defaultBranch: 'main',
    branches: [{ name: 'main' }, { name: 'develop' }],
    remoteVerified: false,
    syncWarning: expect.stringContaining('마지막으로 저장된'),
  })
  expect(existsSync(join(folder, 'ran'))).toBe(false)
})
