import { expect, test } from 'vitest'
import { isAppPage, parseWebUrl } from './urls.ts'

test.each([
  ['https://quorvane.example/docs', true],
  ['http://quorvane.example/docs', false],
  ['https://user:secret@quorvane.example/', false],
  ['https://quorvane.example/\n', false],
  ['javascript:alert(1)', false],
  ['/docs', false],
  [`https://quorvane.example/${'a'.repeat(16384)}`, false],
  [undefined, false],
])('%s is accepted as a web address: %s', (value, accepted) => {
  expect(parseWebUrl(value) !== null).toBe(accepted)
})

test.each([
  ['/', true],
  ['/demo', true],
  ['/apis', true],
  ['/api', false],
  ['/api/documents', false],
  ['/auth', false],
  ['/desktop-auth/callback', false],
  ['/downloads/latest-desktop.json', false],
  ['/blog/first-post', false],
])('%s is a page of the application: %s', (path, expected) => {
  expect(isAppPage(`http://127.0.0.1:8080${path}`, 'http://127.0.0.1:8080')).toBe(expected)
  expect(isAppPage(`http://127.0.0.1:9090${path}`, 'http://127.0.0.1:8080')).toBe(false)
})
