import { useEffect } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import { isPlainRecord } from '../../core/isPlainRecord.ts'
import { consumePendingSocialAuthBackGuard } from '../../core/session/socialAuthBackGuard.ts'

const GUARD = 'quorvaneSocialAuthBackGuard'
const BASE = 'quorvaneSocialAuthBackGuardBase'
const PROVIDER_HOSTS = ['accounts.google.com', 'nid.naver.com']
const PROVIDER_PATHS = ['/auth/google/callback', '/api/auth/naver/callback']

/** Keeps the browser's "back" from returning to the pages of a social sign-in. */
export function useSocialAuthBackGuard(user: CurrentUser | null): void {
  const realUserId = user && !user.demoMode ? user.id : null

  // biome-ignore lint/correctness/useExhaustiveDependencies: looked at anew whenever somebody has signed in
  useEffect(() => {
    if (consumePendingSocialAuthBackGuard() || isSocialSignInPage(document.referrer)) installGuard()
  }, [realUserId])

  useEffect(() => {
    const stay = ({ state }: PopStateEvent) => {
      if (isPlainRecord(state) && state[BASE] === true) pushGuard(state)
    }
    window.addEventListener('popstate', stay)
    return () => window.removeEventListener('popstate', stay)
  }, [])
}

export function isSocialSignInPage(address: string): boolean {
  if (!URL.canParse(address)) return false
  const { pathname, hostname } = new URL(address)
  return (
    PROVIDER_PATHS.includes(pathname) ||
    PROVIDER_HOSTS.some((host) => hostname === host || hostname.endsWith(`.${host}`))
  )
}

function installGuard(): void {
  const state = isPlainRecord(window.history.state) ? window.history.state : {}
  if (state[GUARD] === true) return
  const base = { ...state, [BASE]: true }
  window.history.replaceState(base, '')
  pushGuard(base)
}

function pushGuard(state: Readonly<Record<string, unknown>>): void {
  window.history.pushState({ ...state, [GUARD]: true }, '', window.location.href)
}
