/*
 * Shows the open document or draft either as a reading page or in the editor for its type.
 * `DocumentView` works out the category in force and the test command, then picks one of three
 * views; `VersionEditor` only adds a memo and hands over to `Editor`. Reading and editing both
 * draw on `open.form`, so unsaved typing survives in the reading page, and both build their header
 * strip on `stripBasics`.
 */
import { type ReactNode, useCallback, useMemo } from 'react'
import type { DocumentType } from '../../../contract/api/documents.ts'
import { useAppLanguage, useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Message } from '../../core/message.ts'
import { useUnsentText } from '../../core/state/unsentTexts.ts'
import { type ComponentLoader, useLateComponent } from '../../core/state/useLateComponent.ts'
import type { CategoryInForce, DocumentEditorProps, VersionMemo } from '../../editors/editing.ts'
import { DocumentReading } from '../../editors/reading/DocumentReading.tsx'
import { toReadingDocument } from '../../editors/reading/readingDocument.ts'
import { DocumentViewerHeader } from '../../editors/strip/DocumentViewerHeader.tsx'
import { setMode } from '../operations/documents.ts'
import { sendToTestConsole } from '../operations/testConsole.ts'
import { categoryInForce } from '../page/categoryInForce.ts'
import { holdTurn, type Page } from '../page/page.ts'
import { type DocumentKind, keyOf, type Opened } from '../page/pageState.ts'
import { useChange } from './useChange.ts'
import { EditorNotice } from './WorkAreaNotice.tsx'

interface DocumentViewProps {
  readonly page: Page
  readonly open: Opened<DocumentKind>
  readonly byline: string
  readonly message: Message
  readonly actions: ReactNode
}

/** A document or its draft, for reading or in its editor. Both show the form as it was typed. */
export function DocumentView(props: DocumentViewProps) {
  useAppLanguage()
  const { page, open } = props
  // biome-ignore lint/correctness/useExhaustiveDependencies: only these two say what is in force
  const category = useMemo(() => categoryInForce(open), [open.record, open.category])
  const onTest = useCallback(() => sendToTestConsole(page), [page])
  // The mode is checked first, so reading never loads an editor. In edit mode a document gets the
  // memo, while a draft goes straight to `Editor` and has none.
  const View = open.mode === 'view' ? Reading : open.kind === 'document' ? VersionEditor : Editor
  return <View {...props} category={category} onTest={onTest} />
}

interface ViewProps extends DocumentViewProps {
  readonly category: CategoryInForce
  readonly onTest: () => void
}

function Reading(props: ViewProps) {
  const t = useTranslator()
  const { open, category, onTest } = props
  // Built from the form and not from the record, so it is redone when the form or the category
  // changes, but not for a new message or byline.
  const document = useMemo(() => toReadingDocument(open.form, category), [open.form, category])
  // The two kinds keep their status in different places. A document has its own and no draft
  // status; a draft carries the document's in `documentStatus` and its own in `status`. A draft
  // titled 'Login' is headed 'Login 수정본'.
  const [title, status, draftStatus] =
    open.kind === 'document'
      ? [document.title, open.record.status, null]
      : [t('{0} 수정본', { 0: document.title }), open.record.documentStatus, open.record.status]
  const strip = { ...stripBasics(props), status, draftStatus }
  return (
    <DocumentReading
      document={document}
      place="workspace"
      strip={<DocumentViewerHeader strip={strip} document={{ ...document, title }} />}
      onTest={onTest}
    />
  )
}

/**
 * The record type asks for a loader for each `DocumentType`, so a new type does not compile until
 * it has an editor. Each editor is imported when first needed.
 */
const EDITORS: Readonly<Record<DocumentType, ComponentLoader<DocumentEditorProps>>> = {
  API: async () => (await import('../../editors/api/ApiDocumentEditor.tsx')).ApiDocumentEditor,
  TEXT: async () =>
    (await import('../../editors/guide/TextDocumentEditView.tsx')).TextDocumentEditView,
  INTERFACE: async () =>
    (await import('../../editors/interface/InterfaceDocumentEditor.tsx')).InterfaceDocumentEditor,
}

/** Each save of an official document makes a version, which may have a memo. */
function VersionEditor(props: ViewProps) {
  // The text is filed under the key of what is open, so the memo of one document does not turn up
  // in another.
  const [text, onChange] = useUnsentText(keyOf(props.open))
  // Keeps the same object until the text or its setter changes, so other renders do not hand the
  // editor a new memo.
  const versionMemo = useMemo(() => ({ text, onChange }), [text, onChange])
  return <Editor {...props} versionMemo={versionMemo} />
}

function Editor({ versionMemo, ...props }: ViewProps & { readonly versionMemo?: VersionMemo }) {
  const { page, open, category } = props
  // The form's type picks the editor, so the form and its editor cannot disagree.
  const { Component, hasFailed, retry } = useLateComponent(EDITORS[open.form.documentType])
  const change = useChange(page, open.kind, open.formKey)
  const commands = useMemo(() => {
    // Taken once per page and not at each message: `onMessage` writes through the turn held when
    // the commands were made.
    const turn = holdTurn(page)
    return {
      onBack: () => setMode(page, 'view'),
      onMessage: (message: Message) => turn.set({ message }),
    }
  }, [page])
  // After the hooks, as their order must be the same before and after the editor has loaded.
  if (!Component) return <EditorNotice hasFailed={hasFailed} onRetry={retry} />
  return (
    <Component
      // A guide's editor takes a colleague's change in, and leaves the other blocks open.
      key={open.form.documentType === 'TEXT' ? 'guide' : open.formKey}
      form={open.form}
      formKey={open.formKey}
      saved={open.saved}
      change={change}
      workspace={page.workspace}
      category={category}
      strip={{ ...stripBasics(props), ...commands }}
      versionMemo={versionMemo}
    />
  )
}

/**
 * The part of the strip that reading and editing share. `Reading` adds the statuses, `Editor` the
 * commands for going back and for messages.
 */
function stripBasics({ page, open, byline, message, actions, onTest }: ViewProps) {
  // Null for an official document, which leaves the review fields below empty. A draft's rejection
  // reason is passed on only while its status is 'REJECTED', so an old reason does not show in
  // another status.
  const draft = open.kind === 'document-draft' ? open.record : null
  return {
    workspaceName: page.workspace.name,
    byline,
    message,
    reviewComment: draft?.status === 'REJECTED' ? draft.rejectionReason : null,
    replacedSections: draft?.replacedSections,
    onOpenEndpointTest: onTest,
    actions,
  }
}
