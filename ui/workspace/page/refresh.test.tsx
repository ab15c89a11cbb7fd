import { describe, expect, it, vi } from 'vitest'
import { NO_NETWORK, refusal } from '../../core/testing/stubBackend.ts'
import { setMode } from '../operations/documents.ts'
import { aPage, aRecord, openOf, PATHS, shownName, typeName } from '../testing/aPage.ts'
import { forgetStored, refresh } from './refresh.ts'
import { isUnsaved } from './unsaved.ts'

const LATER = { updatedAt: '2026-03-30T00:00:00.000Z' }

describe.each(['document', 'document-draft', 'category', 'category-draft'] as const)(
  'the refresh of a %s',
  (kind) => {
    async function refreshed(answer: unknown, typed?: string) {
      const { page, backend } = await aPage(kind, 'TEAM')
      if (typed) typeName(page, typed)
      const before = openOf(page)
      backend.answers[`GET ${PATHS[kind]}`] = answer
      const refreshing = refresh(page)
      expect(page.read().open).toBe(before)
      await refreshing
      return { page, backend, before }
    }

    it('changes nothing with an equal answer', async () => {
      const { page, before } = await refreshed(aRecord(kind, 'stored'))
      expect(page.read().open).toBe(before)
    })

    it("brings another's change into a clean form, in the mode that it has", async () => {
      const { page, before } = await refreshed(aRecord(kind, 'theirs'))
      expect(openOf(page)).toMatchObject({ mode: before.mode, formKey: before.formKey + 1 })
      expect([shownName(page), isUnsaved(openOf(page)), page.read().turn]).toEqual([
        'theirs',
        false,
        1,
      ])
    })

    it('keeps unsaved edits, and the record that they began from', async () => {
      const { page, before } = await refreshed(aRecord(kind, 'theirs', LATER), 'mine')
      expect(openOf(page)).toEqual(before)
    })

    it('takes a newer record under unsaved edits where the content is the same', async () => {
      const { page, before } = await refreshed(aRecord(kind, 'stored', LATER), 'mine')
      expect(openOf(page)).toEqual({ ...before, record: aRecord(kind, 'stored', LATER) })
    })

    it.each([refusal(500), NO_NETWORK])(
      'keeps what is shown when it fails (%#)',
      async (failure) => {
        const { page, backend, before } = await refreshed(failure)
        expect(page.read().open).toBe(before)
        expect(page.read().message.text).toBe('최신 문서를 확인하지 못했습니다.')
        backend.answers[`GET ${PATHS[kind]}`] = aRecord(kind, 'stored')
        await refresh(page)
        expect(page.read().message.text).toBe('')
      },
    )

    it.each([
      [403, 'refused'],
      [404, 'deleted'],
    ])('leaves it to the frame what a %i means for it', async (status, loss) => {
      const { page, backend, before } = await refreshed(refusal(status, 'Gone'), 'mine')
      expect(page.onLost).toHaveBeenLastCalledWith(`${kind}:1`, loss)
      expect([page.read().open, page.read().message.text]).toEqual([before, ''])
      backend.answers[`GET ${PATHS[kind]}`] = aRecord(kind, 'stored')
      await refresh(page)
      expect(page.onLost).toHaveBeenLastCalledWith(`${kind}:1`, null)
    })
  },
)

it.each(['document-draft', 'category-draft'] as const)(
  'a %s of the history is no sign that what it changed is still there',
  async (kind) => {
    const { page, backend } = await aPage(kind, 'TEAM')
    backend.answers[`GET ${PATHS[kind]}`] = aRecord(kind, 'stored', { isOpen: false })
    vi.mocked(page.onLost).mockClear()
    await refresh(page)
    expect(page.onLost).not.toHaveBeenCalled()
  },
)

it('keeps the edits that are made while it is under way', async () => {
  const { page, backend } = await aPage('document-draft', 'TEAM')
  backend.answers[`GET ${PATHS['document-draft']}`] = aRecord('document-draft', 'theirs')
  const refreshing = refresh(page)
  typeName(page, 'mine')
  await refreshing
  expect(shownName(page)).toBe('mine')
})

it('leaves a draft that is being read in the reading view', async () => {
  const { page, backend } = await aPage('document-draft', 'TEAM')
  setMode(page, 'view')
  backend.answers[`GET ${PATHS['document-draft']}`] = aRecord('document-draft', 'theirs')
  await refresh(page)
  expect([shownName(page), openOf(page).mode]).toEqual(['theirs', 'view'])
})

it('ends the editing of a draft that was sent for review elsewhere, and keeps the edits', async () => {
  const { page, backend } = await aPage('document-draft', 'TEAM')
  typeName(page, 'mine')
  const { record } = openOf(page)
  const status = 'REVIEW_REQUESTED'
  const answer = aRecord('document-draft', 'theirs', { ...LATER, status })
  backend.answers[`GET ${PATHS['document-draft']}`] = answer
  await refresh(page)
  expect(openOf(page)).toMatchObject({ mode: 'view', record: { ...record, status } })
  expect(shownName(page)).toBe('mine')
})

describe.each(['document-draft', 'category-draft'] as const)('over unsaved edits, a %s', (kind) => {
  it('leaves them on the version that they began from, though all that it changes reads the same on a later one', async () => {
    const { page, backend } = await aPage(kind, 'TEAM')
    const { record } = openOf(page)
    const onLaterVersion = { ...LATER, sourceVersionId: 2 }
    backend.answers[`GET ${PATHS[kind]}`] = aRecord(kind, 'stored', onLaterVersion)
    typeName(page, 'mine')
    await refresh(page)
    expect(openOf(page).record).toEqual({ ...record, ...LATER })
    typeName(page, 'stored')
    await refresh(page)
    expect(openOf(page).record).toMatchObject(onLaterVersion)
  })

  it.each([
    [
      'why it was rejected',
      { status: 'REJECTED', reviewComment: 'Please', rejectionReason: 'Too short' },
    ],
    ['which colleague has saved it', { savedBy: 'mina' }],
  ])('says %s', async (_, news) => {
    const { page, backend } = await aPage(kind, 'TEAM')
    const { record } = openOf(page)
    typeName(page, 'mine')
    backend.answers[`GET ${PATHS[kind]}`] = aRecord(kind, 'theirs', { ...LATER, ...news })
    await refresh(page)
    expect(openOf(page)).toMatchObject({ record: { ...record, ...news } })
  })
})

it('holds all of a deleted draft for unsaved, whatever an older answer says', async () => {
  const { page } = await aPage('document-draft', 'TEAM')
  expect(isUnsaved(openOf(page))).toBe(false)
  vi.mocked(page.onLost).mockClear()
  const olderRefresh = refresh(page)
  forgetStored(page)
  await olderRefresh
  expect([shownName(page), isUnsaved(openOf(page))]).toEqual(['stored', true])
  expect(page.onLost).not.toHaveBeenCalled()
})
