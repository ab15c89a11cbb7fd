/*
 * Opens the system's folder dialog and remembers the folders attached for AI analysis. Attaching
 * stores the path in a map under a fresh random id, and a later lookup turns that id back into the
 * path. The map is held in memory only, so ids don't outlast the process. Choosing a Git project
 * returns the path itself and stores nothing.
 */
import { randomUUID } from 'node:crypto'
import { statSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import type { Dialog, OpenDialogOptions } from 'electron'
import type { LocalAiSourceHandle } from '../../contract/ai.ts'
import { nativeText } from '../texts.ts'
import type { MainWindow } from '../windows/mainWindow.ts'

interface ProjectFolderOptions {
  readonly dialog: Pick<Dialog, 'showOpenDialog'>
  readonly mainWindow: Pick<MainWindow, 'current'>
}

export type ProjectFolders = ReturnType<typeof createProjectFolders>

/** Lets the user choose project folders. Pages know an attached folder by an id, never by its path. */
export function createProjectFolders({ dialog, mainWindow }: ProjectFolderOptions) {
  const attached = new Map<string, string>()
  return { chooseGitProject, attachAiSource, findAiSource }

  function chooseGitProject(): Promise<string | null> {
    return choose(nativeText('Git 프로젝트 폴더 선택'), nativeText('이 프로젝트 선택'))
  }

  async function attachAiSource(): Promise<LocalAiSourceHandle | null> {
    const chosen = await choose(
      nativeText('AI가 분석할 프로젝트 폴더 선택'),
      nativeText('이 프로젝트 첨부'),
    )
    if (chosen === null) return null
    const path = resolve(chosen)
    if (!isFolder(path)) throw new Error(nativeText('선택한 프로젝트 폴더를 열 수 없습니다.'))
    const id = randomUUID()
    attached.set(id, path)
    // A root such as `/` has an empty `basename`, so it gets a general name.
    return { id, name: basename(path) || nativeText('프로젝트'), kind: 'directory' }
  }

  function findAiSource(id: unknown): string {
    const path = typeof id === 'string' ? attached.get(id) : undefined
    // The folder is tested again at each lookup, as it may have been moved or deleted since it was
    // attached.
    if (path === undefined || !isFolder(path)) {
      throw new Error(nativeText('첨부한 프로젝트를 다시 선택해 주세요.'))
    }
    return path
  }

  async function choose(title: string, buttonLabel: string): Promise<string | null> {
    const options: OpenDialogOptions = { title, buttonLabel, properties: ['openDirectory'] }
    // The dialog belongs to the main window if there is one, and otherwise opens on its own.
    const window = mainWindow.current()
    const { canceled, filePaths } = await (window
      ? dialog.showOpenDialog(window, options)
      : dialog.showOpenDialog(options))
    return canceled ? null : (filePaths[0] ?? null)
  }
}

function isFolder(path: string): boolean {
  try {
    // `statSync` follows links, so a link to a folder counts. It throws for a missing path, which
    // then counts as no folder.
    return statSync(path).isDirectory()
  } catch {
    return false
  }
}
