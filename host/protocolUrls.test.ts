/*
 * Tests how links of the application's own scheme are recognised, and how a token from one is kept
 * until it is cleared by value.
 */
import { expect, test } from 'vitest'
import { createProtocolUrls, isGitAuthReturn, readSocialAuthToken } from './protocolUrls.ts'

const SIGN_IN = 'quorvane://desktop-auth/callback'

// The token may stand anywhere in the query, but exactly once, with 1 to 2048 characters and no
// blank even when encoded. A port, a fragment, a trailing slash or another scheme rules out the
// whole link.
test.each([
  [`${SIGN_IN}?desktopSocialAuthToken=abc`, 'abc'],
  [`${SIGN_IN}?from=google&desktopSocialAuthToken=abc`, 'abc'],
  [`${SIGN_IN}?desktopSocialAuthToken=${'a'.repeat(2048)}`, 'a'.repeat(2048)],
  [`${SIGN_IN}?desktopSocialAuthToken=${'a'.repeat(2049)}`, null],
  [`${SIGN_IN}?desktopSocialAuthToken=a&desktopSocialAuthToken=b`, null],
  [`${SIGN_IN}?desktopSocialAuthToken=`, null],
  [`${SIGN_IN}?desktopSocialAuthToken=a%20b`, null],
  [`${SIGN_IN}?desktopSocialAuthToken=abc#part`, null],
  ['quorvane://desktop-auth:8/callback?desktopSocialAuthToken=abc', null],
  ['quorvane://desktop-auth/callback/?desktopSocialAuthToken=abc', null],
  ['https://desktop-auth/callback?desktopSocialAuthToken=abc', null],
  ['--user-data-dir=/tmp', null],
])('%s carries the token %s', (url, token) => {
  expect(readSocialAuthToken(url)).toBe(token)
})

// The address has to match in full, so even an added query makes it false.
test.each([
  ['quorvane://git-auth/callback', true],
  ['quorvane://git-auth/callback?code=1', false],
  ['quorvane://git-auth/', false],
])('%s returns from a Git provider: %s', (url, expected) => {
  expect(isGitAuthReturn(url)).toBe(expected)
})

test('the newest token waits until a page has used exactly that one', () => {
  const calls: string[] = []
  const urls = createProtocolUrls({
    revealMainWindow: () => calls.push('reveal'),
    onToken: () => calls.push('push'),
  })
  expect(urls.consumeProtocolUrl('https://quorvane.example/')).toBe(false)
  // A return from Git brings the window forward but carries no token, so nothing is pushed.
  expect(urls.consumeProtocolUrl('quorvane://git-auth/callback')).toBe(true)
  expect(calls).toEqual(['reveal'])
  urls.consumeProtocolUrl(`${SIGN_IN}?desktopSocialAuthToken=old`)
  urls.consumeProtocolUrl(`${SIGN_IN}?desktopSocialAuthToken=new&desktopAuthRequestId=r1`)
  // The window is revealed before the token is announced, for each of the two links.
  expect(calls).toEqual(['reveal', 'reveal', 'push', 'reveal', 'push'])
  // The page is done with a token that has been replaced meanwhile, and the newer one must survive
  // that.
  urls.clearToken('old')
  expect(urls.getPendingToken()).toEqual({ token: 'new', requestId: 'r1' })
  urls.clearToken('new')
  expect(urls.getPendingToken()).toBeNull()
})
