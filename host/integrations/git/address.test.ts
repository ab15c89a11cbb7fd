import { expect, test } from 'vitest'
import { normalizeGitRemoteUrl } from './address.ts'

const ofLength = (length: number) => 'https://git.example/team/'.padEnd(length, 'a')

test.each([
  [' https://Git.Example/Team/Api.GIT ', 'https://git.example/Team/Api.GIT', 'Team/Api'],
  ['Git@Git.Example:Team/Api.git/', 'Git@git.example:Team/Api.git/', 'Team/Api'],
  ['ssh://git@Git.Example:22/a/b/c', 'ssh://git.example:22/a/b/c', 'a/b/c'],
  ['https://git.example/%ED%8C%80/api', 'https://git.example/%ED%8C%80/api', '팀/api'],
])('%s is taken', (address, url, repositoryPath) => {
  expect(normalizeGitRemoteUrl(address)).toEqual({
    url,
    host: 'git.example',
    repositoryPath,
    repositoryKey: `git.example/${repositoryPath.toLowerCase()}`,
  })
})

test.each([
  [7, '주소를 입력해'],
  ['  ', 'Git 저장소 주소를 확인해'],
  ['-oProxyCommand=x@a.b:c/d', 'Git 저장소 주소를 확인해'],
  ['https://git.example/a/b\nc', 'Git 저장소 주소를 확인해'],
  ['https://git.example/a/%zz', 'Git 저장소 주소를 확인해'],
  ['git@localhost:a/b', 'SSH 저장소 주소를 확인해'],
  ['git@git.example:a/b?c', 'SSH 저장소 주소를 확인해'],
  ['/home/me/api', 'HTTPS 또는 SSH 형식'],
  ['ext::sh -c id', '보안을 위해'],
  ['https://me:secret@git.example/a/b', '비밀번호'],
  ['https://git.example/a/b#c', '해시'],
  ['https://me@git.example/a/b', '자격 증명 관리자'],
  ['https://git.example/api.git', '소유자'],
  ['git@git.example:a/../b', '소유자'],
])('%j is refused', (address, words) => {
  expect(() => normalizeGitRemoteUrl(address)).toThrow(words)
})

test('an address has at most 1,000 characters', () => {
  expect(normalizeGitRemoteUrl(ofLength(1000)).url).toHaveLength(1000)
  expect(() => normalizeGitRemoteUrl(ofLength(1001))).toThrow('확인해')
})
