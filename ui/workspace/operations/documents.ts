/*
 * Carries out what a user does with a document: creating, editing, saving, moving and deleting it.
 * The functions read the open thing from the page, leave the request and its failure text to a
 * shared runner, and put the answer into the lists, the open thing or both. Code that runs after
 * an await works on the state of that moment, handed in as `now` or read again, because the user
 * may have typed or moved on since. A team workspace creates a draft through the draft calls,
 * while a personal one creates the document itself.
 */
import type { Id } from '../../../contract/api/common.ts'
import type {
  DocumentDetail,
  DocumentPayload,
  DocumentType,
} from '../../../contract/api/documents.ts'
import { createWorkspaceDocumentDraft } from '../../core/api/documentDrafts.ts'
import {
  createDocument,
  deleteDocument,
  moveDocument,
  updateDocument,
} from '../../core/api/documents.ts'
import { muted, NO_MESSAGE } from '../../core/message.ts'
import { keepUnsentText, readUnsentText } from '../../core/state/unsentTexts.ts'
import { newDocumentTitle, nextDocumentTitle } from '../../model/newNames.ts'
import { buildDocumentPayload, EMPTY_DOCUMENT_FORM } from '../../model/payload.ts'
import { toDocumentSummary } from '../../model/records.ts'
import { provisionalId, withoutRow, withRow } from '../lists/rows.ts'
import { KINDS, readStored, toOpened, withCategory } from '../page/kinds.ts'
import { closeDialog, holdTurn, markReopened, openDialog, type Page } from '../page/page.ts'
import { keyOf, type Opened } from '../page/pageState.ts'
import { takeStored } from '../page/refresh.ts'
import { findBase, followSave } from '../page/save.ts'
import { reserveShowing } from '../page/show.ts'
import { isUnsaved, mayDiscardEdits } from '../page/unsaved.ts'
import { write, writeFromNavigation } from '../page/write.ts'
import { deleteOpen } from './deleting.ts'
import { documentDeletionQuestion } from './deletionQuestions.ts'
import { listDraft } from './drafts.ts'
import { moveItem } from './moving.ts'

/** Asks which type the new document is to have. */
export async function beginNewDocument(page: Page, categoryId: Id | null): Promise<void> {
  if (await mayDiscardEdits(page)) openDialog(page, { name: 'document-type', categoryId })
}

/** In a team the document begins as a draft. Either opens in its editor. */
export async function createNewDocument(
  page: Page,
  categoryId: Id | null,
  type: DocumentType,
): Promise<void> {
  closeDialog(page)
  const { id: workspaceId, scope } = page.workspace
  // Reserved before the request goes out, so the place of this answer is settled when the user
  // asks and not when the server replies.
  const showAnswer = reserveShowing(page)
  await writeFromNavigation(page, 'create-document', '문서를 생성하지 못했습니다.', async () => {
    if (scope === 'TEAM') {
      const draft = await createWorkspaceDocumentDraft(
        workspaceId,
        categoryId,
        type,
        newDocumentTitle(type),
      )
      // Listed before its category is read: if that second read fails, the draft exists on the
      // server and its row is in the lists already.
      listDraft(page, 'document-draft', draft)
      const stored = await withCategory(workspaceId, 'document-draft', draft)
      await showAnswer({ ...toOpened(stored), isNew: true })
    } else {
      const record = await createListedDocument(page, newDocument(page, categoryId, type))
      const opened = toOpened({ kind: 'document', record, category: null })
      // The edit mode is set here by hand, whereas the draft above keeps the mode that `toOpened`
      // gives it.
      await showAnswer({ ...opened, mode: 'edit', isNew: true })
    }
  })
}

/** Of a personal document: goes on with unsaved edits, else begins from what is stored by now. */
export async function startEditing(page: Page): Promise<void> {
  const { open } = page.read()
  if (open.kind !== 'document') return
  // Nothing is fetched on this path, so the typed form and the record it was based on stay
  // together.
  if (isUnsaved(open)) return setMode(page, 'edit')
  if (page.returnToText(keyOf(open))) return
  await write(page, 'start', '편집할 최신 문서를 확인하지 못했습니다.', async (turn) => {
    const stored = await readStored(page.workspace.id, { kind: 'document', id: open.record.id })
    // Works on `now`, the document as it is when the answer arrives, and not on the `open` read
    // above.
    turn.changeOpen('document', (now) => ({ ...takeStored(now, stored), mode: 'edit' }))
  })
}

/** Between the editor and the reading view; the form stays as it is. */
export function setMode(page: Page, mode: Opened['mode']): void {
  const { open, message } = page.read()
  if (open.kind !== 'document' && open.kind !== 'document-draft') return
  // A failure stays readable across the switch, while a muted note such as the one after a save is
  // cleared.
  const isFailure = message.tone === 'error'
  holdTurn(page).set({ open: { ...open, mode }, message: isFailure ? message : NO_MESSAGE })
}

/** Back into the editor of a draft, which is up to date there as after any other way into it. */
export function continueDraft(page: Page): void {
  setMode(page, 'edit')
  markReopened(page)
}

/** Stores a personal document as its next version. */
export async function saveDocument(page: Page): Promise<void> {
  const { open } = page.read()
  if (open.kind !== 'document') return
  // Form and memo are taken before the first await. They are what gets sent, and the later
  // comparisons need exactly these values to notice typing during the save.
  const { form } = open
  const about = keyOf(open)
  const memo = readUnsentText(about)
  if (!isUnsaved(open)) {
    const message = muted('변경된 내용이 없어 새 버전을 만들지 않았습니다.')
    return holdTurn(page).set({ open: { ...open, mode: 'view' }, message })
  }
  await write(page, 'save', '문서를 저장하지 못했습니다.', async (turn) => {
    const { record } = await findBase(page, turn, open)
    // Status, place and version number come from the base record and only the text from the form,
    // so a document that was moved while being edited is stored at its new place.
    const payload = buildDocumentPayload(form, {
      status: record.status,
      categoryId: record.categoryId,
      sortOrder: record.sortOrder,
      expectedLatestVersionNumber: record.latestVersionNumber,
    })
    // A memo of blanks is sent as null, and " fix " as "fix".
    const saving = updateDocument(record.id, payload, { versionComment: memo.trim() || null })
    listDocument(page, await followSave(turn, 'document', () => form, saving))
    // A memo changed during the save was not part of it, so it is kept for the next version
    // instead of being emptied.
    const isMemoSent = readUnsentText(about) === memo
    if (isMemoSent) keepUnsentText(about, '')
    // The form is compared by identity, which relies on an edit putting a new form object in place
    // of the old one.
    turn.changeOpen('document', (now) => {
      // Whoever went on typing meanwhile stays in the editor.
      const isDone = now.form === form && isMemoSent
      return isDone ? { ...now, mode: 'view' } : now
    })
    turn.set({ message: muted(KINDS.document.saved) })
  })
}

export async function moveDocumentTo(
  page: Page,
  documentId: Id,
  categoryId: Id | null,
  targetIndex: number,
): Promise<void> {
  // A function and not a value, because the row is looked up twice: now, to ignore an unknown
  // document, and again when the request is built. If a save running in between raises the version
  // from 1 to 2, the move expects 2.
  const findRow = () => page.lists.read().documentsById.get(documentId)
  if (!findRow()) return
  await moveItem(page, { kind: 'document', id: documentId }, '문서를 이동하지 못했습니다.', () =>
    moveDocument(documentId, {
      categoryId,
      targetIndex,
      // A running save comes first, and makes a version.
      expectedLatestVersionNumber: findRow()?.latestVersionNumber ?? null,
    }),
  )
}

export async function deleteOpenDocument(page: Page): Promise<void> {
  const { open } = page.read()
  if (open.kind !== 'document') return
  const { id, title } = open.record
  await deleteOpen(page, {
    targetKey: keyOf(open),
    // Names the document as the editor shows it. A title of blanks falls back to the stored one.
    ask: () => documentDeletionQuestion(id, open.form.title.trim() || title),
    async call(confirmed) {
      await deleteDocument(id, confirmed)
      // Reached only once the deletion has succeeded. After a refusal the memo is still there.
      keepUnsentText(keyOf(open), '')
      return { deletedCategoryIds: [], deletedDocumentIds: [id] }
    },
    failureText: '문서를 삭제하지 못했습니다.',
  })
}

export function listDocument(page: Page, detail: DocumentDetail): void {
  page.lists.change(({ documents }) => ({
    documents: withRow(documents, toDocumentSummary(detail)),
  }))
}

/** Its row stands in the lists from the start. The document gets no version before its first save. */
async function createListedDocument(page: Page, payload: DocumentPayload): Promise<DocumentDetail> {
  // Stands in for the stored document until the server answers. Its version numbers are null
  // because the request below asks for no initial version.
  const row = {
    ...payload,
    id: provisionalId(),
    pendingReviewCount: 0,
    publishedVersionNumber: null,
    latestVersionNumber: null,
  }
  page.lists.change(({ documents }) => ({ documents: [...documents, row] }))
  try {
    const record = await createDocument(page.workspace.id, payload, { createInitialVersion: false })
    // The stored row goes in before `finally` takes the provisional one out, so the document is
    // never missing from the lists. After a failure only the removal runs, which leaves the lists
    // without the row.
    listDocument(page, record)
    return record
  } finally {
    page.lists.change(({ documents }) => ({ documents: withoutRow(documents, row.id) }))
  }
}

/**
 * The new document goes to the end of its category: with two documents there already, `sortOrder`
 * is 2. A null category counts the documents that have none.
 */
function newDocument(page: Page, categoryId: Id | null, type: DocumentType): DocumentPayload {
  const { documents } = page.lists.read()
  return buildDocumentPayload(
    { ...EMPTY_DOCUMENT_FORM, title: nextDocumentTitle(documents, type), documentType: type },
    {
      status: 'DRAFT',
      categoryId,
      sortOrder: documents.filter((other) => other.categoryId === categoryId).length,
      expectedLatestVersionNumber: null,
    },
  )
}
