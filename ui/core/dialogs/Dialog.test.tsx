import { cleanup, createEvent, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { focusRegion } from '../keyboard/focusRegion.ts'
import { Dialog } from './Dialog.tsx'
import { DialogPortal } from './DialogPortal.tsx'
import { HiddenScreenContext } from './hiddenScreen.ts'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const pressEscape = () => fireEvent.keyDown(document.body, { key: 'Escape' })

it('closes only by its buttons while it needs an answer', () => {
  const onClose = vi.fn()
  render(<Dialog title="제목" needsAnswer onClose={onClose} />)
  pressEscape()
  const movesFocus = fireEvent.mouseDown(screen.getByRole('dialog').parentElement as Element)
  expect([onClose.mock.calls.length, movesFocus]).toEqual([0, false])
  fireEvent.click(screen.getByLabelText('닫기'))
  expect(onClose).toHaveBeenCalledOnce()
})

it.each([
  ['a button', '닫기', false],
  ['a text field', 'field', true],
])('takes Enter and Space on %s (%s) from the first moment: %s', (_, name, isTaken) => {
  vi.useFakeTimers({ toFake: ['performance'] })
  render(
    <Dialog title="제목" onClose={() => {}}>
      <input aria-label="field" />
    </Dialog>,
  )
  screen.getByLabelText(name).focus()
  const press = (key: string, time: number, repeat = false) => {
    const event = createEvent.keyDown(screen.getByLabelText(name), { key, repeat })
    Object.defineProperty(event, 'timeStamp', { value: performance.now() + time })
    return fireEvent(screen.getByLabelText(name), event)
  }
  expect([press('Enter', 200), press(' ', 299), press(' ', 900, true)]).toEqual(
    Array(3).fill(isTaken),
  )
  expect([press('Enter', 300), press('Enter', 900, true)]).toEqual([true, true])
})

it('is built at its first opening and keeps what it holds while closed', async () => {
  const page = (isOpen: boolean) => (
    <div id="root">
      <button type="button">card</button>
      <DialogPortal>
        <Dialog title="제목" isOpen={isOpen} locksPage initialFocus="panel" onClose={() => {}}>
          <input aria-label="field" />
        </Dialog>
      </DialogPortal>
    </div>
  )
  const lock = () => [
    document.querySelector('#root > [inert]') !== null,
    document.body.style.overflow,
  ]
  const { rerender } = render(page(false))
  expect(screen.queryByLabelText('field')).toBeNull()

  screen.getByText('card').focus()
  rerender(page(true))
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('dialog')))
  expect(lock()).toEqual([true, 'hidden'])
  fireEvent.change(screen.getByLabelText('field'), { target: { value: 'draft' } })

  rerender(page(false))
  expect(screen.queryByRole('dialog')).toBeNull()
  expect(lock()).toEqual([false, ''])
  expect(document.activeElement).toBe(screen.getByText('card'))
  expect(pressEscape()).toBe(true)

  rerender(page(true))
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'draft')
})

it('gives the focus back to a region, which takes it only when it is asked to', async () => {
  const page = (isOpen: boolean) => (
    <main>
      <Dialog title="제목" isOpen={isOpen} onClose={() => {}} />
    </main>
  )
  const { rerender } = render(page(false))
  focusRegion(screen.getByRole('main'))
  rerender(page(true))
  await waitFor(() => expect(document.activeElement).toBe(screen.getByLabelText('닫기')))
  rerender(page(false))
  expect(document.activeElement).toBe(screen.getByRole('main'))
})

it.each([
  ['together with', false],
  ['before', true],
])('gives the focus to what is left around an opener that went %s it', async (_case, staysOpen) => {
  const page = (isAdmin: boolean, isOpen: boolean) => (
    <section aria-label="team">
      <p>{isAdmin && <button type="button">invite</button>}</p>
      {isOpen && <Dialog title="제목" onClose={() => {}} />}
    </section>
  )
  const { rerender } = render(page(true, false))
  screen.getByText('invite').focus()
  rerender(page(true, true))
  await waitFor(() => expect(document.activeElement).toBe(screen.getByLabelText('닫기')))
  if (staysOpen) rerender(page(false, true))
  rerender(page(false, false))
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('paragraph')))
})

it('frees the page while its screen waits behind the sign-in page', () => {
  const page = (isHidden: boolean) => (
    <div id="root">
      <HiddenScreenContext value={isHidden}>
        <Dialog title="제목" locksPage onClose={() => {}} />
      </HiddenScreenContext>
    </div>
  )
  const { rerender } = render(page(false))
  expect(document.querySelector('#root > [inert]')).not.toBeNull()
  rerender(page(true))
  expect(document.querySelector('#root > [inert]')).toBeNull()
})
