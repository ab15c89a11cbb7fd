import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentSummary } from '../../../contract/api/documents.ts'
import type { DocumentDraft } from '../../../contract/api/drafts.ts'
import type { ImportPreview } from '../../../contract/api/imports.ts'
import { fileText } from '../../../contract/fileText.ts'
import { isOtherImport, requireSendable } from '../../core/api/imports.ts'
import { errorText } from '../../core/errorText.ts'
import { ApiError, isPassingFailure } from '../../core/http/apiError.ts'
import { translate } from '../../core/language/translate.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import { useSecondTry } from '../../core/state/useSecondTry.ts'
import { openApiFormat } from '../../model/interchange/formats/openApi.ts'
import { postmanFormat } from '../../model/interchange/formats/postman.ts'
import { quorvaneFormat } from '../../model/interchange/formats/quorvane.ts'
import {
  EMPTY_SOURCE,
  hasImportInput,
  type ImportFormat,
  type ImportOutcome,
  type ImportSource,
  type ImportSourceKind,
  type ImportWorkspace,
} from '../../model/interchange/importSource.ts'
import type { DocumentImportDialogProps } from './DocumentImportDialog.tsx'

const FORMATS: Readonly<Record<ImportSourceKind, ImportFormat>> = {
  openapi: openApiFormat,
  postman: postmanFormat,
  quorvane: quorvaneFormat,
}

const TYPING_PAUSE_MS = 600

/** The documents page, as far as an import reads and changes it. */
export interface DocumentImportPage extends ImportWorkspace {
  readonly reloadWorkspaceLists: () => Promise<ReloadedLists>
  readonly onSelectDocument: (document: DocumentSummary) => Promise<void> | void
  readonly onSelectDraft?: (draft: DocumentDraft) => Promise<void> | void
  readonly onSelectCategory?: (id: Id) => Promise<void> | void
  /** Of the document pane. */
  readonly onMessage: (message: Message) => void
  /** Of the navigation pane; an empty text takes the last one away. */
  readonly onNavigationFailure: (text: string) => void
  readonly onClose: () => void
}

interface ReloadedLists {
  readonly nextDocuments: readonly DocumentSummary[]
  readonly nextDrafts: readonly DocumentDraft[]
}

/** An open dialog. Every edit makes a new `source`, which starts a new analysis. */
interface OpenImport {
  readonly source: ImportSource
  /** How long the analysis waits for more of what is typed. */
  readonly pauseMs: number
  readonly step: Step
  readonly message: Message
}

type Step =
  /** An analysis without an answer is repeated by itself. */
  | { readonly name: 'input' | 'analysis'; readonly lacksAnswer?: boolean }
  | { readonly name: 'preview'; readonly preview: ImportPreview; readonly hasFailed?: boolean }
  | { readonly name: 'import'; readonly preview: ImportPreview }

const INPUT: Step = { name: 'input' }

/** Imports documents into a workspace: the input, its preview a moment later, and the import. */
export function useDocumentImport(page: DocumentImportPage): DocumentImportDialogProps {
  const [open, setOpen] = useState(EMPTY_IMPORT)
  /** The file that is being read; an edit or another file makes it obsolete. */
  const awaitedFile = useRef<File>(null)
  const isPageThere = useIsMounted()
  const { source, pauseMs, step } = open
  const lacksAnswer = 'lacksAnswer' in step && step.lacksAnswer === true

  /** Nothing changes while an import runs: its dialog stays until it has ended. */
  const change = (next: (current: OpenImport) => OpenImport) => {
    awaitedFile.current = null
    setOpen((current) => (current.step.name === 'import' ? current : next(current)))
  }
  const edit = (values: Partial<ImportSource>, message?: Message, pause = TYPING_PAUSE_MS) =>
    change((current) => ({
      source: { ...current.source, ...values },
      pauseMs: pause,
      step: INPUT,
      message: message ?? current.message,
    }))

  const analyse = useEffectEvent(async (analysed: ImportSource, signal: AbortSignal) => {
    const format = FORMATS[analysed.kind]
    /** Unless there is another source by now. */
    const show = (step: Step, message: Message) =>
      setOpen((current) => (current.source === analysed ? { ...current, step, message } : current))
    show({ name: 'analysis', lacksAnswer }, NO_MESSAGE)
    try {
      const preview = await format.preview(analysed, page, signal)
      show({ name: 'preview', preview }, muted(format.describePreview(preview)))
    } catch (failure) {
      const mayPass = failure instanceof ApiError && isPassingFailure(failure)
      const message = failed(errorText(failure, format.previewFailure()))
      show({ name: 'input', lacksAnswer: mayPass }, message)
    }
  })
  useSecondTry(lacksAnswer, () =>
    setOpen((current) =>
      current.step.name === 'input'
        ? { ...current, source: { ...current.source }, pauseMs: 0 }
        : current,
    ),
  )
  useEffect(() => {
    if (!hasImportInput(source)) return
    const run = new AbortController()
    const timer = setTimeout(() => void analyse(source, run.signal), pauseMs)
    return () => {
      clearTimeout(timer)
      run.abort()
    }
  }, [source, pauseMs])

  const selectFile = async (file: File | null | undefined) => {
    if (!file) return
    awaitedFile.current = file
    try {
      if (FORMATS[source.kind].isSentWhole) requireSendable(file.size)
      const content = fileText(new Uint8Array(await file.arrayBuffer()))
      if (awaitedFile.current !== file) return
      const loaded = { content, fileName: file.name, sourceUrl: '' }
      edit(
        loaded,
        hasImportInput({ ...source, ...loaded })
          ? muted(describeLoadedFile(source.kind, file.name))
          : failed(FORMATS[source.kind].emptySource()),
        0,
      )
    } catch (failure) {
      if (awaitedFile.current !== file) return
      const message = failed(errorText(failure, translate('파일을 읽지 못했습니다.')))
      change((current) => ({ ...current, message }))
    }
  }

  const commit = async () => {
    if (open.step.name !== 'preview') return
    const format = FORMATS[open.source.kind]
    const { preview, hasFailed } = open.step
    const show = (step: Step, message: Message) => setOpen({ ...open, step, message })
    show({ name: 'import', preview }, NO_MESSAGE)
    let outcome: ImportOutcome
    try {
      // The last try may have been done all the same, and another would create everything twice.
      const now = hasFailed ? await format.preview(open.source, page) : preview
      if (JSON.stringify(now) !== JSON.stringify(preview)) {
        show({ name: 'preview', preview: now }, muted(format.describePreview(now)))
        return
      }
      outcome = await format.commit(open.source, page, preview)
    } catch (failure) {
      // Something may be there all the same: a part, or everything without an answer.
      if (isPassingFailure(failure)) await page.reloadWorkspaceLists().catch(() => {})
      const message = failed(errorText(failure, format.commitFailure()))
      const now = isOtherImport(failure)
        ? await format.preview(open.source, page).catch(() => preview)
        : preview
      show({ name: 'preview', preview: now, hasFailed: now === preview }, message)
      return
    }
    if (isPageThere()) await showOutcome(outcome, page)
  }

  return {
    importType: open.source.kind,
    sourceDraft: open.source.content,
    fileName: open.source.fileName,
    uncategorizedCategoryName: open.source.uncategorizedCategoryName,
    openApiSourceUrl: open.source.sourceUrl,
    preview: 'preview' in open.step ? open.step.preview : null,
    message: open.message,
    isPreviewLoading: open.step.name === 'analysis',
    isImporting: open.step.name === 'import',
    onImportTypeChange: (kind) => {
      if (kind !== open.source.kind) edit({ kind }, NO_MESSAGE, 0)
    },
    onSourceDraftChange: (content) => edit({ content, fileName: '', sourceUrl: '' }),
    onOpenApiSourceUrlChange: (sourceUrl) =>
      edit(sourceUrl.trim() ? { sourceUrl, content: '', fileName: '' } : { sourceUrl }),
    onUncategorizedCategoryNameChange: (uncategorizedCategoryName) =>
      edit({ uncategorizedCategoryName }),
    onSelectFile: (file) => void selectFile(file),
    onClearFile: () =>
      edit({ content: '', fileName: '' }, muted(describeClearedFile(open.source.kind))),
    onClose: () => {
      if (open.step.name !== 'import') page.onClose()
    },
    onImport: () => void commit(),
  }
}

const EMPTY_IMPORT: OpenImport = {
  source: EMPTY_SOURCE,
  pauseMs: TYPING_PAUSE_MS,
  step: INPUT,
  message: NO_MESSAGE,
}

/** Shows the new lists and opens what came first. */
async function showOutcome(
  { message, draftId, documentId, categoryId }: ImportOutcome,
  page: DocumentImportPage,
): Promise<void> {
  let lists: ReloadedLists
  try {
    lists = await page.reloadWorkspaceLists()
  } catch (failure) {
    // The documents are there: another try would create them twice.
    page.onClose()
    page.onMessage(muted(message))
    page.onNavigationFailure(errorText(failure, translate('문서를 불러오지 못했습니다.')))
    return
  }
  page.onClose()
  page.onMessage(muted(message))
  page.onNavigationFailure('')
  const draft = lists.nextDrafts.find(({ id }) => id === draftId)
  const document = lists.nextDocuments.find(({ id }) => id === documentId)
  if (draft && page.onSelectDraft) {
    await page.onSelectDraft(draft)
  } else if (document) {
    await page.onSelectDocument(document)
  } else if (categoryId !== undefined) {
    await page.onSelectCategory?.(categoryId)
  }
  // Opening something clears the line.
  page.onMessage(muted(message))
}

function describeLoadedFile(kind: ImportSourceKind, name: string): string {
  return kind === 'quorvane'
    ? translate('{0} 파일을 불러왔습니다. 가져올 카테고리와 문서를 자동으로 분석합니다.', {
        0: name,
      })
    : translate('{0} 파일을 불러왔습니다. 가져올 문서를 자동으로 분석합니다.', { 0: name })
}

function describeClearedFile(kind: ImportSourceKind): string {
  switch (kind) {
    case 'openapi':
      return translate('선택한 파일을 삭제했습니다. URL을 입력하거나 원본을 다시 붙여넣어 주세요.')
    case 'postman':
      return translate(
        '선택한 파일을 삭제했습니다. 컬렉션 JSON을 다시 붙여넣거나 파일을 선택해 주세요.',
      )
    case 'quorvane':
      return translate(
        '선택한 파일을 삭제했습니다. Quorvane JSON을 다시 붙여넣거나 파일을 선택해 주세요.',
      )
  }
}

function useIsMounted(): () => boolean {
  const isMounted = useRef(false)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])
  return () => isMounted.current
}
