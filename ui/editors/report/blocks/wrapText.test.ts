import { expect, it } from 'vitest'
import { sans } from '../page/fonts.ts'
import { truncateText } from './textValues.ts'
import { wrapAtMost, wrapText } from './wrapText.ts'

const report = { measure: (text: string) => Array.from(text).length }
const style = sans(10, 500, 'text')

it.each([
  ['', 5, ['']],
  ['a b', 1, ['a', 'b']],
  ['one two three', 7, ['one two', 'three']],
  ['one\r\ntwo', 9, ['one', '', 'two']],
  ['one\n \ntwo', 9, ['one', '', '', 'two']],
  ['  one two', 6, ['  one', 'two']],
  ['a bcdefgh i', 3, ['a', 'bcd', 'efg', 'h i']],
  ['😀😀😀', 2, ['😀😀', '😀']],
  ['ab', 0, ['a', 'b']],
])('wraps %j to %i', (text, width, lines) => {
  expect(wrapText(report, text, width, style)).toEqual(lines)
})

it.each([
  [-0.25, ['a b c', 'defgh', 'i']],
  [0.5, ['a b', 'c', 'def', 'ghi']],
])('goes by the width of the whole line, with a kerning of %d', (kerning, lines) => {
  const kerned = { measure: (text: string) => text.length + kerning * Math.max(0, text.length - 1) }
  expect(wrapText(kerned, 'a b c defghi', 4, style)).toEqual(lines)
})

it.each([
  ['a\nb', 3, ['a', '', 'b']],
  ['a\nb\nc', 3, ['a', 'b', 'c']],
  ['one two three', 2, ['one', 'two…']],
  ['😀'.repeat(11), 2, ['😀😀😀😀😀', '😀😀😀😀…']],
  ['↳ partner', 1, ['↳ pa…']],
])('keeps of %j at most %i lines', (text, most, lines) => {
  expect(wrapAtMost(report, most, text, 5, style)).toEqual(lines)
})

it('cuts a text between its characters', () => {
  expect(['abc', 'abcd', '😀😀😀', 'a😀😀😀'].map((text) => truncateText(text, 3))).toEqual([
    'abc',
    'ab…',
    '😀😀😀',
    'a😀…',
  ])
})
