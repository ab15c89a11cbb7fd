import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { DesktopUpdateState } from '../../../contract/desktop.ts'
import { stubDesktop } from '../testing/stubDesktop.ts'
import { RequiredDesktopUpdateScreen } from './RequiredDesktopUpdateScreen.tsx'
import type { BlockedGate } from './updateGate.ts'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  stubDesktop(null)
})

const BLOCKED: BlockedGate = {
  status: 'blocked',
  message: '새 버전이 배포되었습니다.',
  currentVersion: '0.0.163',
  latestVersion: '0.0.164',
  downloadUrl: 'https://quorvane.example/Quorvane.exe',
}

function show(state: BlockedGate) {
  render(<RequiredDesktopUpdateScreen state={state} isDesktopMacWindow={false} />)
  return screen.getAllByRole<HTMLButtonElement>('button')[0] as HTMLButtonElement
}

describe('the button', () => {
  it.each<[Partial<DesktopUpdateState>, string, boolean]>([
    [{ status: 'ready', mode: 'automatic' }, '설치 후 다시 시작', true],
    [{ status: 'ready', mode: 'installer' }, '설치 창 열기', true],
    [{ status: 'error' }, '다시 시도', true],
    [{ status: 'installing' }, '설치 시작 중...', false],
    [{ status: 'downloading' }, '자동 다운로드 중...', false],
  ])('of %j is %j', (update, label, isEnabled) => {
    const state = { status: 'ready', currentVersion: '0.0.163', ...update } as const
    const button = show({ ...BLOCKED, update: state })
    expect([button.textContent, button.ariaDisabled !== 'true']).toEqual([label, isEnabled])
  })

  it('installs, and shows why that failed until the next try', async () => {
    const installDesktopUpdate = vi.fn().mockRejectedValueOnce(new Error('서명이 다릅니다.'))
    stubDesktop({ installDesktopUpdate })
    const button = show({ ...BLOCKED, update: { status: 'ready', currentVersion: '0.0.163' } })
    await act(async () => fireEvent.click(button))
    expect(screen.getByRole('alert').textContent).toBe('서명이 다릅니다.')
    await act(async () => fireEvent.click(button))
    expect(screen.getByRole('alert').textContent).toBe('')
  })

  it('after an error offers the installer, and says when that is missing, too', async () => {
    const downloadRequiredDesktopUpdate = vi
      .fn()
      .mockRejectedValueOnce(new Error('파일이 없습니다.'))
    stubDesktop({ downloadRequiredDesktopUpdate })
    show({ ...BLOCKED, update: { status: 'error', currentVersion: '0.0.163' } })
    await act(async () => fireEvent.click(screen.getByText('새 버전 다운로드')))
    expect(downloadRequiredDesktopUpdate).toHaveBeenCalledWith(BLOCKED.downloadUrl)
    expect(screen.getByRole('alert').textContent).toBe('파일이 없습니다.')
  })

  it('opens the installer address where no host can download it', async () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null)
    const button = show(BLOCKED)
    await act(async () => fireEvent.click(button))
    expect(open).toHaveBeenCalledWith(BLOCKED.downloadUrl, '_blank', 'noopener,noreferrer')
    expect([button.textContent, button.ariaDisabled]).toEqual(['다운로드 시작 중...', 'true'])
  })

  it('waits for the operator when there is no address', () => {
    expect(show({ ...BLOCKED, downloadUrl: '' }).disabled).toBe(true)
    expect(screen.getByText(/운영자에게 문의해 주세요/)).toBeTruthy()
  })
})
