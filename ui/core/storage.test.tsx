import { expect, it } from 'vitest'
import { readStoredJson, writeStoredJson } from './storage.ts'

it('tells whether a write worked, and keeps what was there when the storage is full', () => {
  expect(writeStoredJson('a', 'short')).toBe(true)
  expect(writeStoredJson('a', 'long'.repeat(2_000_000))).toBe(false)
  expect(readStoredJson('a')).toBe('short')
})
