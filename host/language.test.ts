import { mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDesktopLanguageController } from './language.ts'
import { getNativeLanguage, setNativeLanguage } from './texts.ts'

let folder: string
let file: string

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'quorvane-language-'))
  file = join(folder, 'app-language.json')
})

afterEach(() => {
  setNativeLanguage('ko')
  rmSync(folder, { recursive: true, force: true })
})

test('the language is saved before it counts, and the last of two quick choices wins', async () => {
  const changes: string[] = []
  const language = open((next) => changes.push(next))
  await Promise.all([language.setLanguage('en'), language.setLanguage('ko')])
  await language.setLanguage('en')
  expect(changes).toEqual(['en', 'ko', 'en'])
  expect(readFileSync(file, 'utf8')).toBe('{"language":"en"}\n')
  expect(statSync(file).mode & 0o777).toBe(0o600)
  expect(open().getLanguage()).toBe('en')
})

test('a save that fails changes nothing, and the next one works', async () => {
  const language = open()
  rmSync(folder, { recursive: true })
  writeFileSync(folder, '')
  await expect(language.setLanguage('en')).rejects.toThrow()
  expect([language.getLanguage(), getNativeLanguage()]).toEqual(['ko', 'ko'])
  rmSync(folder)
  expect(await language.setLanguage('en')).toBe('en')
  await expect(language.setLanguage('de')).rejects.toThrow('Unsupported app language')
})

test.each(['{"language":"de"}', 'null', '{'])('a file holding %s means Korean', (content) => {
  writeFileSync(file, content)
  expect(open().getLanguage()).toBe('ko')
})

function open(onChange: (language: string) => void = () => {}) {
  return createDesktopLanguageController({ app: { getPath: () => folder }, onChange })
}
