import { cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { DocsSidebarMode } from '../../core/screens/recentWork.ts'
import { keepUnsentText, readUnsentText } from '../../core/state/unsentTexts.ts'
import { removeDraft } from '../operations/drafts.ts'
import { answerQuestion, aPage, openOf, typeName } from '../testing/aPage.ts'
import type { Page } from './page.ts'
import { keyOf, NOTHING } from './pageState.ts'
import { show } from './show.ts'
import { useFrameTies } from './useFrameTies.ts'

afterEach(cleanup)

function tie(page: Page, mode: DocsSidebarMode): (mode: DocsSidebarMode) => void {
  const frame = {
    isDeleted: false,
    onRequestSidebarModeChange: vi.fn(),
    onUnsavedChange: vi.fn(),
  }
  const { rerender } = renderHook(
    (sidebarMode) => useFrameTies(page, page.read().open, false, { ...frame, sidebarMode }),
    { initialProps: mode },
  )
  return rerender
}

function switchMode(page: Page, from: DocsSidebarMode, to: DocsSidebarMode): void {
  tie(page, from)(to)
}

it.each([
  ['document', 'documents', 'drafts', 'nothing'],
  ['category-draft', 'drafts', 'documents', 'nothing'],
  ['document-draft', 'documents', 'drafts', 'document-draft'],
  ['document', 'drafts', 'documents', 'document'],
] as const)('leaves of a %s, from the %s to the %s: %s', async (kind, from, to, left) => {
  const { page } = await aPage(kind, 'TEAM')
  switchMode(page, from, to)
  expect(page.read().open).toMatchObject(left === 'nothing' ? NOTHING : { kind: left })
})

it('shows the category of a deleted draft on the way back to the documents', async () => {
  const { page, backend } = await aPage('category-draft', 'TEAM')
  backend.answers['DELETE /api/category-drafts/1'] = undefined
  await Promise.all([removeDraft(page, 'delete'), answerQuestion(true)])
  switchMode(page, 'drafts', 'documents')
  await waitFor(() =>
    expect(page.read().open).toMatchObject({ kind: 'category', record: { id: 1 } }),
  )
})

const LEAVE = {
  'another document': (page: Page, isEdited: boolean) =>
    Promise.all([show(page, { kind: 'document', id: 2 }), isEdited && answerQuestion(true)]),
  'the end of the page': () => cleanup(),
}

it.each([
  ['another document', true, ''],
  ['another document', false, 'why'],
  ['the end of the page', true, ''],
  ['the end of the page', false, 'why'],
] as const)(
  'after %s (with edits given up: %s) the memo of the version is "%s"',
  async (way, isEdited, left) => {
    const { page } = await aPage('document')
    tie(page, 'documents')
    const about = keyOf(openOf(page))
    keepUnsentText(about, 'why')
    if (isEdited) typeName(page, 'edited')
    await LEAVE[way](page, isEdited)
    expect(readUnsentText(about)).toBe(left)
  },
)
