import { expect, test } from 'vitest'
import { fileText } from './fileText.ts'

test.each([
  ['UTF-8', 'ec8381eca090', '상점'],
  ['UTF-8 with its mark', 'efbbbfec8381eca090', '상점'],
  ['UTF-8 with a wrong byte', 'ec8381ffeca090', '상\uFFFD점'],
  ['UTF-8 that breaks off inside a letter', 'ec8381eca0', '상\uFFFD'],
  ['ASCII', '7b7d', '{}'],
  ['ASCII with a wrong byte', '649274', 'd\uFFFDt'],
  ['UTF-16', 'fffec1c010c8', '상점'],
  ['UTF-16 the other way round', 'feffc0c1c810', '상점'],
  ['CP949', '7bbbf3c1a17d', '{상점}'],
  ['CP949 in which some letters could be UTF-8', 'c4abc5d7b0edb8ae20c8b8bff8', '카테고리 회원'],
  ['nothing', '', ''],
])('%s', (_, bytes, text) => {
  expect(fileText(Buffer.from(bytes, 'hex'))).toBe(text)
})

test('a large file of no text at all is read, too', () => {
  expect(fileText(new Uint8Array(10_000_000).fill(0xff))).toMatch(/^\uFFFD/)
})
