import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import type { DraftKind, Opened } from '../page/pageState.ts'
import { aPage, openOf } from '../testing/aPage.ts'
import { ReviewRequestDialog } from './ReviewRequestDialog.tsx'

afterEach(cleanup)

it('holds the window while it has a memo that nobody has sent', async () => {
  const { page } = await aPage('document-draft', 'TEAM')
  const open = openOf(page) as Opened<DraftKind>
  const dialog = (shown: Opened<DraftKind>) => (
    <ReviewRequestDialog page={page} open={shown} isBusy={false} onClose={() => {}} />
  )
  const { unmount } = render(dialog(open))
  const mayUnload = () => fireEvent(window, new Event('beforeunload', { cancelable: true }))
  expect(mayUnload()).toBe(true)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'please look' } })
  expect(mayUnload()).toBe(false)
  unmount()
  expect(mayUnload()).toBe(true)
  render(dialog({ ...open, memo: 'kept from the last opening' }))
  expect(mayUnload()).toBe(false)
})
