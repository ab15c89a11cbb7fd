import { expect, test } from 'vitest'
import { isSameMailbox } from './addresses.ts'

test.each([
  ['min@example.com', 'min@example.com', true],
  ['min@naver.com', 'min@navercorp.com', true],
  ['min@naver.com', 'kim@navercorp.com', false],
  ['min@naver.com', 'min@example.com', false],
])('%s and %s: %s', (invited, username, same) => {
  expect(isSameMailbox(invited, username)).toBe(same)
})
