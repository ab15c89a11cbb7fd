import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { ParameterRow } from '../../../contract/api/rows.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { noteSyllables } from '../../core/keyboard/endOfSyllable.ts'
import { muted } from '../../core/message.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser } from '../../core/testing/records.ts'
import { heldAnswer, refusal } from '../../core/testing/stubBackend.ts'
import { aDocumentDetail, aDocumentDraftDetail } from '../../model/testing/details.ts'
import { WorkspaceLists } from '../lists/WorkspaceLists.tsx'
import { setMode } from '../operations/documents.ts'
import { saveDraft } from '../operations/drafts.ts'
import type { Page } from '../page/page.ts'
import type { Kind } from '../page/pageState.ts'
import { restoreRecentWork } from '../page/recentWork.ts'
import { forgetStored, isRefreshDue, refresh } from '../page/refresh.ts'
import { rightsOf } from '../page/rights.ts'
import { show } from '../page/show.ts'
import { isUnsaved } from '../page/unsaved.ts'
import { aPage, edit, shownName } from '../testing/aPage.ts'
import { WorkArea } from './WorkArea.tsx'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const NEXT = { kind: 'document', id: 2 } as const

const title = () => document.querySelector('.docs-strip-title')?.textContent ?? ''
const isLoading = () => screen.queryByText(/문서를 불러오는 중입니다/) !== null

/** Shows the document "stored"; the answer for the next one waits. */
async function aWorkArea(scope: Workspace['scope'] = 'PERSONAL', kind: Kind = 'document') {
  const { page, backend } = await aPage(kind, scope)
  const next = heldAnswer()
  backend.answers['GET /api/documents/2'] = next.answer
  const context = { user: aUser(), workspace: page.workspace, navigate: () => {} }
  const area = (state = page.read()) => (
    <ScreenContext value={context}>
      <WorkspaceLists>
        <WorkArea
          {...{ page, state }}
          mode="documents"
          rights={rightsOf(page.workspace, state.open)}
          isUnsaved={isUnsaved(state.open)}
        />
      </WorkspaceLists>
    </ScreenContext>
  )
  const { rerender } = await act(async () => render(area()))
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame'] })
  const answer = () => {
    next.give(aDocumentDetail(2, { title: 'next' }))
    // The press is painted first.
    act(() => vi.advanceTimersByTime(20))
  }
  return { page, backend, answer, draw: () => rerender(area()) }
}

it('keeps the former document until the next one is there, but takes no more text for it', async () => {
  const { page, answer, draw } = await aWorkArea()
  const isInert = () => document.querySelector('.docs-strip-title')?.closest('[inert]') !== null
  const showing = show(page, NEXT)
  draw()
  act(() => vi.advanceTimersByTime(5000))
  expect([title().includes('stored'), isInert(), isLoading()]).toEqual([true, true, true])
  expect(screen.getByText(/문서를 불러오는 중입니다/).closest('[inert]')).toBeNull()

  answer()
  await showing
  draw()
  expect([title().includes('next'), isInert(), isLoading()]).toEqual([true, false, false])
})

it.each([
  ['a colleague has changed another', { description: 'theirs' }, true],
  ['a colleague has changed this one', { title: 'theirs' }, false],
])('leaves the caret in the field that was about to be edited: %s', async (_, change, isKept) => {
  const { page, backend, draw } = await aWorkArea()
  vi.useRealTimers()
  setMode(page, 'edit')
  draw()
  const field = await screen.findByLabelText<HTMLInputElement>('문서 제목')
  field.focus()
  field.setSelectionRange(2, 2)
  backend.answers['GET /api/documents/1'] = aDocumentDetail(1, { title: 'stored', ...change })
  await refresh(page)
  draw()
  // At the latest, the keyboard goes on from the document, not from the top of the page.
  await waitFor(() => expect(document.activeElement).not.toBe(document.body))
  const fieldNow = screen.getByLabelText<HTMLInputElement>('문서 제목')
  expect(fieldNow).not.toBe(field)
  expect(document.activeElement === fieldNow && fieldNow.selectionStart === 2).toBe(isKept)
})

it('breaks no syllable of a memo to show what a colleague has changed, nor folds it', async () => {
  noteSyllables()
  const { page, backend, draw } = await aWorkArea()
  vi.useRealTimers()
  setMode(page, 'edit')
  draw()
  const memo = await screen.findByLabelText('버전 메모 추가')
  memo.focus()
  fireEvent.compositionStart(memo)
  backend.answers['GET /api/documents/1'] = aDocumentDetail(1, { title: 'theirs' })
  const refreshing = refresh(page)
  await Promise.race([refreshing, new Promise((resolve) => setTimeout(resolve, 100))])
  expect(shownName(page)).toBe('stored')
  fireEvent.compositionEnd(memo)
  await refreshing
  expect(shownName(page)).toBe('theirs')
  draw()
  await waitFor(() => expect(document.activeElement?.closest('details[open]')).not.toBeNull())
  expect(memo.isConnected).toBe(false)
})

const PARAMETER: Omit<ParameterRow, 'id' | 'keyName'> = {
  location: 'QUERY',
  dataType: 'STRING',
  required: false,
  exampleValue: '',
  defaultValue: '',
  enumValues: '',
  description: '',
  sortOrder: 0,
}

it('gives the caret to no other row that is as empty', async () => {
  const { page, backend, draw } = await aWorkArea()
  vi.useRealTimers()
  const stored = (...names: string[]) =>
    aDocumentDetail(1, {
      queryParameters: names.map((keyName, id) => ({ ...PARAMETER, id, keyName })),
    })
  const describe = () => screen.getByLabelText<HTMLInputElement>(/^(page|size) 설명$/)
  backend.answers['GET /api/documents/1'] = stored('size')
  await refresh(page)
  setMode(page, 'edit')
  draw()
  await screen.findByLabelText('문서 제목')
  describe().focus()
  backend.answers['GET /api/documents/1'] = stored('page', 'size')
  await refresh(page)
  draw()
  await waitFor(() => expect(document.activeElement).not.toBe(document.body))
  expect(document.activeElement).not.toBe(describe())
})

it('keeps what is typed into a dialog of the editor, and shows what a colleague changed afterwards', async () => {
  const { page, backend, draw } = await aWorkArea()
  vi.useRealTimers()
  const stored = (title: string) =>
    aDocumentDetail(1, { title, method: 'POST', requestBodyFormat: 'JSON' })
  const change = async (title: string) => {
    backend.answers['GET /api/documents/1'] = stored(title)
    await refresh(page)
    draw()
  }
  await change('stored')
  setMode(page, 'edit')
  draw()
  await screen.findByLabelText('문서 제목')
  fireEvent.click(screen.getByRole('button', { name: 'JSON 붙여넣기' }))
  const sample = within(await screen.findByRole('dialog')).getByRole('textbox')
  fireEvent.change(sample, { target: { value: '{"typed": 1}' } })

  await change('theirs')
  expect([sample.isConnected, isRefreshDue(page.read())]).toEqual([true, false])
  fireEvent.click(screen.getByRole('button', { name: '취소' }))
  await waitFor(() => expect(isRefreshDue(page.read())).toBe(true))
})

it('does nothing with the next document that was pressed in the former', async () => {
  const { page, backend, answer, draw } = await aWorkArea('TEAM')
  const showing = show(page, NEXT)
  draw()
  for (const name of ['버전 보기', '수정 시작']) {
    fireEvent.click(screen.getByRole('button', { name }))
  }
  answer()
  await showing
  expect(page.read().dialog).toBeNull()
  expect(backend.calls.filter((call) => call.startsWith('POST'))).toEqual([])
})

const typeTitle = (page: Page) => edit(page, { title: `${shownName(page)}!` })

it.each<[string, Kind, (page: Page) => void, (page: Page) => void]>([
  ['its author types on', 'document-draft', () => {}, typeTitle],
  ['who typed during the save types on', 'document-draft', typeTitle, typeTitle],
  ['its author types on', 'category-draft', () => {}, (page) => edit(page, { name: 'next' })],
  ['it is deleted', 'document-draft', () => {}, forgetStored],
])('calls a draft saved only until %s: %s', async (_, kind, before, change) => {
  const { page, draw } = await aWorkArea('TEAM', kind)
  vi.useRealTimers()
  before(page)
  page.update((state) => ({ ...state, message: muted('저장되었습니다.') }))
  draw()
  await screen.findByText('저장되었습니다.')
  change(page)
  draw()
  expect(screen.queryByText('저장되었습니다.')).toBeNull()
})

it('says that converted keys wait for a save until they are saved', async () => {
  const { page, backend, draw } = await aWorkArea('TEAM', 'document-draft')
  vi.useRealTimers()
  const stored = aDocumentDraftDetail(1, {
    queryParameters: [{ ...PARAMETER, id: 1, keyName: 'page_size' }],
  })
  backend.answers['GET /api/drafts/1'] = stored
  await refresh(page)
  setMode(page, 'edit')
  draw()
  fireEvent.click(await screen.findByRole('button', { name: '키 변환' }))
  fireEvent.click(await screen.findByRole('button', { name: 'camelCase 적용' }))
  typeTitle(page)
  draw()
  const note = () => screen.queryByText(/저장해야 반영됩니다/)
  expect(note()).not.toBeNull()

  const save = async (answer: unknown) => {
    backend.answers['PUT /api/drafts/1'] = answer
    await saveDraft(page)
    draw()
  }
  await save(refusal(503, 'Later.'))
  expect(note()).not.toBeNull()
  await save(stored)
  expect(note()).toBeNull()
})

it('keeps nothing for a recent-work tab, whose page may not have been in sight', async () => {
  const { page, draw } = await aWorkArea()
  void restoreRecentWork(page, { documentId: NEXT.id })
  draw()
  expect([title(), isLoading()]).toEqual(['', true])
})
