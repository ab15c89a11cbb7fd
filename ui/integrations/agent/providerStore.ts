import { useSyncExternalStore } from 'react'
import type { LocalAiProviderId } from '../../../contract/api/git.ts'
import { readCurrentUser, subscribeCurrentUser } from '../../core/session/currentUser.ts'
import { readStoredText, writeStoredText } from '../../core/storage.ts'

const LOCAL_AI_PROVIDER_STORAGE_KEY = 'quorvane.local-ai-provider.v2'
/** Held one choice for all accounts of a computer. */
const LEGACY_LOCAL_AI_PROVIDER_STORAGE_KEY = 'quorvane.local-ai-provider.v1'
const LOCAL_AI_PROVIDER_CHANGED_EVENT = 'quorvane:local-ai-provider-changed'

/** The AI tool that the signed-in account has chosen on this computer. */
export function useLocalAiProvider(demoMode = false): LocalAiProviderId | null {
  return useSyncExternalStore(subscribeLocalAiProviderStore, () => readLocalAiProvider(demoMode))
}

export function useLocalAiAccountId(): number | null {
  return useSyncExternalStore(subscribeLocalAiProviderStore, currentLocalAiAccountId)
}

export function readLocalAiProvider(demoMode = false): LocalAiProviderId | null {
  const key = localAiProviderStorageKey(demoMode)
  const stored = key && readStoredText(key)
  return stored === 'codex' || stored === 'claude' ? stored : null
}

export function saveLocalAiProvider(provider: LocalAiProviderId | null, demoMode = false): void {
  const key = localAiProviderStorageKey(demoMode)
  if (key === null) return
  writeStoredText(key, provider)
  writeStoredText(LEGACY_LOCAL_AI_PROVIDER_STORAGE_KEY, null)
  window.dispatchEvent(new Event(LOCAL_AI_PROVIDER_CHANGED_EVENT))
}

/** The demo's user has no account. */
export function currentLocalAiAccountId(): number | null {
  const user = readCurrentUser()
  return user && !user.demoMode && Number.isSafeInteger(user.id) && user.id > 0 ? user.id : null
}

function localAiProviderStorageKey(demoMode: boolean): string | null {
  const owner = demoMode ? 'demo' : currentLocalAiAccountId()
  return owner === null ? null : `${LOCAL_AI_PROVIDER_STORAGE_KEY}:${owner}`
}

function subscribeLocalAiProviderStore(onChange: () => void): () => void {
  const onStorage = ({ key }: StorageEvent) => {
    // No key: the whole storage was cleared.
    if (!key || key.startsWith(`${LOCAL_AI_PROVIDER_STORAGE_KEY}:`)) onChange()
  }
  const stopFollowingUser = subscribeCurrentUser(onChange)
  window.addEventListener(LOCAL_AI_PROVIDER_CHANGED_EVENT, onChange)
  window.addEventListener('storage', onStorage)
  return () => {
    stopFollowingUser()
    window.removeEventListener(LOCAL_AI_PROVIDER_CHANGED_EVENT, onChange)
    window.removeEventListener('storage', onStorage)
  }
}
