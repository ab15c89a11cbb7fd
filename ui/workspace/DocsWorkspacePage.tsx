import { FileInput } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { Category } from '../../contract/api/categories.ts'
import type { DocumentSummary } from '../../contract/api/documents.ts'
import type { WorkspaceRole, WorkspaceScope } from '../../contract/api/workspaces.ts'
import { listCategories } from '../core/api/categories.ts'
import { listDocumentDrafts } from '../core/api/documentDrafts.ts'
import { listDocuments } from '../core/api/documents.ts'
import { Button } from '../core/components/Button.tsx'
import { SegmentedControl } from '../core/components/SegmentedControl.tsx'
import { StatusLine } from '../core/components/StatusLine.tsx'
import { TextField } from '../core/components/TextField.tsx'
import { DialogPortal } from '../core/dialogs/DialogPortal.tsx'
import { errorText } from '../core/errorText.ts'
import { isApiReadCancelled } from '../core/http/apiError.ts'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { type Message, NO_MESSAGE } from '../core/message.ts'
import type { EndpointTestSeed } from '../core/screens/endpointTestSeed.ts'
import type { DocsSidebarMode, RecentWorkInputs } from '../core/screens/recentWork.ts'
import { DocumentImportDialog } from '../model/interchange/DocumentImportDialog.tsx'
import { useDocumentImport } from '../model/interchange/useDocumentImport.ts'

export interface DocsWorkspacePageProps extends RecentWorkInputs {
  /** Hidden pages stay mounted with everything the user left in them. */
  readonly isActive: boolean
  readonly workspaceId: number
  readonly workspaceName: string
  readonly workspaceXmlEnabled: boolean
  readonly workspaceScope: WorkspaceScope
  readonly actorRole: WorkspaceRole
  readonly actorName: string
  readonly sidebarMode: DocsSidebarMode
  readonly defaultOpenTopLevelCategories: boolean
  readonly teamWorkflowRefreshRequestKey: number
  readonly onRequestSidebarModeChange: (mode: DocsSidebarMode) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
  readonly onDirtyStateChange: (isDirty: boolean) => void
}

interface Listed {
  readonly categories: readonly Category[]
  readonly documents: readonly DocumentSummary[]
}

const NOTHING: Listed = { categories: [], documents: [] }

/** For now the workspace's categories and documents by name, and a note that counts as a change. */
export function DocsWorkspacePage({
  workspaceId,
  workspaceName,
  workspaceScope,
  actorRole,
  sidebarMode,
  teamWorkflowRefreshRequestKey,
  recentRestore,
  recentRestoreKey,
  onRecentWorkChange,
  onRequestSidebarModeChange,
  onDirtyStateChange,
}: DocsWorkspacePageProps) {
  useAppLanguage()
  const [listed, setListed] = useState(NOTHING)
  const [message, setMessage] = useState(NO_MESSAGE)
  const [selectedId, setSelectedId] = useState<number | null>(null)
  const [note, setNote] = useState('')
  useUnsavedNote(note !== '', onDirtyStateChange)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a greater key asks for a reload
  useEffect(() => {
    const run = new AbortController()
    const options = { signal: run.signal }
    Promise.all([
      listCategories(workspaceId, options),
      listDocuments(workspaceId, undefined, options),
    ])
      .then(([categories, documents]) => {
        setListed({ categories, documents })
        setMessage((current) => (current.tone === 'error' ? NO_MESSAGE : current))
      })
      .catch((failure) => {
        if (isApiReadCancelled(failure)) return
        setMessage(loadFailure(failure))
      })
    return () => run.abort()
  }, [workspaceId, teamWorkflowRefreshRequestKey])

  const restore = useEffectEvent(() => setSelectedId(recentRestore?.documentId ?? null))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key, not the target, asks for it
  useEffect(() => restore(), [recentRestoreKey])

  const select = (document: DocumentSummary) => {
    setSelectedId(document.id)
    onRecentWorkChange({
      menu: sidebarMode === 'drafts' ? 'drafts' : 'docs',
      kind: 'document',
      label: document.title,
      detail: 'API 문서',
      targetKey: `document:${document.id}`,
      restore: { sidebarMode, categoryId: document.categoryId, documentId: document.id },
    })
  }

  const canImport = workspaceScope === 'PERSONAL' || actorRole === 'ADMIN'
  const documentImport = useDocumentImport({
    workspaceId,
    ...listed,
    reloadWorkspaceLists: async () => {
      const [categories, nextDocuments, nextDrafts] = await Promise.all([
        listCategories(workspaceId, { fresh: true }),
        listDocuments(workspaceId, undefined, { fresh: true }),
        workspaceScope === 'TEAM' ? listDocumentDrafts(workspaceId, { fresh: true }) : [],
      ])
      setListed({ categories, documents: nextDocuments })
      return { nextDocuments, nextDrafts }
    },
    onSelectDocument: select,
    setSaveMessage: setMessage,
    setSidebarMessage: setMessage,
  })

  return (
    <section className="docs-outline" aria-label={workspaceName}>
      {workspaceScope === 'TEAM' && (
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
      {[...listed.categories, null].map((category) => (
        <DocumentGroup
          key={category?.id ?? 'uncategorised'}
          name={category?.name ?? translate('미분류')}
          documents={listed.documents.filter(
            ({ categoryId }) => categoryId === (category?.id ?? null),
          )}
          selectedId={selectedId}
          onSelect={select}
        />
      ))}
      <TextField label={translate('메모')} value={note} onChange={setNote} />
      {documentImport.dialog && (
        <DialogPortal>
          <DocumentImportDialog {...documentImport.dialog} />
        </DialogPortal>
      )}
    </section>
  )
}

function loadFailure(failure: unknown): Message {
  return { text: errorText(failure, translate('문서를 불러오지 못했습니다.')), tone: 'error' }
}

function DocumentGroup({
  name,
  documents,
  selectedId,
  onSelect,
}: {
  readonly name: string
  readonly documents: readonly DocumentSummary[]
  readonly selectedId: number | null
  readonly onSelect: (document: DocumentSummary) => void
}) {
  return (
    <div className="docs-outline-group">
      <h2>{name}</h2>
      <ul>
        {documents.map((document) => (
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
  )
}

/** Tells the frame, and has the window ask before it closes. */
function useUnsavedNote(isDirty: boolean, onDirtyStateChange: (isDirty: boolean) => void): void {
  const report = useEffectEvent(onDirtyStateChange)
  useEffect(() => {
    if (!isDirty) return
    report(true)
    const hold = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', hold)
    return () => {
      window.removeEventListener('beforeunload', hold)
      report(false)
    }
  }, [isDirty])
}
