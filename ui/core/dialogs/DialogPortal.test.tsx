import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Dialog } from './Dialog.tsx'
import { DialogPortal } from './DialogPortal.tsx'
import { HiddenScreenContext } from './hiddenScreen.ts'

const portal = () => document.querySelector('.app-dialog-portal')
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

function Owner({ isBusy = false, onClose }: { isBusy?: boolean; onClose: () => void }) {
  const [isOpen, setOpen] = useState(false)
  const close = () => {
    onClose()
    if (!isBusy) setOpen(false)
  }
  return (
    <>
      <button type="button" onClick={() => setOpen(true)}>
        open
      </button>
      {isOpen && (
        <DialogPortal>
          <Dialog title="제목" onClose={close}>
            <input aria-label="field" />
          </Dialog>
        </DialogPortal>
      )}
    </>
  )
}

async function openDialog() {
  const opener = screen.getByText('open')
  opener.focus()
  fireEvent.click(opener)
  await wait(50)
  expect(document.activeElement).toBe(screen.getByLabelText('field'))
  return opener
}

const pressEscape = () => fireEvent.keyDown(document.body, { key: 'Escape' })

beforeEach(() => {
  vi.useFakeTimers()
  document.documentElement.style.setProperty('--ui-motion-exit', '.32s')
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  document.documentElement.removeAttribute('style')
})

it('closes once, after the exit motion, and gives the focus back at once', async () => {
  const onClose = vi.fn()
  render(<Owner onClose={onClose} />)
  const opener = await openDialog()
  fireEvent.click(screen.getByLabelText('닫기'))
  fireEvent.click(screen.getByLabelText('닫기'))
  expect(portal()?.getAttribute('data-motion-state')).toBe('closing')
  expect(portal()?.hasAttribute('inert')).toBe(true)
  expect(document.activeElement).toBe(opener)
  await wait(343)
  expect(onClose).not.toHaveBeenCalled()
  await wait(1)
  expect(onClose).toHaveBeenCalledOnce()
  expect(portal()).toBeNull()
})

it.each(['pointerDown', 'keyDown'] as const)(
  'opens again by a %s while it fades',
  async (press) => {
    render(<Owner onClose={() => {}} />)
    const opener = await openDialog()
    pressEscape()
    await wait(100)
    fireEvent[press](opener)
    fireEvent.click(opener)
    await wait(1000)
    expect(portal()?.getAttribute('data-motion-state')).toBe('open')
  },
)

it('comes back when its owner refuses to close', async () => {
  render(<Owner isBusy onClose={() => {}} />)
  await openDialog()
  pressEscape()
  await wait(344)
  expect(portal()?.getAttribute('data-motion-state')).toBe('open')
  expect(portal()?.hasAttribute('inert')).toBe(false)
  await wait(50)
  expect(document.activeElement).toBe(screen.getByLabelText('field'))
})

it('closes at once for people who prefer reduced motion', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  render(<Owner onClose={() => {}} />)
  await openDialog()
  pressEscape()
  expect(portal()).toBeNull()
})

it('leaves a child that cannot close as it is', () => {
  render(
    <DialogPortal className="docs-shell hidden">
      <p>text</p>
    </DialogPortal>,
  )
  expect(portal()?.className).toBe('app-dialog-portal docs-shell hidden')
  expect(portal()?.textContent).toBe('text')
})

it('gives Escape to the newest dialog that is not hidden', async () => {
  const closed: string[] = []
  const dialog = (name: string) => (
    <Dialog title={name} onClose={() => closed.push(name)}>
      {name}
    </Dialog>
  )
  render(
    <>
      <DialogPortal>{dialog('below')}</DialogPortal>
      <DialogPortal>{dialog('above')}</DialogPortal>
      <HiddenScreenContext value={true}>
        <DialogPortal>{dialog('hidden')}</DialogPortal>
      </HiddenScreenContext>
    </>,
  )
  pressEscape()
  await wait(344)
  expect(closed).toEqual(['above'])
})
