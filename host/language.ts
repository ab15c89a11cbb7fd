import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { App } from 'electron'
import type { AppLanguage } from '../contract/desktop.ts'
import { replacePrivateFile } from './files.ts'
import { setNativeLanguage } from './texts.ts'

interface LanguageControllerOptions {
  readonly app: Pick<App, 'getPath'>
  readonly onChange: (language: AppLanguage) => void
}

export type LanguageController = ReturnType<typeof createDesktopLanguageController>

/** The one language of the application, kept in a file and shared by the menus and every page. */
export function createDesktopLanguageController({ app, onChange }: LanguageControllerOptions) {
  const file = join(app.getPath('userData'), 'app-language.json')
  let language = readLanguage(file)
  let lastSave: Promise<unknown> = Promise.resolve()
  setNativeLanguage(language)
  return { getLanguage: () => language, setLanguage }

  async function setLanguage(next: unknown): Promise<AppLanguage> {
    if (!isLanguage(next)) throw new TypeError('Unsupported app language')
    const save = lastSave.then(() => saveLanguage(next))
    lastSave = save.catch(() => {})
    return await save
  }

  async function saveLanguage(next: AppLanguage): Promise<AppLanguage> {
    await replacePrivateFile(file, `${JSON.stringify({ language: next })}\n`)
    language = next
    setNativeLanguage(next)
    onChange(next)
    return next
  }
}

function readLanguage(file: string): AppLanguage {
  try {
    const content: unknown = JSON.parse(readFileSync(file, 'utf8'))
    const { language } = content as { language?: unknown }
    return isLanguage(language) ? language : 'ko'
  } catch {
    return 'ko'
  }
}

function isLanguage(value: unknown): value is AppLanguage {
  return value === 'ko' || value === 'en'
}
