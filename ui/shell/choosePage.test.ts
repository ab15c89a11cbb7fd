/*
 * Checks which page wins for an address under given facts. Each address goes through the real
 * readRoute first, so the rows cover route parsing and page choice together. They start from a
 * signed-out visitor or a signed-in user and override single facts, which shows what tips the
 * choice.
 */
import { expect, it } from 'vitest'
import { readRoute } from '../../contract/routes/readRoute.ts'
import { choosePage } from './choosePage.ts'

const visitor = {
  gate: { status: 'allowed' },
  isSignedIn: false,
  invitation: { hasContent: false, wantsEmailSignIn: false },
  wantsReceivedShareSignIn: false,
} as const
const user = { ...visitor, isSignedIn: true }
const invited = { hasContent: true, wantsEmailSignIn: false }
const byEmail = { hasContent: true, wantsEmailSignIn: true }
/**
 * Any status but 'allowed' would do; its row expects the update page to win even over a legal
 * page.
 */
const checking = { status: 'checking', message: '' } as const

it.each([
  ['/', user, 'frame'],
  ['/', visitor, 'sign-in'],
  ['/legal/terms', { ...user, gate: checking }, 'required-update'],
  ['/legal/terms', user, 'legal'],
  ['/api-public-link', visitor, 'topic'],
  ['/api-public-link', user, 'frame'],
  ['/demo', visitor, 'sign-in'],
  ['/invite/token-1', visitor, 'invitation'],
  ['/invite/token-1', { ...visitor, invitation: byEmail }, 'sign-in'],
  ['/invite/token-1', { ...user, invitation: byEmail }, 'invitation'],
  ['/invite/token-1', { ...user, invitation: invited }, 'invitation'],
  ['/invite/token-1', user, 'frame'],
  ['/#/received-shared?email=a@example.com', visitor, 'received-share'],
  ['/#/received-shared?email=a@example.com', user, 'frame'],
  [
    '/#/received-shared?email=a@example.com',
    { ...visitor, wantsReceivedShareSignIn: true },
    'sign-in',
  ],
])('%s', (address, facts, page) => {
  // URL needs a base to parse the bare paths of the rows; only the path, query and hash differ
  // between them.
  const route = readRoute(new URL(address, 'https://app.example'))
  expect(choosePage({ ...facts, route })).toBe(page)
})
