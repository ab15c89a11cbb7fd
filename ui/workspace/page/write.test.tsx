import { describe, expect, it, vi } from 'vitest'
import { getCurrentDecision } from '../../core/dialogs/decisionQueue.ts'
import { forgetUnsentTexts, hasUnsentText, keepUnsentText } from '../../core/state/unsentTexts.ts'
import { heldAnswer, NO_NETWORK, refusal } from '../../core/testing/stubBackend.ts'
import { aDocumentDetail } from '../../model/testing/details.ts'
import { saveCategory } from '../operations/categories.ts'
import { saveDocument, setMode, startEditing } from '../operations/documents.ts'
import { saveDraft } from '../operations/drafts.ts'
import {
  answerQuestion,
  aPage,
  aRecord,
  openOf,
  PATHS,
  shownName,
  typeName,
} from '../testing/aPage.ts'
import { KINDS } from './kinds.ts'
import { keyOf } from './pageState.ts'
import { isRefreshDue, refresh } from './refresh.ts'
import { OVERTAKEN } from './save.ts'
import { show } from './show.ts'
import { isUnsaved } from './unsaved.ts'

describe.each([
  ['document', 'PERSONAL', saveDocument, 'VERSION_CONFLICT'],
  ['category', 'PERSONAL', saveCategory, undefined],
  ['document-draft', 'TEAM', saveDraft, 'VERSION_CONFLICT'],
  ['category-draft', 'TEAM', saveDraft, 'CATEGORY_VERSION_CONFLICT'],
] as const)('the save of a %s', (kind, scope, save, conflict) => {
  const [GET, PUT] = [`GET ${PATHS[kind]}`, `PUT ${PATHS[kind]}`]
  async function beginSave() {
    const { page, backend } = await aPage(kind, scope)
    const held = heldAnswer<unknown>()
    backend.answers[PUT] = held.answer
    setMode(page, 'edit')
    typeName(page, 'sent')
    const saving = save(page)
    await expect.poll(() => backend.countOf(PUT)).toBe(1)
    const answer = async (value: unknown = aRecord(kind, 'sent')) => {
      held.give(value)
      await saving
    }
    return { page, backend, answer }
  }

  it('moves only the stored state on', async () => {
    const { page, answer } = await beginSave()
    const { form, formKey } = openOf(page)
    vi.mocked(page.onLost).mockClear()
    await answer()
    expect(openOf(page).form).toBe(form)
    expect(openOf(page)).toMatchObject({ formKey, record: aRecord(kind, 'sent') })
    expect(isUnsaved(openOf(page))).toBe(false)
    expect(page.onLost).toHaveBeenCalledExactlyOnceWith(`${kind}:1`, null)
  })

  it('leaves what is typed meanwhile in its editor, unsaved, and is not sent twice', async () => {
    const { page, backend, answer } = await beginSave()
    typeName(page, 'sent and more')
    const { form, formKey, mode } = openOf(page)
    await save(page)
    await answer()
    expect(openOf(page).form).toBe(form)
    expect(openOf(page)).toMatchObject({ formKey, mode })
    expect([isUnsaved(openOf(page)), backend.countOf(PUT)]).toEqual([true, 1])
  })

  it.each([
    [refusal(409, 'Refresh', conflict), conflict ? OVERTAKEN : 'Refresh'],
    [NO_NETWORK, '네트워크 요청을 완료하지 못했습니다. 서버 연결을 확인해 주세요.'],
  ])('keeps the edits and says why it failed (%#)', async (failure, text) => {
    const { page, answer } = await beginSave()
    await answer(failure)
    expect(page.read()).toMatchObject({ busy: null, message: { text, tone: 'error' } })
    expect([shownName(page), isUnsaved(openOf(page))]).toEqual(['sent', true])
  })

  it.each([
    ['sent', false],
    ['sent and more', true],
  ])('is found stored where only its answer was lost, under "%s"', async (typed, isLeftUnsaved) => {
    const { page, backend, answer } = await beginSave()
    await answer(NO_NETWORK)
    typeName(page, typed)
    const { form, formKey } = openOf(page)
    keepUnsentText(keyOf(openOf(page)), 'memo')
    const record = aRecord(kind, 'sent', { updatedAt: '2026-03-30T00:00:00.000Z' })
    backend.answers[GET] = record
    expect(isRefreshDue(page.read())).toBe(true)
    await refresh(page)
    expect(openOf(page)).toMatchObject({ form, formKey, record })
    expect([isUnsaved(openOf(page)), page.read().message.tone]).toEqual([isLeftUnsaved, 'muted'])
    // That of a version has gone with it, but not that of a request for review.
    expect(hasUnsentText()).toBe(isLeftUnsaved || kind !== 'document')
    forgetUnsentTexts()
  })

  it.each([
    ['sent', false],
    ['theirs', true],
  ])('after a lost answer and a try offline finds "%s" stored', async (stored, isRefused) => {
    const { page, backend, answer } = await beginSave()
    await answer(NO_NETWORK)
    typeName(page, 'more')
    Object.assign(backend.answers, { [GET]: NO_NETWORK, [PUT]: NO_NETWORK })
    await save(page)

    const moved = { updatedAt: '2026-03-30T00:00:00.000Z', latestVersionNumber: 2 }
    backend.answers[GET] = aRecord(kind, stored, moved)
    backend.answers[PUT] = (body: object, query: object) =>
      !conflict || JSON.stringify({ body, query }).match(/"(2026-03-30|expectedLatest\w+":2\b)/)
        ? aRecord(kind, 'more', moved)
        : refusal(409, 'Refresh', conflict)
    await save(page)
    expect(page.read().message.text).toBe(isRefused ? OVERTAKEN : KINDS[kind].saved)
    expect([shownName(page), isUnsaved(openOf(page))]).toEqual(['more', isRefused])
  })

  it('asks nobody who goes on meanwhile, or once if more was typed', async () => {
    const first = await beginSave()
    // The patience with a slow save never ends here, however slow the machine is.
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const leaving = show(first.page, { kind: 'document', id: 2 })
    await first.answer()
    vi.useRealTimers()
    await leaving
    expect(shownName(first.page)).toBe('Document 2')

    const { page, answer } = await beginSave()
    typeName(page, 'sent and more')
    const presses = [1, 2].map(() => show(page, { kind: 'document', id: 2 }))
    await answer()
    await answerQuestion(false)
    expect(getCurrentDecision()).toBeNull()
    await Promise.all(presses)
    expect(shownName(page)).toBe('sent and more')
  })

  it('tells of its failure beside the lists once something else is open, until the next', async () => {
    const { page, answer } = await beginSave()
    await Promise.all([show(page, { kind: 'document', id: 2 }), answerQuestion(true)])
    await answer(refusal(409, 'Moved on'))
    expect(page.read()).toMatchObject({
      message: { text: '' },
      navigation: { failure: 'Moved on' },
    })
    expect(shownName(page)).toBe('Document 2')
    await show(page, { kind: 'document', id: 1 })
    expect(page.read().navigation.failure).toBe('')
  })

  it('is not undone by a refresh that began before it', async () => {
    const { page, backend, answer } = await beginSave()
    const older = heldAnswer<unknown>()
    backend.answers[GET] = older.answer
    const refreshing = refresh(page)
    await answer()
    older.give(aRecord(kind, 'stored'))
    await refreshing
    expect([shownName(page), page.read().isStale]).toEqual(['sent', true])
  })

  it('sends nothing for blanks around a name', async () => {
    const { page, backend } = await aPage(kind, scope)
    typeName(page, ' stored ')
    await save(page)
    expect(backend.countOf(PUT)).toBe(0)
    expect(page.read().message.text).toContain('변경된 내용이 없어')
  })
})

it('expects the version that the form was filled from, whatever was heard since', async () => {
  const { page, backend } = await aPage('document')
  await startEditing(page)
  typeName(page, 'mine')
  keepUnsentText(keyOf(openOf(page)), ' why ')
  const newer = aDocumentDetail(1, { title: 'theirs', latestVersionNumber: 2 })
  backend.answers['GET /api/workspaces/1/documents'] = [newer]
  backend.answers['GET /api/documents/1'] = newer
  await Promise.all([page.lists.reload(), refresh(page)])

  const sent = vi.fn(() => aDocumentDetail(1, { title: 'mine', latestVersionNumber: 3 }))
  backend.answers['PUT /api/documents/1'] = sent
  await saveDocument(page)
  expect(sent.mock.calls).toMatchObject([
    [{ document: { title: 'mine', expectedLatestVersionNumber: 1 }, versionComment: 'why' }, {}],
  ])
  expect([openOf(page).mode, hasUnsentText()]).toEqual(['view', false])
  expect(page.lists.read().documentsById.get(1)).toMatchObject({ latestVersionNumber: 3 })
})

it('changes only the lists with the answer for a document that was left', async () => {
  const { page, backend } = await aPage('document')
  const held = heldAnswer<unknown>()
  backend.answers['PUT /api/documents/1'] = held.answer
  typeName(page, 'sent')
  const saving = saveDocument(page)
  await Promise.all([show(page, { kind: 'document', id: 2 }), answerQuestion(true)])
  held.give(aRecord('document', 'sent'))
  await saving
  expect([shownName(page), page.read().message.text]).toEqual(['Document 2', ''])
  expect(page.lists.read().documentsById.get(1)?.title).toBe('sent')
})
