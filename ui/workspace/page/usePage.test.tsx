import { act, cleanup, waitFor } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { beginSession } from '../../core/session/currentUser.ts'
import { aUser } from '../../core/testing/records.ts'
import { aNavigation } from '../testing/aNavigation.tsx'
import { aRecord, PATHS, shownName, typeName } from '../testing/aPage.ts'
import { refresh } from './refresh.ts'

afterEach(cleanup)

it("shows a colleague's save once the edits that kept it out are taken back", async () => {
  const read = `GET ${PATHS.document}`
  const { backend, open, page } = await aNavigation({ [read]: aRecord('document', 'stored') })
  await open({ kind: 'document', id: 1 })
  act(() => typeName(page, 'mine'))
  backend.answers[read] = aRecord('document', 'theirs')
  await act(() => refresh(page))
  expect(shownName(page)).toBe('mine')

  act(() => typeName(page, 'stored'))
  await waitFor(() => expect(shownName(page)).toBe('theirs'))
})

it("brings the user's own draft up to date as they come back to it from another menu", async () => {
  const written = { actorName: aUser().username, sourceDocumentId: 1 }
  const overtaken = { ...written, sourceVersionId: 1, reviewBaselineVersionId: 2 }
  const read = `GET ${PATHS['document-draft']}`
  const { backend, change, open, page } = await aNavigation(
    {
      [read]: aRecord('document-draft', 'mine', written),
      'POST /api/documents/1/drafts/start': aRecord('document-draft', 'mine and theirs', written),
    },
    { scope: 'TEAM' },
  )
  beginSession(aUser())
  await open({ kind: 'document-draft', id: 1 })
  change({ isHidden: true })
  backend.answers[read] = aRecord('document-draft', 'mine', overtaken)
  change({ isHidden: false })
  await waitFor(() => expect(shownName(page)).toBe('mine and theirs'))
})
