import { describe, expect, it, vi } from 'vitest'
import { restoreDocumentVersion } from '../../core/api/documents.ts'
import { getCurrentDecision } from '../../core/dialogs/decisionQueue.ts'
import { muted } from '../../core/message.ts'
import { beginSession } from '../../core/session/currentUser.ts'
import { aUser } from '../../core/testing/records.ts'
import { heldAnswer, refusal } from '../../core/testing/stubBackend.ts'
import { aDocumentDetail, aDocumentDraftDetail } from '../../model/testing/details.ts'
import {
  beginNewDocument,
  continueDraft,
  createNewDocument,
  startEditing,
} from '../operations/documents.ts'
import { startDraft } from '../operations/drafts.ts'
import { restoreVersion } from '../operations/restoring.ts'
import {
  answerQuestion,
  aPage,
  aRecord,
  openOf,
  PATHS,
  shownName,
  typeName,
} from '../testing/aPage.ts'
import type { Page } from './page.ts'
import { restoreRecentWork } from './recentWork.ts'
import { isRefreshDue, refresh } from './refresh.ts'
import { show } from './show.ts'

const B = { kind: 'document', id: 2 } as const
const restore = (page: Page) =>
  restoreVersion(page, () => restoreDocumentVersion(1, 5), muted('')).catch(() => {})

describe.each([
  [
    'a click',
    'PERSONAL',
    `GET ${PATHS.category}`,
    'category',
    (page: Page) => show(page, { kind: 'category', id: 1 }),
  ],
  [
    'a recent-work tab',
    'TEAM',
    `GET ${PATHS['document-draft']}`,
    'document-draft',
    (page: Page) => restoreRecentWork(page, { documentDraftId: 1 }),
  ],
  ['the start of editing', 'PERSONAL', `GET ${PATHS.document}`, 'document', startEditing],
  [
    'the start of a draft',
    'TEAM',
    'POST /api/documents/1/drafts/start',
    'document-draft',
    startDraft,
  ],
  [
    'a new document',
    'PERSONAL',
    'POST /api/workspaces/1/documents',
    'document',
    (page: Page) => createNewDocument(page, null, 'API'),
  ],
  [
    'a new draft',
    'TEAM',
    'POST /api/workspaces/1/drafts/new',
    'document-draft',
    (page: Page) => createNewDocument(page, null, 'API'),
  ],
  [
    'a restored version',
    'PERSONAL',
    'POST /api/documents/1/versions/5/restore',
    'document',
    restore,
  ],
] as const)('the answer to %s', (_, scope, call, kind, act) => {
  async function begin() {
    const { page, backend } = await aPage('document', scope)
    const held = heldAnswer<unknown>()
    backend.answers[call] = held.answer
    const calls = backend.countOf(call)
    const done = act(page)
    await expect.poll(() => backend.countOf(call)).toBe(calls + 1)
    const answer = async (value: unknown) => {
      held.give(value)
      await done
    }
    return { page, answer }
  }

  it('is shown', async () => {
    const { page, answer } = await begin()
    await answer(aRecord(kind, 'A'))
    expect([openOf(page).kind, shownName(page), page.read().busy]).toEqual([kind, 'A', null])
  })

  it.each([
    ['a success', () => aRecord(kind, 'A')],
    ['a failure', () => refusal(500)],
  ])('leaves what was opened since alone, as %s', async (_, outcome) => {
    const { page, answer } = await begin()
    await show(page, B)
    typeName(page, 'typed into B')
    const { open, message } = page.read()
    await answer(outcome())
    expect(page.read().open).toBe(open)
    expect(page.read()).toMatchObject({ message, busy: null })
    expect(getCurrentDecision()).toBeNull()
  })
})

it.each([
  ['a click', 'document:2', (page: Page) => show(page, B)],
  ['the start of editing', 'document:1', startEditing],
  ['the start of a draft that is known', 'document-draft:1', startDraft],
  ['the start of another', 'document-draft:9', startDraft],
])('%s leads to the page that holds typed text', async (_, written, act) => {
  const { page, backend } = await aPage('document', 'TEAM')
  beginSession(aUser())
  const start = 'POST /api/documents/1/drafts/start'
  backend.answers[start] = aDocumentDraftDetail(9)
  vi.mocked(page.returnToText).mockImplementation((targetKey) => targetKey === written)
  const { open } = page.read()
  await act(page)
  expect(page.read()).toMatchObject({ open, busy: null })
  expect(backend.countOf(start)).toBe(written === 'document-draft:9' ? 1 : 0)
})

it('shows a restored version also beside a page that holds typed text of the document', async () => {
  const { page, backend } = await aPage('document')
  backend.answers['POST /api/documents/1/versions/5/restore'] = aRecord('document', 'restored')
  vi.mocked(page.returnToText).mockReturnValue(true)
  await restore(page)
  expect(shownName(page)).toBe('restored')
})

it('asks again only about what was typed while a new document was on its way', async () => {
  const { page, backend } = await aPage('document')
  const held = heldAnswer<unknown>()
  backend.answers['POST /api/workspaces/1/documents'] = held.answer
  typeName(page, 'given up')
  await Promise.all([beginNewDocument(page, null), answerQuestion(true)])
  const creation = createNewDocument(page, null, 'TEXT')
  const row = page.lists.read().documents.at(-1)
  expect(row).toMatchObject({ title: '새 일반 문서 1' })
  expect(await show(page, { kind: 'document', id: row?.id ?? 0 })).toBe(false)

  typeName(page, 'typed since')
  held.give(aDocumentDetail(3))
  await Promise.all([creation, answerQuestion(false)])
  expect(shownName(page)).toBe('typed since')
  expect(page.lists.read().documents.map(({ id }) => id)).toEqual([1, 2, 3])
})

it.each([
  ['WORKING', 'edit'],
  ['REJECTED', 'edit'],
  ['REVIEW_REQUESTED', 'view'],
  ['MERGED', 'view'],
])('opens a %s draft to %s', async (status, mode) => {
  const { page, backend } = await aPage(null, 'TEAM')
  const draft = aRecord('document-draft', 'A', { status })
  backend.answers[`GET ${PATHS['document-draft']}`] = draft
  await show(page, { kind: 'document-draft', id: 1 })
  expect(openOf(page)).toMatchObject({ mode })
})

describe.each([
  ['document-draft', 'POST /api/documents/1/drafts/start', { documentDraftId: 1 }],
  ['category-draft', 'POST /api/categories/1/drafts/start', { categoryDraftId: 1 }],
] as const)("the user's own %s", (kind, start, restore) => {
  const target = { kind, id: 1 }
  const written = { actorName: aUser().username, sourceDocumentId: 1, sourceCategoryId: 1 }
  const overtaken = { ...written, sourceVersionId: 1, reviewBaselineVersionId: 2 }

  /** Once opened, its record is behind the official version. */
  async function begin(isOpen: boolean, record: object = overtaken) {
    const { page, backend } = await aPage(null, 'TEAM')
    beginSession(aUser())
    const path = `GET ${PATHS[kind]}`
    if (isOpen) {
      backend.answers[path] = aRecord(kind, 'mine', written)
      await show(page, target)
    }
    backend.answers[path] = aRecord(kind, 'mine', record)
    backend.answers[start] = aRecord(kind, 'mine and theirs', written)
    return { page, backend }
  }

  it.each([
    ['a press on its row', false, (page: Page) => show(page, target)],
    ['a press on its row while it is open', true, (page: Page) => show(page, target)],
    ['a recent-work tab', false, (page: Page) => restoreRecentWork(page, restore)],
    ['its recent-work tab', true, (page: Page) => restoreRecentWork(page, restore)],
    ['a return to its editor', true, continueDraft],
  ])('has what was approved since after %s', async (_, isOpen, act) => {
    const { page } = await begin(isOpen)
    await act(page)
    if (isRefreshDue(page.read())) await refresh(page)
    expect(shownName(page)).toBe('mine and theirs')
  })

  it.each([
    ['of a colleague', { ...overtaken, actorName: 'doyun@example.com' }],
    ['in review', { ...overtaken, status: 'REVIEW_REQUESTED' }],
    ['in the history', { ...overtaken, status: 'REJECTED', isOpen: false }],
    ['on the latest version', written],
  ])('is only read when it is one %s', async (_, record) => {
    const { page, backend } = await begin(false, record)
    await show(page, target)
    expect([shownName(page), backend.countOf(start)]).toEqual(['mine', 0])
  })

  it('is only read by a refresh, and under typed text', async () => {
    const { page, backend } = await begin(true)
    await refresh(page)
    expect(shownName(page)).toBe('mine')
    typeName(page, 'typed')
    await restoreRecentWork(page, restore)
    await refresh(page)
    expect([shownName(page), backend.countOf(start)]).toEqual(['typed', 0])
  })

  it('leaves what is typed meanwhile on the version that it was begun on', async () => {
    const { page, backend } = await begin(true)
    const { record } = openOf(page)
    backend.answers[start] = () => {
      typeName(page, 'typed')
      return aRecord(kind, 'mine and theirs', { ...written, sourceVersionId: 2 })
    }
    await show(page, target)
    await refresh(page)
    expect([shownName(page), backend.countOf(start)]).toEqual(['typed', 1])
    expect(openOf(page).record).toEqual(record)
  })

  it('opens as it is stored by now when that fails', async () => {
    const { page, backend } = await begin(false)
    backend.answers[start] = () => {
      backend.answers[`GET ${PATHS[kind]}`] = aRecord(kind, 'done all the same', written)
      return refusal(502)
    }
    await show(page, target)
    expect(shownName(page)).toBe('done all the same')
  })
})

it('reads a category that failed again at the next click', async () => {
  const { page, backend } = await aPage(null)
  const target = { kind: 'category', id: 1 } as const
  backend.answers[`GET ${PATHS.category}`] = refusal(500, 'Out of order')
  await show(page, target)
  expect(page.read().open).toEqual({ kind: 'failed', target, failure: 'Out of order' })
  backend.answers[`GET ${PATHS.category}`] = aRecord('category', 'there again')
  await show(page, target)
  expect(shownName(page)).toBe('there again')
  expect(page.onLost).toHaveBeenLastCalledWith('category:1', null)
})

it('shows no failure where the user has no drafts at all', async () => {
  const { page, backend } = await aPage(null, 'TEAM')
  const body = { message: 'in any words', code: 'CATEGORY_DRAFTS_FORBIDDEN' }
  backend.answers[`GET ${PATHS['category-draft']}`] = Response.json(body, { status: 403 })
  await show(page, { kind: 'category-draft', id: 1 })
  expect(page.read().open.kind).toBe('nothing')
})

it('opens the history at a restored version once its document is there', async () => {
  const { page } = await aPage('category')
  await restoreRecentWork(page, { categoryId: 1, documentId: 2, documentVersionId: 7 })
  expect(shownName(page)).toBe('Document 2')
  expect(page.read().dialog).toEqual({ name: 'versions', versionId: 7 })
  await show(page, { kind: 'document', id: 1 })
  expect(page.read().dialog).toBeNull()
})
