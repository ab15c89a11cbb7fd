import { describe, expect, it } from 'vitest'
import type { DesktopUpdateStatus } from '../../../contract/desktop.ts'
import { gateOfManifest, gateOfUpdate } from './gateState.ts'

describe('the update gate', () => {
  it.each<[DesktopUpdateStatus, string | undefined, string]>([
    ['current', '0.0.164', 'allowed'],
    ['checking', undefined, 'checking'],
    ['downloading', '0.0.165', 'blocked'],
    ['ready', '0.0.165', 'blocked'],
    ['error', undefined, 'allowed'],
    ['error', '0.0.165', 'blocked'],
    // An outage after a successful check must not lock out an application that is up to date.
    ['error', '0.0.164', 'allowed'],
  ])('host status %s with latest version %s: %s', (status, latestVersion, expected) => {
    const update = { status, currentVersion: '0.0.164', latestVersion }
    expect(gateOfUpdate(update).status).toBe(expected)
  })

  it.each([
    ['0.1.0', 'blocked'],
    ['v0.0.164', 'allowed'],
    ['0.0.99', 'allowed'],
    ['soon', 'allowed'],
    [17, 'allowed'],
  ])('manifest version %s: %s', (latestVersion, expected) => {
    const check = { currentVersion: '0.0.164', manifestUrl: '', manifest: { latestVersion } }
    expect(gateOfManifest(check, 'win32', 'x64').status).toBe(expected)
  })
})
