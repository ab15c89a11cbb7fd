import { expect, vi } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { getCurrentDecision, resolveDecision } from '../../core/dialogs/decisionQueue.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { aWorkspace } from '../../core/testing/records.ts'
import { stubBackend } from '../../core/testing/stubBackend.ts'
import { toDocumentSummary } from '../../model/records.ts'
import {
  aCategoryDetail,
  aCategoryDraftDetail,
  aDocumentDetail,
  aDocumentDraftDetail,
} from '../../model/testing/details.ts'
import { createListsStore } from '../lists/listsStore.ts'
import type { Page } from '../page/page.ts'
import { EMPTY_PAGE, isOpened, type Kind, type Opened } from '../page/pageState.ts'
import { show } from '../page/show.ts'

export const PATHS: Readonly<Record<Kind, string>> = {
  document: '/api/documents/1',
  'document-draft': '/api/drafts/1',
  category: '/api/workspaces/1/categories/1',
  'category-draft': '/api/category-drafts/1',
}

/** The record 1 of a kind, under the given title or name. */
export function aRecord(kind: Kind, name: string, more: object = {}) {
  return {
    document: () => aDocumentDetail(1, { title: name, ...more }),
    'document-draft': () => aDocumentDraftDetail(1, { title: name, ...more }),
    category: () => aCategoryDetail(1, { name, ...more }),
    'category-draft': () => aCategoryDraftDetail(1, { name, ...more }),
  }[kind]()
}

/** A page without a screen. Its workspace holds the record 1 of each kind, "stored", and the document 2. */
export async function aPage(opened: Kind | null, scope: Workspace['scope'] = 'PERSONAL') {
  invalidateApiReadCache()
  const documents = [aDocumentDetail(1, { title: 'stored' }), aDocumentDetail(2)]
  const backend = stubBackend({
    'GET /api/workspaces/1/categories': [aRecord('category', 'stored')],
    'GET /api/workspaces/1/documents': documents.map(toDocumentSummary),
    'GET /api/workspaces/1/drafts': [aRecord('document-draft', 'stored')],
    'GET /api/workspaces/1/category-drafts': [aRecord('category-draft', 'stored')],
    'GET /api/documents/2': documents[1],
  })
  for (const [kind, path] of Object.entries(PATHS)) {
    backend.answers[`GET ${path}`] = aRecord(kind as Kind, 'stored')
  }
  const workspace = aWorkspace(1, { scope })
  let state = EMPTY_PAGE
  const page: Page = {
    workspace,
    lists: createListsStore(workspace),
    read: () => state,
    update: (change) => {
      state = change(state)
    },
    openEndpointTest: vi.fn(),
    onLost: vi.fn(),
    returnToText: vi.fn(() => false),
  }
  await page.lists.reload()
  if (opened) await show(page, { kind: opened, id: 1 })
  return { page, backend }
}

export function openOf(page: Page): Opened {
  const { open } = page.read()
  if (!isOpened(open)) throw new Error(`Nothing is open: ${JSON.stringify(open)}`)
  return open
}

/** The title or name in the form. */
export function shownName(page: Page): string {
  const { form } = openOf(page)
  return 'title' in form ? form.title : form.name
}

export function edit(page: Page, values: object): void {
  const open = openOf(page)
  const edited = { ...open, form: { ...open.form, ...values } } as Opened
  page.update((state) => ({ ...state, open: edited }))
}

export function typeName(page: Page, name: string): void {
  edit(page, 'title' in openOf(page).form ? { title: name } : { name })
}

/** Waits for a question, answers it and gives its text. */
export async function answerQuestion(answer: boolean): Promise<string> {
  await expect.poll(getCurrentDecision).not.toBeNull()
  const { id = 0, message = '' } = getCurrentDecision() ?? {}
  resolveDecision(id, answer)
  return message
}
