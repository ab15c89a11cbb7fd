import { afterEach, describe, expect, it, vi } from 'vitest'
import { apiReadCache } from '../http/readCache.ts'
import {
  AUTH_STATE_CHANGED_EVENT,
  CURRENT_USER_STORAGE_KEY,
  getStoredCurrentUser,
  setStoredCurrentUser,
} from './storedUser.ts'

const USER = { id: 7, username: 'han@a.example', displayName: '한', demoMode: false }
const CATEGORIES = '/api/workspaces/3/categories'

afterEach(() => setStoredCurrentUser(null))

describe('the stored user', () => {
  it.each([
    [JSON.stringify(USER), USER],
    ['{"id":"7","displayName":5}', { id: 7, username: '', displayName: '', demoMode: false }],
    [JSON.stringify({ ...USER, demoMode: true }), null],
    ['{"username":"han@a.example"}', null],
    ['null', null],
    ['{"id":', null],
  ])('%s reads as %j, and what is unreadable goes', (text, user) => {
    localStorage.setItem(CURRENT_USER_STORAGE_KEY, text)
    expect(getStoredCurrentUser()).toEqual(user)
    expect(localStorage.getItem(CURRENT_USER_STORAGE_KEY)).toBe(user && text)
  })

  it('is never the one of the demo, whose answers are kept all the same', async () => {
    setStoredCurrentUser(USER)
    setStoredCurrentUser({ ...USER, demoMode: true })
    expect(localStorage.getItem(CURRENT_USER_STORAGE_KEY)).toBeNull()
    const backend = vi.fn(async () => [])
    await apiReadCache.read(CATEGORIES, backend)
    await apiReadCache.read(CATEGORIES, backend)
    expect(backend).toHaveBeenCalledOnce()
  })

  it('signed out in another window ends the reads here, without an event', async () => {
    setStoredCurrentUser(USER)
    const heard = vi.fn()
    window.addEventListener(AUTH_STATE_CHANGED_EVENT, heard)
    const read = apiReadCache.read(CATEGORIES, () => new Promise(() => {}))
    localStorage.clear()
    window.dispatchEvent(new StorageEvent('storage', { key: null }))
    await expect(read).rejects.toMatchObject({ name: 'AbortError' })
    expect(heard).not.toHaveBeenCalled()
  })
})
