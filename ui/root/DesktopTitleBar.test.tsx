import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { DesktopWindowState } from '../../contract/desktop.ts'
import { stubDesktop } from '../core/testing/stubDesktop.ts'
import { DesktopTitleBar } from './DesktopTitleBar.tsx'

afterEach(() => {
  cleanup()
  stubDesktop(null)
})

function stubBridge() {
  let push: (state: DesktopWindowState) => void = () => {}
  const bridge = {
    customWindowControls: true,
    getWindowState: async () => ({ maximized: false, fullscreen: false, focused: false }),
    onWindowStateChanged: (callback: typeof push) => {
      push = callback
      return () => {}
    },
    minimizeWindow: vi.fn(async () => true),
    closeWindow: vi.fn(async () => false),
    toggleMaximizeWindow: vi.fn(async () => true),
  }
  stubDesktop(bridge)
  return { bridge, push: (state: DesktopWindowState) => push(state) }
}

it('controls the window and says when that fails', async () => {
  const { bridge, push } = stubBridge()
  render(<DesktopTitleBar />)
  // Newer than the answer that is still under way.
  act(() => push({ maximized: true, fullscreen: false, focused: true }))
  await act(async () => fireEvent.click(screen.getByRole('button', { name: '이전 크기로 복원' })))
  expect(bridge.toggleMaximizeWindow).toHaveBeenCalledOnce()

  await act(async () => fireEvent.click(screen.getByRole('button', { name: '창 닫기' })))
  expect(screen.getByRole('alert').textContent).toMatch('창 제어에 실패했습니다.')
  await act(async () => fireEvent.click(screen.getByRole('button', { name: '최소화' })))
  expect(screen.queryByRole('alert')).toBeNull()

  const { dataset } = document.documentElement
  expect(dataset).toMatchObject({ customWindowControls: 'true', autoHideScrollbars: 'true' })
  cleanup()
  expect(dataset).not.toHaveProperty('customWindowControls')
  expect(dataset).not.toHaveProperty('autoHideScrollbars')
})

it.each([
  ['darwin', undefined],
  ['linux', 'true'],
])('leaves %s its own title bar; are scrollbars hidden there: %s', (platform, isHidden) => {
  stubDesktop({ platform, customWindowControls: false })
  expect(render(<DesktopTitleBar />).container.childElementCount).toBe(0)
  expect(document.documentElement.dataset.autoHideScrollbars).toBe(isHidden)
})
