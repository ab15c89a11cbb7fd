import { expect, it } from 'vitest'
import { socialProviderForEmail } from './socialProviders.ts'

it.each([
  ['  Min@GMail.com ', 'google'],
  ['min@naver.com', 'naver'],
  ['min@gmail.com@partner.example', 'google'],
  ['min@mail.naver.com', null],
  ['min', null],
  [undefined, null],
])('the provider of %j is %j', (email, expected) => {
  expect(socialProviderForEmail(email)).toBe(expected)
})
