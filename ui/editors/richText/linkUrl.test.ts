import { expect, it } from 'vitest'
import { becomesLink, isValidLinkUrl, normalizeLinkUrl, showsUrl } from './linkUrl.ts'

it.each([
  ['  ', '', false],
  [' HTTP://a.example ', 'HTTP://a.example', true],
  ['a.example/docs', 'https://a.example/docs', true],
  ['//a.example', 'https://a.example', true],
  ['kim@a.example', 'mailto:kim@a.example', true],
  ['example.com/@team', 'https://example.com/@team', true],
  ['tel:02-1234', 'tel:02-1234', true],
  ['tel:  ', 'tel:', false],
  ['mailto:kim', 'mailto:kim', false],
  ['https://', 'https://', false],
  ['javascript:alert(1)', 'https://javascript:alert(1)', false],
])('"%s" is stored as "%s", valid: %s', (typed, url, isValid) => {
  expect([normalizeLinkUrl(typed), isValidLinkUrl(url)]).toEqual([url, isValid])
})

it.each([
  ['https://a.example', true],
  ['https://a.example을', false],
  ['https://a.example/을', false],
  ['https://a.example이나', false],
  ['https://a.example/docs에서', false],
  ['https://a.example/docs에서는', false],
  ['https://a.example/문서', true],
  ['https://a.example/API문서', true],
])('"%s" becomes a link: %s', (word, expected) => {
  expect(becomesLink(word)).toBe(expected)
})

it.each([
  ['www.A.example/x', 'http://www.a.example/x', true],
  ['https://a.example/가이…', 'https://a.example/%EA%B0%80%EC%9D%B4%EB%93%9C', true],
  ['kim@a.example', 'mailto:kim@a.example?subject=Key', true],
  ['kim@a.example', 'mailto:kim@a.example.b.example', false],
  ['https://a.example/v2', 'https://a.example/v1', false],
  ['https://a.example/x', 'http://a.example/x', false],
  ['https://a.example…', 'https://a.example.b.example/', false],
  ['https://a.example', 'https://a.example@b.example/', false],
  ['https://a.example', 'https://a.example\\@b.example/', false],
  ['https://a.example', '', false],
])('"%s" shows where "%s" leads: %s', (text, url, expected) => {
  expect(showsUrl(text, url)).toBe(expected)
})
