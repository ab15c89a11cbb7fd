import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useRef, useState } from 'react'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { Dialog } from './Dialog.tsx'
import { DialogPortal } from './DialogPortal.tsx'
import { Popover } from './Popover.tsx'

function Example() {
  const [isOpen, setOpen] = useState(true)
  const button = useRef<HTMLButtonElement>(null)
  return (
    <>
      <button ref={button} type="button">
        open
      </button>
      {isOpen && (
        <Popover anchor={button} label="panel" width={400} onClose={() => setOpen(false)}>
          <button type="button">first</button>
          <button type="button" onClick={() => setOpen(false)}>
            last
          </button>
        </Popover>
      )}
    </>
  )
}

const panel = () => screen.queryByRole('dialog', { name: 'panel' })
const focus = (name: string) => screen.getByText(name).focus()
const press = (key: string, shiftKey = false) => {
  const isLeftToBrowser = fireEvent.keyDown(document.activeElement as Element, { key, shiftKey })
  return [document.activeElement?.textContent, isLeftToBrowser]
}

beforeEach(() => void render(<Example />))
afterEach(cleanup)

it('stands behind its button in the tab order', () => {
  focus('open')
  expect(press('Tab')).toEqual(['first', false])
  expect(press('Tab', true)).toEqual(['open', false])
  focus('last')
  expect(press('Tab')).toEqual(['open', true])
  expect(panel()).toBeNull()
})

it('closes by Escape, with the focus back on its button, and by a press outside', () => {
  fireEvent.pointerDown(screen.getByText('first'))
  fireEvent.pointerDown(screen.getByText('open'))
  focus('first')
  expect(press('Escape')).toEqual(['open', false])
  expect(panel()).toBeNull()
  cleanup()
  render(<Example />)
  fireEvent.pointerDown(document.body)
  expect(panel()).toBeNull()
})

it('stays under a question, whose answer is no press outside', () => {
  render(
    <DialogPortal>
      <Dialog title="question" closeLabel="answer" onClose={() => {}}>
        {null}
      </Dialog>
    </DialogPortal>,
  )
  fireEvent.pointerDown(screen.getByRole('button', { name: 'answer' }))
  expect(panel()).not.toBeNull()
})

it('gives the focus back to its button when a choice in it closes it', () => {
  focus('last')
  fireEvent.click(screen.getByText('last'))
  expect([panel(), document.activeElement?.textContent]).toEqual([null, 'open'])
})
