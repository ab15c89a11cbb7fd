import type { CategoryDetail } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentDetail } from '../../../contract/api/documents.ts'
import type { CategoryDraftDetail, DocumentDraftDetail } from '../../../contract/api/drafts.ts'
import { type Message, NO_MESSAGE } from '../../core/message.ts'
import type { CategoryForm } from '../../model/categoryForm.ts'
import type { DocumentForm } from '../../model/payload.ts'

export interface PageState {
  readonly open: Open
  /** Grows whenever something else is opened. An answer of an earlier turn shows nothing. */
  readonly turn: number
  /** What is being done with the open thing. */
  readonly busy: Operation | null
  readonly message: Message
  /** The backend may know the open thing better. */
  readonly isStale: boolean
  /** The user has opened the open thing once more since it was read. */
  readonly isReopened: boolean
  /** Of the editor: what is typed into them would go with it, so it is not replaced. */
  readonly openDialogs: number
  readonly dialog: PageDialog | null
  readonly navigation: NavigationState
}

export type Open =
  /** `categoryId`: where a new document would go. */
  | { readonly kind: 'nothing'; readonly categoryId: Id | null }
  /** `keepsFormer`: the user was looking at what it replaces, so that stays until then. */
  | { readonly kind: 'loading'; readonly target: Target; readonly keepsFormer: boolean }
  | { readonly kind: 'failed'; readonly target: Target; readonly failure: string }
  | Opened

export interface Records {
  readonly document: DocumentDetail
  readonly 'document-draft': DocumentDraftDetail
  readonly category: CategoryDetail
  readonly 'category-draft': CategoryDraftDetail
}

export interface Forms {
  readonly document: DocumentForm
  readonly 'document-draft': DocumentForm
  readonly category: CategoryForm
  readonly 'category-draft': CategoryForm
}

export type Kind = keyof Records
export type DraftKind = 'document-draft' | 'category-draft'
export type DocumentKind = 'document' | 'document-draft'
export type CategoryKind = 'category' | 'category-draft'

export interface Target<Of extends Kind = Kind> {
  readonly kind: Of
  readonly id: Id
}

/** What the backend says of a target. */
export type Stored<Of extends Kind = Kind> = { [K in Of]: StoredOf<K> }[Of]

export interface StoredOf<K extends Kind> {
  readonly kind: K
  /** Rights, status, place and the version that a save expects are read here. */
  readonly record: Records[K]
  /** For a draft the official category that it lies in or changes, as far as it can be read. */
  readonly category: CategoryDetail | null
}

export type Opened<Of extends Kind = Kind> = { [K in Of]: OpenedOf<K> }[Of]

export interface OpenedOf<K extends Kind> extends StoredOf<K> {
  /** What is shown and edited. */
  readonly form: Forms[K]
  /** The form as it was stored: the same object until the first edit. */
  readonly saved: Forms[K]
  /** What saves have sent since one was heard to be stored: any of it may be, its answer lost. */
  readonly sent: readonly Forms[K][]
  /** Grows when the form was replaced from outside. */
  readonly formKey: number
  /** Of a document or its draft; a category has one view. */
  readonly mode: 'view' | 'edit'
  /** Opened by its creation, to be written at once. */
  readonly isNew?: boolean
}

export type Operation = 'start' | 'save' | 'request-review' | 'withdraw' | 'delete' | 'hide'

export type PageDialog =
  /** Of the open document or category. `versionId` is the one to begin with. */
  | { readonly name: 'versions'; readonly versionId: Id | null }
  | { readonly name: 'review-request' }
  | { readonly name: 'document-type'; readonly categoryId: Id | null }
  | { readonly name: 'import' }

/** What is being done from the navigation pane, whatever is open. */
export interface NavigationState {
  readonly running: readonly NavigationOperation[]
  /** Why the last of these failed. */
  readonly failure: string
}

export type NavigationOperation =
  'create-category' | 'rename' | 'create-document' | 'move' | 'batch-publish'

export const NOTHING: Open = { kind: 'nothing', categoryId: null }

export const EMPTY_PAGE: PageState = {
  open: NOTHING,
  turn: 0,
  busy: null,
  message: NO_MESSAGE,
  isStale: false,
  isReopened: false,
  openDialogs: 0,
  dialog: null,
  navigation: { running: [], failure: '' },
}

/** The next turn: nothing of the former open thing is left. */
export function withOpen(state: PageState, open: Open): PageState {
  const isDialogOfFormer =
    state.dialog?.name === 'versions' || state.dialog?.name === 'review-request'
  return {
    ...EMPTY_PAGE,
    open,
    turn: state.turn + 1,
    dialog: isDialogOfFormer ? null : state.dialog,
    navigation: state.navigation,
  }
}

export function isOpened(open: Open): open is Opened {
  return 'record' in open
}

/** What the page shows, reads or failed to read. */
export function targetOf(open: Open): Target | null {
  if (open.kind === 'nothing') return null
  return isOpened(open) ? { kind: open.kind, id: open.record.id } : open.target
}

/** As the frame knows it. */
export function targetKeyOf({ kind, id }: Target): string {
  return `${kind}:${id}`
}

/** Also what a memo about the open thing is kept under. */
export function keyOf({ kind, record }: Pick<Opened, 'kind' | 'record'>): string {
  return targetKeyOf({ kind, id: record.id })
}

export function isSameTarget(a: Target | null, b: Target | null): boolean {
  return a?.kind === b?.kind && a?.id === b?.id
}

export function isDraftKind(kind: Open['kind'] | undefined): kind is DraftKind {
  return kind === 'document-draft' || kind === 'category-draft'
}

export function isCategoryKind(kind: Open['kind'] | undefined): kind is CategoryKind {
  return kind === 'category' || kind === 'category-draft'
}

export function isDraft(open: Open): open is Opened<DraftKind> {
  return isDraftKind(open.kind)
}

/** The official document or category that an open draft changes. */
export function draftSourceOf(open: Open): Id | null {
  if (open.kind === 'document-draft') return open.record.sourceDocumentId
  return open.kind === 'category-draft' ? open.record.sourceCategoryId : null
}

/** The official document and category that the open thing is, changes or lies in. */
export function sourcesOf(open: Open): { documentId: Id | null; categoryId: Id | null } {
  switch (open.kind) {
    case 'nothing':
      return { documentId: null, categoryId: open.categoryId }
    case 'loading':
    case 'failed': {
      const { kind, id } = open.target
      return {
        documentId: kind === 'document' ? id : null,
        categoryId: kind === 'category' ? id : null,
      }
    }
    case 'document':
      return { documentId: open.record.id, categoryId: open.record.categoryId }
    case 'document-draft':
      return { documentId: open.record.sourceDocumentId, categoryId: open.record.categoryId }
    case 'category':
      return { documentId: null, categoryId: open.record.id }
    case 'category-draft':
      return { documentId: null, categoryId: open.record.sourceCategoryId }
  }
}
