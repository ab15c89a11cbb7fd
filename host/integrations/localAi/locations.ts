import { accessSync, constants, existsSync, statSync } from 'node:fs'
import { homedir } from 'node:os'
import { posix, win32 } from 'node:path'
import type { LocalAiProviderId } from '../../../contract/api/git.ts'
import type { Environment } from '../program.ts'

/** All that is asked of the computer to find a tool on it. */
export interface Computer {
  readonly platform: NodeJS.Platform
  readonly environment: Environment
  readonly userHome: string
  readonly exists: (path: string) => boolean
  readonly isExecutable: (path: string) => boolean
}

export function thisComputer(): Computer {
  const { platform, env: environment } = process
  return { platform, environment, userHome: homedir(), exists: existsSync, isExecutable }
}

/** The provider's command-line tool. */
export function findLocalAiExecutable(
  provider: LocalAiProviderId,
  computer: Computer,
): string | null {
  const endings = computer.platform === 'win32' ? ['.exe', '.cmd', '.bat', ''] : ['']
  // On Windows the desktop application has the command's name, and would open at every check.
  const applications = appCandidates(provider, computer).map((path) => path.toLowerCase())
  const { join } = pathsOf(computer)
  return (
    candidateCommandDirectories(computer)
      .flatMap((folder) => endings.map((ending) => join(folder, provider + ending)))
      .find((path) => !applications.includes(path.toLowerCase()) && computer.isExecutable(path)) ??
    null
  )
}

/** The provider's desktop application. */
export function findLocalAiApp(provider: LocalAiProviderId, computer: Computer): string | null {
  return appCandidates(provider, computer).find(computer.exists) ?? null
}

/** A tool is often a script, and an application started from the desktop has too short a PATH for its `node`. */
export function toolEnvironment(executable: string, computer: Computer): Environment {
  const { dirname, delimiter } = pathsOf(computer)
  const folders = new Set([dirname(executable), ...candidateCommandDirectories(computer)])
  const { Path: _, ...inherited } = computer.environment
  return { ...inherited, PATH: [...folders].join(delimiter), NO_COLOR: '1', TERM: 'dumb' }
}

/** Only absolute ones: any other would lie below the working folder, which may be a stranger's project. */
function candidateCommandDirectories(computer: Computer): string[] {
  const { join, isAbsolute, delimiter } = pathsOf(computer)
  const { PATH, Path, APPDATA = '', LOCALAPPDATA = '' } = computer.environment
  const usual =
    computer.platform === 'win32'
      ? [
          join(APPDATA, 'npm'),
          join(LOCALAPPDATA, 'Programs', 'Codex'),
          join(LOCALAPPDATA, 'Programs', 'Claude'),
        ]
      : [
          join(computer.userHome, '.local', 'bin'),
          join(computer.userHome, '.npm-global', 'bin'),
          '/opt/homebrew/bin',
          '/usr/local/bin',
          '/usr/bin',
        ]
  return [...new Set([...(PATH ?? Path ?? '').split(delimiter), ...usual])].filter(isAbsolute)
}

function appCandidates(provider: LocalAiProviderId, computer: Computer): string[] {
  const { join, isAbsolute } = pathsOf(computer)
  const { LOCALAPPDATA = '', PROGRAMFILES = '' } = computer.environment
  const name = provider === 'codex' ? 'Codex' : 'Claude'
  switch (computer.platform) {
    case 'darwin':
      return ['/', computer.userHome].map((root) => join(root, 'Applications', `${name}.app`))
    case 'win32':
      return [
        ...(provider === 'claude' ? [join(LOCALAPPDATA, 'AnthropicClaude')] : []),
        join(LOCALAPPDATA, 'Programs', name),
        join(PROGRAMFILES, name),
      ]
        .filter(isAbsolute)
        .map((folder) => join(folder, `${name}.exe`))
    default:
      return []
  }
}

function pathsOf({ platform }: Computer) {
  return platform === 'win32' ? win32 : posix
}

function isExecutable(path: string): boolean {
  try {
    accessSync(path, constants.X_OK)
    return statSync(path).isFile()
  } catch {
    return false
  }
}
