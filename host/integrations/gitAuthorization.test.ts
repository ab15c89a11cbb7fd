import { expect, test } from 'vitest'
import { isGitAuthorizationUrl } from './gitAuthorization.ts'

const STATE = 'a'.repeat(43)
const REDIRECT = 'https://quorvane.example/api/git/oauth/github/callback'
const authorize = (changes: Record<string, string> = {}) =>
  `https://github.com/login/oauth/authorize?${new URLSearchParams({
    client_id: 'Iv1.0a',
    redirect_uri: REDIRECT,
    state: STATE,
    ...changes,
  })}`

test.each([
  ['https://github.com/apps/quorvane-sync/installations/new?state=1', true],
  ['https://github.com/apps/Quorvane/installations/new', false],
  ['https://github.com/apps/quorvane/installations/new/more', false],
  ['https://bitbucket.org/site/oauth2/authorize?client_id=1', true],
  ['https://bitbucket.org/login', false],
  ['https://github.com.elsewhere.example/apps/a/installations/new', false],
  ['http://github.com/apps/a/installations/new', false],
  [authorize(), true],
  [authorize({ scope: 'repo' }), false],
  [`${authorize()}&state=${STATE}`, false],
  [authorize({ state: 'a'.repeat(42) }), false],
  [authorize({ redirect_uri: `${REDIRECT}?next=1` }), false],
  [authorize({ redirect_uri: 'https://quorvane.example/api/auth' }), false],
])('%s may open: %s', (url, expected) => {
  expect(isGitAuthorizationUrl(url)).toBe(expected)
})
