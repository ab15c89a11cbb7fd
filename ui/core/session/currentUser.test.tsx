import { afterEach, describe, expect, it, vi } from 'vitest'
import { prepareCall } from '../http/preparedCall.ts'
import { apiReadCache } from '../http/readCache.ts'
import {
  AUTH_STATE_CHANGED_EVENT,
  beginDemoSession,
  beginSession,
  CURRENT_USER_STORAGE_KEY,
  changeCurrentUser,
  readCurrentUser,
  subscribeCurrentUser,
} from './currentUser.ts'

const USER = { id: 7, username: 'han@a.example', displayName: '한', demoMode: false }
const OTHER = { ...USER, id: 8 }
const DEMO_USER = { ...USER, id: 9, demoMode: true }
const CATEGORIES = prepareCall('GET /api/workspaces/:workspaceId/categories', { workspaceId: 3 })
const DOCUMENTS = prepareCall('GET /api/workspaces/:workspaceId/documents', {
  workspaceId: 3,
  query: {},
})

afterEach(() => changeCurrentUser(null))

/** Another window stores a text, or clears the whole storage. */
function storeElsewhere(text: string | null): void {
  if (text === null) localStorage.clear()
  else localStorage.setItem(CURRENT_USER_STORAGE_KEY, text)
  const key = text === null ? null : CURRENT_USER_STORAGE_KEY
  window.dispatchEvent(new StorageEvent('storage', { key }))
}

describe('the stored user', () => {
  it.each([
    [JSON.stringify(USER), USER],
    ['{"id":"7","displayName":5}', { id: 7, username: '', displayName: '', demoMode: false }],
    [JSON.stringify(DEMO_USER), null],
    ['{"username":"han@a.example"}', null],
    ['null', null],
    ['{"id":', null],
  ])('%s reads as %j, and what is unreadable goes', (text, user) => {
    storeElsewhere(text)
    expect(readCurrentUser()).toEqual(user)
    expect(localStorage.getItem(CURRENT_USER_STORAGE_KEY)).toBe(user && text)
  })

  it('comes back after the demo, whose own user is never stored', () => {
    beginSession(USER)
    const end = beginDemoSession(DEMO_USER)
    storeElsewhere(JSON.stringify(OTHER))
    expect(readCurrentUser()).toEqual(DEMO_USER)
    end()
    expect(readCurrentUser()).toEqual(OTHER)
  })
})

describe('another user', () => {
  it.each([
    ['who signs in here', () => beginSession(OTHER)],
    ['who signs in in another window', () => storeElsewhere(JSON.stringify(OTHER))],
    ['whom the backend names', () => changeCurrentUser(OTHER)],
  ])('%s gets no answer that was meant for the one before', async (_, change) => {
    beginSession(USER)
    // Like the backend, it answers to whoever is signed in when the question comes.
    const backend = vi.fn(async () => readCurrentUser()?.id)
    await apiReadCache.read(CATEGORIES, backend)
    const awaited = apiReadCache.read(DOCUMENTS, () => new Promise(() => {}))
    const isCancelled = expect(awaited).rejects.toMatchObject({ name: 'AbortError' })

    const ask = () => [CATEGORIES, DOCUMENTS].map((call) => apiReadCache.read(call, backend))
    const firstAnswers = new Promise((resolve) => {
      const stop = subscribeCurrentUser(() => {
        stop()
        resolve(Promise.all(ask()))
      })
    })
    change()
    expect(await firstAnswers).toEqual([8, 8])
    await isCancelled
    expect(await Promise.all(ask())).toEqual([8, 8])
    expect(backend).toHaveBeenCalledTimes(3)
  })
})

it('tells the window who signs in and out in it, but not what another window did', () => {
  const heard: unknown[] = []
  const note = ({ detail }: CustomEvent) => heard.push(detail)
  window.addEventListener(AUTH_STATE_CHANGED_EVENT, note)
  beginSession(USER)
  beginSession({ ...USER })
  changeCurrentUser({ ...USER })
  storeElsewhere(null)
  beginSession(OTHER)
  changeCurrentUser(null)
  window.removeEventListener(AUTH_STATE_CHANGED_EVENT, note)
  expect(heard).toEqual([USER, USER, OTHER, null])
})
