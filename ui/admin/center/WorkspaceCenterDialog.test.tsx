import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { koreanOnPage } from '../testing.ts'
import { LaunchAtLoginSwitch } from './LaunchAtLoginSwitch.tsx'
import { WorkspaceCenterDialog } from './WorkspaceCenterDialog.tsx'

afterEach(async () => {
  cleanup()
  stubDesktop(null)
  await setAppLanguage('ko')
})

function openCenter() {
  const onSelectWorkspace = vi.fn()
  const counts = {
    workspaceId: 3,
    documentCount: 7,
    memberCount: 1,
    pendingInvitationCount: 0,
    publicLinkCount: 0,
    memberUserIds: [],
  }
  render(
    <WorkspaceCenterDialog
      currentUser={aUser()}
      workspaces={[
        aWorkspace(1, { name: 'Beta', scope: 'PERSONAL' }),
        aWorkspace(2, { name: 'Alpha', sampleWorkspace: true }),
        aWorkspace(3, { name: 'Zeta' }),
        aWorkspace(4, { name: 'Omega' }),
      ]}
      activeWorkspaceId={3}
      defaultWorkspaceId={4}
      usage={{ byId: new Map([[3, counts]]), isLoading: false, message: '', reload: vi.fn() }}
      onClose={vi.fn()}
      onSelectWorkspace={onSelectWorkspace}
      onSetDefaultWorkspace={vi.fn()}
      onClearDefaultWorkspace={vi.fn()}
    />,
  )
  return { onSelectWorkspace }
}

const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map((element) => element.textContent)
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

it('lists the active and the default workspace first, and moves only by its button', () => {
  const { onSelectWorkspace } = openCenter()
  expect(textsOf('.admin-space b')).toEqual(['Zeta', 'Omega', 'Alpha', 'Beta'])
  expect(textsOf('.app-figure-value')).toEqual(['7개', '0개', '1명'])

  press('개인')
  expect(textsOf('.admin-center-count p')).toEqual(['1개의 공간을 표시 중', '3개 운영'])
  press('전체')
  expect(textsOf('.admin-center-details h3')).toEqual(['Beta'])
  expect(textsOf('.app-figure-value')).toEqual(['--', '--', '나만 사용'])
  press('이 공간으로 이동')
  expect(onSelectWorkspace.mock.calls).toEqual([[1]])
})

it('speaks English', async () => {
  openCenter()
  await act(() => setAppLanguage('en'))
  expect(textsOf('.app-figure-value')).toEqual(['7', '0', '1'])
  expect(koreanOnPage()).toEqual([])
})

it('follows the login item of the system through failure, approval and its end', async () => {
  const waiting = { supported: true, enabled: false, needsApproval: true }
  const getStartupState = vi.fn().mockRejectedValueOnce(new Error()).mockResolvedValue(waiting)
  const setStartupEnabled = vi.fn().mockRejectedValue(new Error())
  const onStartupState = vi.fn((_: (state: object) => void) => () => {})
  stubDesktop({ getStartupState, setStartupEnabled, onStartupState })
  render(<LaunchAtLoginSwitch />)
  await screen.findByText('자동 실행 설정을 확인하지 못했습니다.')
  const toggle = screen.getByRole<HTMLInputElement>('switch')
  expect(toggle.disabled).toBe(true)

  fireEvent.focus(window)
  await waitFor(() => expect(toggle.checked).toBe(true))
  expect(screen.queryByRole('alert')).toBeNull()
  screen.getByText(/Quorvane을 허용해 주세요/)

  fireEvent.click(toggle)
  await screen.findByText(/변경하지 못했습니다/)
  expect(setStartupEnabled.mock.calls).toEqual([[false]])
  expect(toggle.checked).toBe(true)

  act(() => onStartupState.mock.lastCall?.[0]({ supported: false }))
  expect(screen.queryByRole('switch')).toBeNull()
})
