import type { DesktopUpdateState } from '../../../contract/desktop.ts'

/** Whether the running version of the desktop application may be used. */
export type UpdateGateState = CheckingGate | BlockedGate | AllowedGate

export interface CheckingGate {
  readonly status: 'checking'
  readonly message: string
}

export interface BlockedGate {
  readonly status: 'blocked'
  readonly message: string
  readonly currentVersion: string
  readonly latestVersion: string
  /** The installer for this platform and processor; empty when there is none. */
  readonly downloadUrl: string
  /** Absent where the host has no update controller. */
  readonly update?: DesktopUpdateState
}

export interface AllowedGate {
  readonly status: 'allowed'
  readonly currentVersion?: string
  readonly latestVersion?: string
}
