import { FileInput } from 'lucide-react'
import { memo, useCallback, useEffect, useEffectEvent, useState } from 'react'
import type { DocumentSummary } from '../../contract/api/documents.ts'
import { listDocumentDrafts } from '../core/api/documentDrafts.ts'
import { Button } from '../core/components/Button.tsx'
import { ErrorPanel } from '../core/components/ErrorPanel.tsx'
import { SegmentedControl } from '../core/components/SegmentedControl.tsx'
import { Skeleton } from '../core/components/Skeleton.tsx'
import { StatusLine } from '../core/components/StatusLine.tsx'
import { TextField } from '../core/components/TextField.tsx'
import { DialogPortal } from '../core/dialogs/DialogPortal.tsx'
import { errorText } from '../core/errorText.ts'
import { useTranslator } from '../core/language/useAppLanguage.ts'
import { NO_MESSAGE } from '../core/message.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import type { DocsSidebarMode, RecentWorkInputs } from '../core/screens/recentWork.ts'
import { useScreenContext } from '../core/screens/screenContext.ts'
import { DocumentImportDialog } from '../model/interchange/DocumentImportDialog.tsx'
import { useDocumentImport } from '../model/interchange/useDocumentImport.ts'
import {
  type DocumentLists,
  readDocumentLists,
  useDocumentLists,
} from './lists/useDocumentLists.ts'
import './DocsWorkspacePage.css'

export interface DocsWorkspacePageProps extends RecentWorkInputs {
  readonly sidebarMode: DocsSidebarMode
  readonly onRequestSidebarModeChange: (mode: DocsSidebarMode) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
  readonly onDirtyStateChange: (isDirty: boolean) => void
}

/** For now the workspace's categories and documents by name, and a note that counts as a change. */
export function DocsWorkspacePage({
  sidebarMode,
  recentRestore,
  recentRestoreKey,
  onRecentWorkChange,
  onRequestSidebarModeChange,
  onDirtyStateChange,
}: DocsWorkspacePageProps) {
  const translate = useTranslator()
  const { workspace } = useScreenContext()
  const lists = useDocumentLists()
  const [message, setMessage] = useState(NO_MESSAGE)
  const [selectedId, setSelectedId] = useState<number | null>(null)
  const [note, setNote] = useState('')
  useUnsavedNote(note !== '', onDirtyStateChange)

  const restore = useEffectEvent(() => setSelectedId(recentRestore?.documentId ?? null))
  useEffect(() => {
    if (recentRestoreKey !== 0) restore()
  }, [recentRestoreKey])

  const select = useCallback(
    (document: DocumentSummary) => {
      setSelectedId(document.id)
      onRecentWorkChange({
        menu: sidebarMode === 'drafts' ? 'drafts' : 'docs',
        kind: 'document',
        label: document.title,
        detail: 'API 문서',
        targetKey: `document:${document.id}`,
        restore: { sidebarMode, categoryId: document.categoryId, documentId: document.id },
      })
    },
    [sidebarMode, onRecentWorkChange],
  )

  const isTeam = workspace.scope === 'TEAM'
  const canImport = !isTeam || workspace.currentUserRole === 'ADMIN'
  const documentImport = useDocumentImport({
    workspaceId: workspace.id,
    ...lists.value,
    reloadWorkspaceLists: async () => {
      const [next, nextDrafts] = await Promise.all([
        readDocumentLists(workspace.id, { fresh: true }),
        isTeam ? listDocumentDrafts(workspace.id, { fresh: true }) : [],
      ])
      lists.replace(next)
      return { nextDocuments: next.documents, nextDrafts }
    },
    onSelectDocument: select,
    setSaveMessage: setMessage,
    setSidebarMessage: setMessage,
  })

  return (
    <section className="docs-outline" aria-label={workspace.name}>
      {isTeam && (
        <SegmentedControl
          label={translate('문서 목록')}
          options={[
            { value: 'documents', label: translate('문서') },
            { value: 'drafts', label: translate('변경안') },
          ]}
          value={sidebarMode}
          onChange={onRequestSidebarModeChange}
        />
      )}
      {canImport && sidebarMode === 'documents' && (
        <Button icon={FileInput} onClick={documentImport.handleOpenOpenApiImport}>
          {translate('OpenAPI 가져오기')}
        </Button>
      )}
      <StatusLine tone={message.tone}>{message.text}</StatusLine>
      {lists.failure !== null && (
        <ErrorPanel
          message={errorText(lists.failure, translate('문서를 불러오지 못했습니다.'))}
          onReload={lists.reload}
        />
      )}
      {lists.isLoaded ? (
        <Outline lists={lists.value} selectedId={selectedId} onSelect={select} />
      ) : (
        lists.isLoading && <Skeleton label={translate('문서를 불러오는 중입니다.')} />
      )}
      <TextField label={translate('메모')} value={note} onChange={setNote} />
      {documentImport.dialog && (
        <DialogPortal>
          <DocumentImportDialog {...documentImport.dialog} />
        </DialogPortal>
      )}
    </section>
  )
}

interface OutlineProps {
  readonly lists: DocumentLists
  readonly selectedId: number | null
  readonly onSelect: (document: DocumentSummary) => void
}

/** Thousands of rows: neither typing nor hiding the page draws them again. */
const Outline = memo(function Outline({ lists, selectedId, onSelect }: OutlineProps) {
  const translate = useTranslator()
  return [...lists.categories, null].map((category) => (
    <div key={category?.id ?? 'uncategorised'} className="docs-outline-group">
      <h2>{category?.name ?? translate('미분류')}</h2>
      <ul>
        {lists.documents
          .filter(({ categoryId }) => categoryId === (category?.id ?? null))
          .map((document) => (
            <li key={document.id}>
              <button
                type="button"
                aria-current={document.id === selectedId || undefined}
                onClick={() => onSelect(document)}
              >
                {document.title}
              </button>
            </li>
          ))}
      </ul>
    </div>
  ))
})

/** Tells the frame, and has the window ask before it closes. */
function useUnsavedNote(isDirty: boolean, onDirtyStateChange: (isDirty: boolean) => void): void {
  useEffect(() => {
    if (!isDirty) return
    onDirtyStateChange(true)
    const hold = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => {
      window.removeEventListener('beforeunload', hold)
      onDirtyStateChange(false)
    }
  }, [isDirty, onDirtyStateChange])
}
