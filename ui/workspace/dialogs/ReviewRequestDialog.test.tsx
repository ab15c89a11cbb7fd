import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { forgetUnsentTexts } from '../../core/state/unsentTexts.ts'
import type { DraftKind, Opened } from '../page/pageState.ts'
import { show } from '../page/show.ts'
import { aPage, aRecord, openOf, PATHS } from '../testing/aPage.ts'
import { ReviewRequestDialog } from './ReviewRequestDialog.tsx'

afterEach(() => {
  cleanup()
  forgetUnsentTexts()
})

it('keeps a typed memo until it is sent, and else begins with the last one, to be typed over', async () => {
  const { page, backend } = await aPage('document-draft', 'TEAM')
  const draft = (more: object) => {
    backend.answers[`GET ${PATHS['document-draft']}`] = aRecord('document-draft', 'mine', {
      changedSections: ['BASIC'],
      ...more,
    })
  }
  const memoAfter = async (typed: string | null) => {
    await show(page, { kind: 'document', id: 2 })
    await show(page, { kind: 'document-draft', id: 1 })
    const open = openOf(page) as Opened<DraftKind>
    cleanup()
    render(<ReviewRequestDialog page={page} open={open} isBusy={false} onClose={() => {}} />)
    const field = screen.getByRole<HTMLTextAreaElement>('textbox')
    act(() => field.focus())
    const { value, selectionStart: from, selectionEnd: to } = field
    const before = `${value.slice(0, from)}[${value.slice(from, to)}]${value.slice(to)}`
    if (typed !== null) fireEvent.change(field, { target: { value: typed } })
    return [before, field.value]
  }
  draft({ reviewComment: 'last' })
  expect(await memoAfter('please look')).toEqual(['[last]', 'please look'])
  expect(await memoAfter('')).toEqual(['please look[]', ''])
  expect(await memoAfter('please')).toEqual(['[last]', 'please'])

  const requested = { status: 'REVIEW_REQUESTED', reviewComment: 'please' }
  backend.answers[`POST ${PATHS['document-draft']}/request-review`] = aRecord(
    'document-draft',
    'mine',
    requested,
  )
  fireEvent.click(screen.getByRole('button', { name: '메모 남기고 검토 요청' }))
  await expect.poll(() => openOf(page).record).toMatchObject(requested)
  draft({ reviewComment: 'from another window' })
  expect(await memoAfter(null)).toEqual(['[from another window]', 'from another window'])
})
