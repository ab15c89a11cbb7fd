import type { Id } from '../../contract/api/common.ts'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { Change } from '../base/change.ts'
import type { Account } from '../base/sessions.ts'
import { addCategory } from '../categories/rules.ts'
import { toStored } from '../content/stored.ts'
import { createDocument } from '../documents/rules.ts'
import { requireMembership } from '../http/access.ts'
import { createWorkspace } from './rules.ts'
import { SAMPLE_CATEGORIES, SAMPLE_GUIDE } from './sampleDocuments.ts'

/** A place to try things out, where nothing can leave. Something waits behind each card of its dashboard. */
export function createSampleWorkspace(change: Change, user: Account) {
  const id = createWorkspace(change, user.id, {
    name: '샘플 워크스페이스',
    scope: 'PERSONAL',
    sample: true,
  })
  const author = { ...change, ...requireMembership(change.database, id, { user }) }
  const add = (content: DocumentBodyInput, categoryId: Id | null, isSaved: boolean) =>
    createDocument(
      author,
      {
        categoryId,
        stored: toStored(content),
        versionComment: null,
        expectedLatestVersionNumber: null,
      },
      isSaved,
    )
  for (const { documents, unsaved, ...settings } of SAMPLE_CATEGORIES) {
    const categoryId = addCategory(change, id, null, settings)
    for (const document of documents) add(document, categoryId, true)
    for (const document of unsaved) add(document, categoryId, false)
  }
  add(SAMPLE_GUIDE, null, true)
}
