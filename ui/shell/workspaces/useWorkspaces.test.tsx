/*
 * Drives useWorkspaces with a stubbed backend and the browser's storage, and checks which
 * workspace is open after each step. The open helper renders the hook for a user, and rendering
 * again with another user or none acts out a change of session. Tests swap the backend's answers
 * between steps to imitate what others do meanwhile. Held answers fix the order in which replies
 * arrive.
 */
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { deleteOwn } from '../../core/events/ownDeletions.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { useWorkspaces } from './useWorkspaces.ts'

const LIST = 'GET /api/workspaces'
/**
 * Both keys end in the id of the user, here 1, so each user has an own default and an own last
 * workspace.
 */
const DEFAULT_KEY = 'lumidrift-user-default-workspace-id:1'
const ACTIVE_KEY = 'lumidrift-user-active-workspace-id:1'
const [first, second, third] = [aWorkspace(1), aWorkspace(2), aWorkspace(3)]

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  // Stored ids would otherwise decide which workspace the next test opens.
  localStorage.clear()
})

const open = (user: CurrentUser | null = aUser(), hasUnsavedWork = () => false) =>
  renderHook((props: { user: CurrentUser | null }) => useWorkspaces(props.user, hasUnsavedWork), {
    initialProps: { user },
  })

it('gives a user without any a personal one, active and default', async () => {
  // The creation echoes the request body, so the name and scope checked below are those the hook
  // sent.
  const backend = stubBackend({
    [LIST]: [],
    'POST /api/workspaces': (body: object) => aWorkspace(7, body),
  })
  const { result } = open()
  await waitFor(() => expect(result.current.activeWorkspace?.name).toBe('개인 워크스페이스'))
  expect(result.current.activeWorkspace?.scope).toBe('PERSONAL')
  expect(localStorage.getItem(DEFAULT_KEY)).toBe('7')
  expect(backend.countOf('POST /api/workspaces')).toBe(1)
})

// The stored pair is the last opened workspace, then the default. Ids 9 and 8 are not in the list;
// in the last case the default 8 is gone, so its entry is removed from storage as well.
it.each([
  { what: 'the one that was open last', stored: ['2', '3'], opens: 2, keepsDefault: '3' },
  { what: 'the default when that one is gone', stored: ['9', '3'], opens: 3, keepsDefault: '3' },
  { what: 'the first when both are gone', stored: ['9', '8'], opens: 1, keepsDefault: null },
])('opens $what', async ({ stored: [active = '', standard = ''], opens, keepsDefault }) => {
  localStorage.setItem(ACTIVE_KEY, active)
  localStorage.setItem(DEFAULT_KEY, standard)
  stubBackend({ [LIST]: [first, second, third] })
  const { result } = open()
  await waitFor(() => expect(result.current.activeWorkspace?.id).toBe(opens))
  expect(localStorage.getItem(DEFAULT_KEY)).toBe(keepsDefault)
})

it('opens the default after signing out and in, and the last one after a lost session', async () => {
  stubBackend({ [LIST]: [first, second, third] })
  const { result, rerender } = open()
  // Signs out and in again as the same user and returns the id of the workspace that opens.
  const signInAgain = async () => {
    rerender({ user: null })
    rerender({ user: aUser() })
    await waitFor(() => expect(result.current.activeWorkspace).not.toBeNull())
    return result.current.activeWorkspace?.id
  }
  await waitFor(() => expect(result.current.activeWorkspace?.id).toBe(1))
  await act(async () => void (await result.current.select(2)))
  // No default has been chosen yet, so even this call leads back to workspace 2, the last one
  // opened.
  result.current.beginWithDefault()
  expect(await signInAgain()).toBe(2)
  // Choosing a default does not change the next sign-in by itself: 2 opens again, and 3 only after
  // beginWithDefault.
  act(() => result.current.setDefault(3))
  expect(await signInAgain()).toBe(2)
  result.current.beginWithDefault()
  expect(await signInAgain()).toBe(3)
})

it('opens a workspace that was joined while the first list was still on its way', async () => {
  const early = heldAnswer<Workspace[]>()
  const backend = stubBackend({ [LIST]: early.answer })
  const { result } = open()
  // The first request has to be out before the creation starts, or the creation could not overtake
  // it.
  await waitFor(() => expect(backend.countOf(LIST)).toBe(1))

  // The acceptance is a write: later reads are sent anew.
  backend.answers['POST /api/workspaces'] = second
  backend.answers[LIST] = [first, second]
  await act(async () => void (await result.current.create({ name: 'Second', scope: 'TEAM' })))
  // The early answer knows only the first workspace. Arriving last, it must neither remove the
  // second nor close it.
  await act(async () => early.give([first]))
  expect(result.current.activeWorkspace?.id).toBe(2)
  expect(result.current.workspaces).toHaveLength(2)
})

it('keeps the failures of the list and of a creation apart, each until it is over', async () => {
  const backend = stubBackend({ [LIST]: [first], 'POST /api/workspaces': refusal(400, 'too many') })
  const { result } = open()
  await waitFor(() => expect(result.current.workspaces).toHaveLength(1))
  await act(async () => {
    expect(await result.current.create({ name: 'Second', scope: 'TEAM' })).toBe(false)
  })
  backend.answers[LIST] = refusal(500, 'later')
  act(() => result.current.reload())
  await waitFor(() => expect(result.current.error).toBe('later'))
  // Holding this answer makes the time during the reading visible: the old list failure must
  // remain until a new result replaces it.
  const next = heldAnswer<Workspace[]>()
  backend.answers[LIST] = next.answer
  act(() => result.current.reload())
  await waitFor(() => expect(result.current.isReading).toBe(true))
  expect(result.current).toMatchObject({
    error: 'later',
    creation: { message: { text: 'too many' } },
  })
  await act(async () => next.give([first]))
  // The successful reading clears its own failure and leaves the one of the creation alone.
  expect(result.current).toMatchObject({ error: '', creation: { message: { text: 'too many' } } })
})

it('is at hand while the list is read anew', async () => {
  const backend = stubBackend({ [LIST]: [first] })
  const { result } = open()
  await waitFor(() => expect(result.current.workspaces).toHaveLength(1))
  // This answer is never given, so the checks below see the hook in the middle of its second
  // reading.
  backend.answers[LIST] = heldAnswer<Workspace[]>().answer
  act(() => result.current.reload())
  await waitFor(() => expect(backend.countOf(LIST)).toBe(2))
  expect(result.current).toMatchObject({ workspaces: [first], list: 'known' })
})

it('opens a workspace that was just joined also when the session is checked meanwhile', async () => {
  const backend = stubBackend({ [LIST]: [first] })
  const { result, rerender } = open()
  await waitFor(() => expect(result.current.workspaces).toHaveLength(1))
  const next = heldAnswer<Workspace[]>()
  backend.answers[LIST] = next.answer
  // Not awaited, because the session check has to come in while the selection is still reading the
  // list.
  const selection = result.current.select(2)
  await waitFor(() => expect(backend.countOf(LIST)).toBe(2))
  // The check's own reading of the list is still on its way.
  invalidateApiReadCache()
  // This later reading never ends, so the selection has to succeed with the answer to its own
  // request.
  backend.answers[LIST] = heldAnswer<Workspace[]>().answer
  // A new user object with the same id, as a session check would hand over.
  rerender({ user: aUser() })
  await act(async () => next.give([first, second]))
  await act(async () => expect(await selection).toBe(true))
  expect(result.current.activeWorkspace?.id).toBe(2)
})

it('stays where it is when the wanted workspace is not the user’s', async () => {
  const backend = stubBackend({ [LIST]: [first] })
  const { result } = open()
  await waitFor(() => expect(result.current.activeWorkspace?.id).toBe(1))
  await act(async () => expect(await result.current.select(2)).toBe(false))
  expect(result.current.activeWorkspace?.id).toBe(1)
  // One reading at the start and one by select, which looks again before it gives up on an unknown
  // id.
  expect(backend.countOf(LIST)).toBe(2)
})

it('goes to the default, else to the first, when the active one is left', async () => {
  const backend = stubBackend({ [LIST]: [first, second, third] })
  const { result } = open()
  await waitFor(() => expect(result.current.isReading).toBe(false))
  act(() => result.current.setDefault(3))
  await act(async () => void (await result.current.select(2)))
  // The backend's list changes before the drop, so a new reading would agree with it.
  backend.answers[LIST] = [first, third]
  act(() => result.current.drop(2))
  expect(result.current.activeWorkspace?.id).toBe(3)
  backend.answers[LIST] = [first]
  // Workspace 3 was the default itself; with it gone, the first in the list is what remains.
  act(() => result.current.drop(3))
  expect(result.current.activeWorkspace?.id).toBe(1)
})

it.each([
  ['a colleague has taken from the user', false],
  ['the user is just leaving', true],
])('closes a workspace that %s, and says so to whoever did not do it', async (_, isOwn) => {
  const backend = stubBackend({ [LIST]: [first, second] })
  const { result } = open()
  await waitFor(() => expect(result.current.activeWorkspace?.id).toBe(1))
  backend.answers[LIST] = [second]
  // The key given to deleteOwn names the lost workspace, and that is what keeps the notice away.
  await act(() =>
    isOwn ? deleteOwn('workspace:1', result.current.recheck) : result.current.recheck(),
  )
  expect(result.current.activeWorkspace?.id).toBe(2)
  // Without an open notice the id is 0 and the message empty, so the same check serves both cases.
  const { id = 0, message = '' } = getCurrentDecision() ?? {}
  expect(message.includes(first.name)).toBe(!isOwn)
  // Closes the notice, which would otherwise wait in the shared queue for the next test.
  resolveDecision(id, true)
})

type Workspaces = ReturnType<typeof useWorkspaces>

// Each case states just what ends the waiting. Where a field is missing, no step is taken, the
// work stays unsaved and the list still lacks workspace 1.
it.each([
  { until: 'it is closed', step: (now: Workspaces) => now.drop(1), opens: 2 },
  { until: 'another is chosen', step: (now: Workspaces) => now.select(2), opens: 2 },
  { until: 'nothing is unsaved', isUnsaved: false, opens: 2 },
  { until: 'the user is a member again', list: [second, first], opens: 1 },
])('keeps a lost workspace for its unsaved work until $until', async (end) => {
  const backend = stubBackend({ [LIST]: [first, second] })
  let isUnsaved = true
  const { result } = open(aUser(), () => isUnsaved)
  await waitFor(() => expect(result.current.activeWorkspace?.id).toBe(1))
  backend.answers[LIST] = [second]
  await act(result.current.recheck)
  // The second check must not close the workspace either, although it is already known to be lost.
  await act(result.current.recheck)
  // The lost workspace stays active while no longer being among the listed ones.
  expect(result.current).toMatchObject({
    workspaces: [second],
    activeWorkspace: first,
    isActiveLost: true,
  })

  isUnsaved = end.isUnsaved ?? true
  backend.answers[LIST] = end.list ?? [second]
  await act(async () => void (await end.step?.(result.current)))
  // The cases without a step change nothing until the list is read again.
  await act(result.current.recheck)
  expect(result.current).toMatchObject({ activeWorkspace: { id: end.opens }, isActiveLost: false })
})

it('shows nobody the workspaces of another user', async () => {
  const early = heldAnswer<Workspace[]>()
  const backend = stubBackend({ [LIST]: early.answer })
  const { result, rerender } = open()
  await waitFor(() => expect(backend.countOf(LIST)).toBe(1))
  // User 2's own reading fails, so a workspace showing up below could only have come from the late
  // answer to user 1.
  backend.answers[LIST] = refusal(500, 'later')
  rerender({ user: aUser(2) })
  await act(async () => early.give([first]))
  await waitFor(() => expect(result.current.error).toBe('later'))
  expect(result.current.workspaces).toEqual([])
})
