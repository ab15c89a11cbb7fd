/*
 * Checks that unsent texts belong to their author across sessions, and that a field tells
 * "emptied" from "not touched yet".
 */
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { beginSession } from '../session/currentUser.ts'
import { aUser } from '../testing/records.ts'
import { hasUnsentText, keepUnsentText, readUnsentText, useUnsentText } from './unsentTexts.ts'

afterEach(cleanup)

it('waits for its author while the session has ended, and never shows to another user', () => {
  beginSession(aUser(1))
  keepUnsentText('draft:1', 'for the reviewers')
  beginSession(null)
  expect([readUnsentText('draft:1'), hasUnsentText()]).toEqual(['for the reviewers', true])
  beginSession(aUser(1))
  expect(readUnsentText('draft:1')).toBe('for the reviewers')
  // The first read as user 2 drops the texts, so user 1 finds nothing on coming back.
  for (const id of [2, 1]) {
    beginSession(aUser(id))
    expect([readUnsentText('draft:1'), hasUnsentText()]).toEqual(['', false])
  }
})

it('leaves an emptied field empty, and begins the next one anew', () => {
  const open = () => renderHook(() => useUnsentText('draft:1', 'the last memo')).result
  const field = open()
  expect(field.current[0]).toBe('the last memo')
  act(() => field.current[1](''))
  // Nothing is kept for an emptied field; only its own state remembers the emptying, so a newly
  // mounted field begins with the memo again.
  expect([field.current[0], open().current[0]]).toEqual(['', 'the last memo'])
})
