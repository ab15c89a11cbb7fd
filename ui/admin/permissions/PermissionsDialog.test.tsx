/*
 * Runs the whole permissions dialog against a stubbed backend, through both of its tabs. open
 * renders it and waits for the first table; a test then replaces entries in backend.answers to
 * decide what later requests get, acts through press and answer, and reads boxes through stateOf.
 * The read cache, the stubbed globals and the language outlive a single test, so they are put back
 * after each one.
 */
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { ResourcePermissionGrant } from '../../../contract/api/permissions.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { heldAnswer, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { aGrant, koreanOnPage } from '../testing.ts'
import { PermissionsDialog } from './PermissionsDialog.tsx'

// Without this, a cached answer could reach the reads of the next test, and the English set by the
// last test would hide the Korean texts that the others look for.
afterEach(async () => {
  cleanup()
  invalidateApiReadCache()
  vi.unstubAllGlobals()
  await setAppLanguage('ko')
})

const GRANTS = '/api/workspaces/1/resource-permissions'
const INTEGRATIONS = '/api/workspaces/1/integration-permissions'
/**
 * Spread first in an expected member, so that a test names just the rights that are true.
 */
const NOTHING = { canEdit: false, canReview: false, canPublish: false }

const setOf = (...members: ResourcePermissionGrant[]) => ({ targetLabel: 'Target', members })
const role = (name: string, ai = false, git = false) => ({ role: name, ai, git })
/**
 * The name is that of the role, not of the account, and ai is false in each of these.
 */
const account = (memberId: number, name: string, git = false) => ({
  ...aGrant(memberId),
  ...role(name, false, git),
})
/**
 * Members 2 and 3 are both viewers, but only 3 has a Git grant of its own. The last test builds on
 * this difference.
 */
const integrations = {
  roles: [role('ADMIN', true, true), role('EDITOR'), role('VIEWER')],
  members: [account(1, 'ADMIN'), account(2, 'VIEWER'), account(3, 'VIEWER', true)],
}

const press = (name: string, as = 'button') => fireEvent.click(screen.getByRole(as, { name }))
const box = (name: string) => screen.getByLabelText<HTMLInputElement>(name)
/**
 * Puts both states of a box into one string, such as "ticked locked" or "empty".
 */
const stateOf = (name: string) =>
  `${box(name).checked ? 'ticked' : 'empty'}${box(name).disabled ? ' locked' : ''}`
/**
 * Answers the question that is open at that moment, and act lets the updates that follow settle
 * before the test goes on.
 */
const answer = (isAgreed: boolean) =>
  act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, isAgreed))

async function open(...members: ResourcePermissionGrant[]) {
  const backend = stubBackend({
    'GET /api/workspaces/1/categories': [
      { id: 1, name: 'Orders', parentId: null, sortOrder: 0 },
      { id: 2, name: 'Payments', parentId: null, sortOrder: 1 },
    ],
    'GET /api/workspaces/1/documents': [
      { id: 1, title: 'Guide', documentType: 'TEXT', categoryId: null },
    ],
    // Target 1 gives the members of the test and any other target gives User 9, so the name on the
    // page tells whose grants are shown.
    [`GET ${GRANTS}`]: (_: unknown, { targetId }: { targetId: string }) =>
      targetId === '1' ? setOf(...members) : setOf(aGrant(9)),
    [`GET ${INTEGRATIONS}`]: integrations,
  })
  render(<PermissionsDialog workspaceId={1} />)
  // Rendering must not ask the backend for anything; the reads begin when the dialog is opened.
  expect(backend.calls).toEqual([])
  press('세부 권한')
  await screen.findByRole('table')
  return backend
}

// Only a right given directly on the target can be cleared here. One that comes from the role, a
// category above or administration is shown as ticked and locked, even where directCanEdit is true
// as well.
it.each([
  { by: 'nothing', grant: {}, state: 'empty' },
  { by: 'the target', grant: { canEdit: true, directCanEdit: true }, state: 'ticked' },
  {
    by: 'the role',
    grant: { canEdit: true, baseCanEdit: true, directCanEdit: true },
    state: 'ticked locked',
  },
  { by: 'a category above', grant: { canEdit: true }, state: 'ticked locked' },
  {
    by: 'administration',
    grant: { canEdit: true, directCanEdit: true, adminLocked: true },
    state: 'ticked locked',
  },
])('shows a right given by $by as $state', async ({ grant, state }) => {
  await open(aGrant(1, grant))
  expect(stateOf('User 1 canEdit')).toBe(state)
})

it('keeps what a colleague has granted meanwhile, and shows the answer', async () => {
  const backend = await open(aGrant(1, { canEdit: true, directCanEdit: true }), aGrant(2))
  const put = vi.fn((_: unknown) => setOf(aGrant(1, { canEdit: true })))
  backend.answers[`PUT ${GRANTS}`] = put
  // What the backend holds by the time of the save: canPublish for member 1 and canReview for
  // member 2, neither of which the page has shown.
  backend.answers[`GET ${GRANTS}`] = setOf(
    aGrant(1, { directCanEdit: true, directCanPublish: true }),
    aGrant(2, { directCanReview: true }),
  )
  // press needs exactly one matching button, so the search leaves a single row with its reset
  // button. Member 2 is then off the page but must still be in the saved body.
  fireEvent.change(screen.getByLabelText('멤버 검색'), { target: { value: 'USER1@' } })
  press('초기화')
  press('권한 저장')
  await screen.findByText('권한을 저장했습니다.')
  // The reset took canEdit of member 1 from true to false, so false is sent. canPublish was false
  // on the page already, so the reset changed nothing there and the true from the fresh read
  // stands.
  expect(put.mock.lastCall?.[0]).toEqual({
    members: [
      { memberId: 1, ...NOTHING, canPublish: true },
      { memberId: 2, ...NOTHING, canReview: true },
    ],
  })
  // It stays through the category above.
  expect(stateOf('User 1 canEdit')).toBe('ticked locked')
})

it('keeps unsaved ticks over a failed save and a closing, and asks before another target', async () => {
  const backend = await open(aGrant(1))
  backend.answers[`PUT ${GRANTS}`] = refusal(403, 'not yours')
  fireEvent.click(box('User 1 canEdit'))
  press('권한 저장')
  await screen.findByText('not yours')
  press('세부 권한 닫기')
  // Closing only hides the dialog, and its state, with the unsaved tick, lives on.
  await waitFor(() => expect(document.querySelector('.app-dialog-scrim[hidden]')).not.toBeNull())
  press('세부 권한')
  press('Payments')
  // Saying no keeps the target and the tick.
  await answer(false)
  expect(stateOf('User 1 canEdit')).toBe('ticked')

  press('Payments')
  // Saying yes drops the tick, which is why going back to Orders asks nothing and finds the box
  // empty.
  await answer(true)
  await screen.findByText('User 9')
  press('Orders')
  await screen.findByText('User 1')
  expect(stateOf('User 1 canEdit')).toBe('empty')
})

it('stays open while it saves, and shows the answer under no other target', async () => {
  const backend = await open(aGrant(1))
  // Holds the answer to the save back until late.give, so the target can change while the save is
  // still running.
  const late = heldAnswer<unknown>()
  backend.answers[`PUT ${GRANTS}`] = late.answer
  fireEvent.click(box('User 1 canEdit'))
  press('권한 저장')
  expect(screen.getByRole('button', { name: '세부 권한 닫기' })).toHaveProperty('disabled', true)
  press('Payments')
  await answer(true)
  await screen.findByText('User 9')
  // The answer belongs to target 1 while target 2 is on the page, so neither its member nor the
  // notice of success may appear.
  late.give(setOf(aGrant(1)))
  await waitFor(() => expect(stateOf('User 9 canEdit')).toBe('empty'))
  expect(screen.queryByText('User 1')).toBeNull()
  expect(screen.queryByText('권한을 저장했습니다.')).toBeNull()
})

it('shows what a search finds from its first row', async () => {
  await open(aGrant(1))
  const list = screen.getByRole('group', { name: '카테고리·문서' }).parentElement as HTMLElement
  // Starts far down the list, where the few rows that a search leaves would be out of view unless
  // the list went back to the top.
  list.scrollTop = 3000
  fireEvent.change(screen.getByLabelText('카테고리 또는 문서 검색'), { target: { value: 'pay' } })
  await waitFor(() => expect(list.textContent).not.toContain('Orders'))
  expect(list.scrollTop).toBe(0)
})

it('offers to load grants again, and nothing to save until then', async () => {
  const backend = await open(aGrant(1))
  // Set after the first target has loaded, so the refusal meets the read for Payments.
  backend.answers[`GET ${GRANTS}`] = refusal(500)
  press('Payments')
  await screen.findByText('권한을 불러올 수 없습니다')
  expect(screen.queryByText('권한 저장')).toBeNull()
  backend.answers[`GET ${GRANTS}`] = setOf(aGrant(9))
  press('다시 불러오기')
  await screen.findByText('User 9')
})

it('shows what a role allows at its members at once, and saves only the changed ticks', async () => {
  const backend = await open(aGrant(1))
  press('AI·Git 연동', 'tab')
  fireEvent.click(await screen.findByLabelText('뷰어 Git 연동'))
  // Member 1 is locked as ADMIN and member 2 through the viewers' tick, which is not saved yet.
  // Member 3 has a grant of its own and can still clear it.
  expect([1, 2, 3].map((id) => stateOf(`User ${id} Git 연동 추가 허용`))).toEqual([
    'ticked locked',
    'ticked locked',
    'ticked',
  ])
  fireEvent.click(box('User 2 AI 연동 추가 허용'))
  // Ticked and cleared is no change.
  fireEvent.click(box('User 3 AI 연동 추가 허용'))
  fireEvent.click(box('User 3 AI 연동 추가 허용'))

  const put = vi.fn((_: unknown) => integrations)
  backend.answers[`PUT ${INTEGRATIONS}`] = put
  // The stored roles change before the save: editors and viewers now have ai, which the page has
  // not shown.
  backend.answers[`GET ${INTEGRATIONS}`] = {
    ...integrations,
    roles: [role('EDITOR', true), role('VIEWER', true)],
  }
  // Going to the other tab and back must not lose the unsaved ticks.
  press('카테고리·문서', 'tab')
  press('AI·Git 연동', 'tab')
  press('연동 권한 저장')
  await screen.findByText('연동 권한을 저장했습니다.')
  // For VIEWER the ai of the fresh read and the ticked git come together as true and true. The
  // EDITOR row goes along as it was read, while of the members only number 2 is sent, the one
  // whose ticks differ from what is stored.
  expect(put.mock.lastCall?.[0]).toEqual({
    roles: [role('EDITOR', true), role('VIEWER', true, true)],
    members: [{ memberId: 2, ai: true, git: false }],
  })

  // Any text on the page that skips translation would stay Korean and show up in this list.
  await act(() => setAppLanguage('en'))
  expect(koreanOnPage()).toEqual([])
})
