import type { GitBranch } from './api/git.ts'

export type AppLanguage = 'ko' | 'en'

export interface DesktopWindowState {
  readonly maximized: boolean
  readonly fullscreen: boolean
  readonly focused: boolean
}

export type DesktopWindowCommand = 'minimize' | 'toggle-maximize' | 'close'

export interface DesktopStartupState {
  readonly supported: boolean
  readonly enabled: boolean
  readonly needsApproval: boolean
}

export interface DesktopNotificationPayload {
  readonly userId: number
  readonly notificationId: number
  /** A new revision of the same notification is shown again. */
  readonly revision: string
  readonly title: string
  readonly body: string
}

export interface DesktopNotificationSelection {
  readonly userId: number
  readonly notificationId: number
}

export type DesktopUpdateStatus =
  'checking' | 'current' | 'downloading' | 'ready' | 'installing' | 'error'

export type DesktopUpdateMode = 'automatic' | 'installer'

export interface DesktopUpdateState {
  readonly status: DesktopUpdateStatus
  readonly currentVersion: string
  readonly latestVersion?: string
  readonly mode?: DesktopUpdateMode
  readonly downloadUrl?: string
  readonly percent?: number
  readonly message?: string
}

export interface DesktopVersionCheck {
  readonly currentVersion: string
  readonly manifestUrl: string
  /** The parsed document, unchecked. */
  readonly manifest: unknown
}

/** Why a session ends: by its user, or because the backend no longer knows it. */
export type DesktopSessionEnd = 'signed-out' | 'refused'

export interface DeveloperToolsRequest {
  readonly tab: 'json' | 'sql'
}

export interface DesktopSocialAuthToken {
  readonly token: string
  /** Of the sign-in that this answers; empty when the address named none. */
  readonly requestId: string
}

export interface GitRepositoryInspection {
  readonly repositoryUrl: string
  readonly repositoryHost: string
  readonly repositoryPath: string
  readonly defaultBranch: string | null
  readonly branches: readonly GitBranch[]
  /** Only for a project on this computer, like the members below. */
  readonly source?: 'local'
  readonly localRepositoryName?: string
  readonly remoteVerified?: boolean
  readonly syncWarning?: string
}
