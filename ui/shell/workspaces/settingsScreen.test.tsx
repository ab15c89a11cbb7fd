/*
 * Tests the settings page together with the hooks that feed it, on a stubbed backend. Settings
 * wires the hooks to the page, and its extra button reloads team and usage as news from outside
 * would. A test passes start the answers that differ from ANSWERS and may swap them later to
 * change what the next request gets. Questions to the user wait in a queue outside the components,
 * so the tests answer them there.
 */
import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { useState, useSyncExternalStore } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { WorkspaceSettingsPage } from '../../admin/settings/WorkspaceSettingsPage.tsx'
import { koreanOnPage } from '../../admin/testing.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { wouldDrop } from '../../core/dialogs/unsavedWork.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { readCurrentUser, subscribeCurrentUser } from '../../core/session/currentUser.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, NO_NETWORK, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { useMembership } from './useMembership.ts'
import { useWorkspaceSettings } from './useWorkspaceSettings.ts'
import { useWorkspaceUsage } from './useWorkspaceUsage.ts'

// The language lives outside the components, and one test switches it to English, so it has to be
// set back.
afterEach(async () => {
  cleanup()
  vi.unstubAllGlobals()
  await setAppLanguage('ko')
})

const USER = aUser()
const TEAM = '/api/workspaces/1'
const USAGE = 'GET /api/workspaces/usage-summary'

/**
 * The id and userId are the same number, so a path such as members/2 does not tell which of them
 * was used.
 */
const aMember = (id: number, role: string) => ({
  id,
  userId: id,
  username: `user${id}@example.com`,
  displayName: `User ${id}`,
  role,
})
const anInvitation = (id: number, changes = {}) => ({
  id,
  status: 'PENDING',
  role: 'WORKER',
  invitedDisplayName: `Guest ${id}`,
  invitedEmail: `guest${id}@example.com`,
  inviteUrl: `https://example.com/${id}`,
  mailSent: true,
  createdAt: '2026-03-28T20:00:00',
  ...changes,
})
/**
 * Keyed by method and path. Member 1 is the only administrator, and the accepted invitation is
 * long past its expiry; tests below build on both.
 */
const ANSWERS = {
  [`GET ${TEAM}/members`]: [aMember(1, 'ADMIN'), aMember(2, 'VIEWER')],
  [`GET ${TEAM}/invitations`]: [
    anInvitation(1),
    anInvitation(2, { status: 'ACCEPTED', expiresAt: '2020-01-01T00:00:00' }),
  ],
  [USAGE]: [
    {
      workspaceId: 1,
      documentCount: 7,
      memberCount: 2,
      pendingInvitationCount: 1,
      publicLinkCount: 3,
    },
  ],
}

/** The screen on the hooks that the frame gives it. */
function Settings({ given }: { readonly given: Workspace }) {
  // Follows the session, so a saved name reaches the page as a changed user.
  const user = useSyncExternalStore(subscribeCurrentUser, readCurrentUser) ?? USER
  // Once settings are saved this hides the given workspace, so switching by rerender works only
  // while it is null.
  const [saved, setSaved] = useState<Workspace | null>(null)
  const workspace = saved ?? given
  const usage = useWorkspaceUsage(1, true, [1])
  const settings = useWorkspaceSettings(workspace.id, setSaved)
  const team = useMembership({
    workspace,
    isShown: true,
    // Agrees at once, so this check holds nothing back here.
    mayLeave: async () => true,
    onUsageChanged: usage.reload,
    onWorkspaceLeft: () => {},
  })
  return (
    <ScreenContext value={{ user, workspace, navigate: () => {} }}>
      <WorkspaceSettingsPage {...{ team, settings, usage }} />
      <button type="button" onClick={() => [team, usage].map(({ reload }) => reload())}>
        news
      </button>
    </ScreenContext>
  )
}

/**
 * Overrides replace single calls, not the whole set. The backend is returned along with the render
 * result so that its answers can be changed midway.
 */
function start(answers = {}, workspace = aWorkspace(1)) {
  return {
    backend: stubBackend({ ...ANSWERS, ...answers }),
    ...render(<Settings given={workspace} />),
  }
}

const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name })
const press = (name: string) => fireEvent.click(button(name))
const openTab = (name: string) =>
  fireEvent.click(screen.getByRole('tab', { name: new RegExp(name) }))
const enter = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })
const agree = async () => {
  await waitFor(() => expect(getCurrentDecision()).not.toBeNull())
  // The wait above has made sure of a decision, so the 0 merely satisfies the type. Running inside
  // act lets the resulting updates finish.
  await act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, true))
}
const figures = () =>
  [...document.querySelectorAll('.app-figure-value')].map((value) => value.textContent)

/**
 * Member 2's name on the page is the sign that the list has arrived.
 */
async function openMembers() {
  openTab('멤버')
  await screen.findByText('User 2')
}

it('carries the save bar to other tabs while something is unsaved, and saves the rest as it is', async () => {
  // Branding that differs from plain defaults would show if saving another setting lost it.
  const branded = aWorkspace(1, { brandingName: 'Acme', hideQuorvaneBranding: true })
  const { backend } = start({ [`PUT ${TEAM}/settings`]: refusal(500, 'disk full') }, branded)
  fireEvent.click(screen.getByRole('switch'))
  openTab('사용량')
  press('변경사항 저장')
  await screen.findByText('disk full')
  press('변경 취소')
  expect(screen.queryByText('변경사항 저장')).toBeNull()

  const put = vi.fn((_: unknown) => ({ ...branded, xmlEnabled: true }))
  backend.answers[`PUT ${TEAM}/settings`] = put
  openTab('일반')
  // Cancelling has put the switch back, so this press turns it on again.
  fireEvent.click(screen.getByRole('switch'))
  press('변경사항 저장')
  await screen.findByText('워크스페이스 설정을 저장했습니다.')
  // One switch was changed, yet the untouched settings go along with their present values.
  expect(put.mock.lastCall?.[0]).toEqual({
    xmlEnabled: true,
    brandingName: 'Acme',
    brandingLogoDataUrl: null,
    hideQuorvaneBranding: true,
    publicShareDomain: '',
  })
  // On this tab the button remains and is disabled, while on the others the whole bar goes away.
  expect(button('변경사항 저장').disabled).toBe(true)
})

it('guards a typed name, and says that it is saved, also after the user has changed by it', async () => {
  start({ 'PATCH /api/auth/me': (sent: object) => ({ ...aUser(), ...sent }) })
  // Spaces around an otherwise equal name are no change: nothing to save and nothing to lose.
  enter('이름', ' Seoyun Han ')
  expect(button('이름 저장').disabled).toBe(true)
  expect(wouldDrop('screen')).toBe(false)
  enter('이름', ' Han ')
  expect(wouldDrop('screen')).toBe(true)
  press('이름 저장')
  await screen.findByText('이름을 저장했습니다.')
  expect(screen.getByLabelText('이름')).toHaveProperty('value', 'Han')
  expect(wouldDrop('screen')).toBe(false)
})

it('says nowhere that nothing is there while the backend is away, and recovers with one press', async () => {
  const away = Object.fromEntries(Object.keys(ANSWERS).map((call) => [call, NO_NETWORK]))
  const { backend } = start(away)
  openTab('멤버')
  await screen.findByRole('alert')
  // A failed load must not look like an empty team, so neither the empty texts nor a zero may
  // appear.
  expect(screen.getByRole('tabpanel').textContent).not.toMatch(/멤버가 없|초대가 없|0/)
  openTab('사용량')
  await screen.findByRole('alert')
  expect(figures()).toEqual(['--', '--', '--'])

  Object.assign(backend.answers, ANSWERS)
  press('다시 불러오기')
  // The seats are 2 members plus 1 pending invitation; 7 documents and 3 public links follow.
  await waitFor(() => expect(figures()).toEqual(['3석', '7개', '3개']))
  await screen.findByText('User 2')

  // This second outage comes after a good load, so the old figures and members have to stay next
  // to the alerts.
  Object.assign(backend.answers, away)
  press('news')
  // One of the two alerts is in the panel of the unselected tab, and is found only with hidden
  // elements included.
  await waitFor(() => expect(screen.getAllByRole('alert', { hidden: true })).toHaveLength(2))
  expect(figures()).toEqual(['3석', '7개', '3개'])
  screen.getByText('User 2')
})

it('puts an invitation whose mail failed on top with its link, and changes one at a time', async () => {
  // Held open, so the resend is still running when the other invitation's button is checked.
  const late = heldAnswer<unknown>()
  start({
    [`POST ${TEAM}/invitations`]: anInvitation(3, { mailSent: false }),
    [`POST ${TEAM}/invitations/3/resend`]: late.answer,
  })
  await openMembers()
  enter('초대할 이메일', 'guest3@example.com')
  press('초대 보내기')
  expect((await screen.findByRole('alert')).textContent).toContain('직접 전달해 주세요.')
  // The field is emptied although the mail failed, because the invitation itself exists.
  await waitFor(() => expect(screen.getByLabelText('초대할 이메일')).toHaveProperty('value', ''))

  const [added, older, accepted] = within(screen.getByLabelText('보낸 초대 목록')).getAllByRole(
    'listitem',
  ) as [HTMLElement, HTMLElement, HTMLElement]
  // Read as UTC, 20:00 on the 28th is 05:00 on the 29th in Korea, which is the day expected here.
  expect(added.textContent).toMatch(
    /Guest 3.*메일 재전송 필요.*만료 정보 없음.*2026\. 03\. 29\..*초대 링크 복사/,
  )
  expect(accepted.textContent).toContain('수락됨')
  // Once accepted, neither the mail nor the past expiry is mentioned any more.
  expect(accepted.textContent).not.toMatch(/메일|만료/)
  expect(within(accepted).queryByRole('button')).toBeNull()
  fireEvent.click(within(added).getByText('다시 보내기'))
  expect(within(older).getByRole('button', { name: '초대 취소' })).toHaveProperty('disabled', true)
})

it('keeps the role dialog over a refusal, hides it with its tab, and closes it when the member is gone', async () => {
  const { backend } = start({ [`PUT ${TEAM}/members/2/role`]: refusal(409) })
  await openMembers()
  press('권한 변경')
  // The dialog starts from the member's present role, so there is nothing to apply yet.
  expect(button('권한 적용').disabled).toBe(true)
  enter('변경할 권한', 'EDITOR')
  press('권한 적용')
  await screen.findByText('변경 실패')
  openTab('사용량')
  expect(screen.queryByRole('dialog')).toBeNull()
  openTab('멤버')
  // The choice outlived the hidden tab, so the dialog was put out of sight and not reset.
  expect(screen.getByRole('combobox', { name: '변경할 권한' })).toHaveProperty('value', 'EDITOR')

  backend.answers[`GET ${TEAM}/members`] = [aMember(1, 'ADMIN')]
  press('news')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
})

it.each([
  { tab: '멤버', name: '내보내기', call: `DELETE ${TEAM}/members/2` },
  { tab: '멤버', name: '초대 취소', call: `DELETE ${TEAM}/invitations/1` },
  { tab: '관리', name: '워크스페이스 나가기', call: `POST ${TEAM}/leave` },
  { tab: '관리', name: '워크스페이스 삭제', call: `DELETE ${TEAM}` },
])(
  'asks before $name, and takes the question back with its workspace',
  async ({ tab, name, call }) => {
    // With a second administrator the user is not the last one, so leaving is not blocked.
    const { backend, rerender } = start({
      [`GET ${TEAM}/members`]: [aMember(1, 'ADMIN'), aMember(2, 'ADMIN')],
    })
    const writes = () => backend.calls.filter((one) => !one.startsWith('GET'))
    await openMembers()
    openTab(tab)
    press(name)
    await agree()
    await screen.findByText('refused')

    press(name)
    await waitFor(() => expect(getCurrentDecision()).not.toBeNull())
    await act(async () => rerender(<Settings given={aWorkspace(2)} />))
    expect(getCurrentDecision()).toBeNull()
    // The single write is from the first press, which was agreed to; the second question was
    // withdrawn unanswered and sent nothing.
    expect(writes()).toEqual([call])
    expect(screen.getByRole('tab', { selected: true }).textContent).toBe('일반')
  },
)

it('keeps the last administrator from leaving, and speaks English on every tab', async () => {
  start({}, aWorkspace(1, { sampleWorkspace: true }))
  await openMembers()
  // The role dialog is left open so that its texts are checked in English too.
  press('권한 변경')
  openTab('관리')
  expect(button('워크스페이스 나가기').disabled).toBe(true)
  await act(() => setAppLanguage('en'))
  for (const tab of screen.getAllByRole('tab')) {
    fireEvent.click(tab)
    expect(koreanOnPage()).toEqual([])
  }
})

it('has no members, seats or leaving in a personal workspace', () => {
  start({}, aWorkspace(1, { scope: 'PERSONAL' }))
  expect(screen.getAllByRole('tab')).toHaveLength(3)
  openTab('사용량')
  // Where a team shows its seats, a personal workspace shows a fixed text.
  expect(figures()[0]).toBe('현재 공간')
  openTab('관리')
  expect(screen.queryByText('워크스페이스 나가기')).toBeNull()
})
