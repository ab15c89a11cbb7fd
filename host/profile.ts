import { accessSync, constants, mkdirSync } from 'node:fs'
import { resolve } from 'node:path'
import type { App } from 'electron'
import { nativeText } from './texts.ts'

interface Profile {
  readonly folder: string
  /** A folder named at the start makes a second, separate user. */
  readonly isIsolated: boolean
}

/** Throws a sentence for the user when nothing could be kept in the folder. */
export function openProfile(
  app: Pick<App, 'getPath' | 'setPath'>,
  argv: readonly string[],
): Profile {
  const start = '--user-data-dir='
  const named = argv.find((argument) => argument.startsWith(start))?.slice(start.length)
  const folder = named === undefined ? app.getPath('userData') : resolve(named)
  try {
    mkdirSync(folder, { recursive: true })
    accessSync(folder, constants.W_OK)
  } catch {
    throw new Error(nativeText('데이터 폴더에 저장할 수 없습니다: {0}', { 0: folder }))
  }
  // Electron takes only a folder that exists.
  if (named !== undefined) app.setPath('userData', folder)
  return { folder, isIsolated: named !== undefined }
}
