import { readdirSync, readFileSync } from 'node:fs'
import { afterEach, expect, test } from 'vitest'
import { ENDPOINT_TEST_FAILURES } from '../contract/api/endpointTestFailure.ts'
import english from './locales/en.json' with { type: 'json' }
import { nativeText, setNativeLanguage } from './texts.ts'

afterEach(() => setNativeLanguage('ko'))

test('placeholders are filled in both languages, and one without a value stays', () => {
  const source = '{0} 헤더는 앱에서 직접 설정할 수 없습니다.'
  expect(nativeText(source, { 0: 'Host' })).toBe('Host 헤더는 앱에서 직접 설정할 수 없습니다.')
  setNativeLanguage('en')
  expect(nativeText(source, { 0: 'Host' })).toBe(
    "The Host header can't be set directly in the app.",
  )
  expect(nativeText(source, { 0: null })).toBe("The  header can't be set directly in the app.")
  expect(nativeText(source)).toBe("The {0} header can't be set directly in the app.")
  expect(nativeText('한국어')).toBe('한국어')
})

test('every Korean text of the host has its English text', () => {
  const folder = import.meta.dirname
  const sources = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    // Prompts are read by a model, and are Korean in both languages.
    .filter((name) => !name.includes('prompts'))
    .flatMap((name) => readFileSync(`${folder}/${name}`, 'utf8').match(/'[^'\n]*[가-힣][^'\n]*'/g))
    .filter((literal) => literal !== null)
    .map((literal) => literal.slice(1, -1).replaceAll('\\n', '\n'))
  expect(sources.length).toBeGreaterThan(30)
  const fixed = ['한국어']
  const texts = [...sources, ...Object.values(ENDPOINT_TEST_FAILURES)]
  expect(texts.filter((text) => !(text in english) && !fixed.includes(text))).toEqual([])
})
