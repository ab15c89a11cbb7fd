import { memo } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentSearchPlace, DocumentSummary } from '../../../contract/api/documents.ts'
import { TreeRow } from '../../core/components/Tree.tsx'
import { TreeRuns } from '../../core/components/TreeRuns.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { isBeingCreated, needsPublish } from '../lists/listIndexes.ts'
import type { Page } from '../page/page.ts'
import { show } from '../page/show.ts'
import { DragGrip } from './drag/DragGrip.tsx'
import { matchNote } from './search.ts'
import { indentOf, itemKey, type TreeView } from './treeView.ts'

interface DocumentRowsProps {
  readonly documents: readonly DocumentSummary[]
  readonly depth: number
  readonly view: TreeView
}

/** The documents of one category. A run of them hears of the selection only when it holds it. */
export function DocumentRows({ documents, depth, view }: DocumentRowsProps) {
  const { page, selection, hits, newKeys, allowsDrag } = view
  const selectedId = selection?.kind === 'document' ? selection.id : null
  return (
    <TreeRuns items={documents}>
      {(run) => (
        <Run
          documents={run}
          currentId={run.some(({ id }) => id === selectedId) ? selectedId : null}
          {...{ depth, page, hits, newKeys, allowsDrag }}
        />
      )}
    </TreeRuns>
  )
}

interface RunProps
  extends Omit<DocumentRowsProps, 'view'>,
    Pick<TreeView, 'page' | 'hits' | 'newKeys' | 'allowsDrag'> {
  readonly currentId: Id | null
}

const Run = memo(function Run(props: RunProps) {
  return props.documents.map((document) => (
    <DocumentRow
      key={document.id}
      page={props.page}
      document={document}
      depth={props.depth}
      matchedIn={props.hits.get(document.id)}
      isCurrent={document.id === props.currentId}
      isNew={props.newKeys.has(itemKey({ kind: 'document', id: document.id }))}
      isDraggable={props.allowsDrag}
    />
  ))
})

interface DocumentRowProps {
  readonly page: Page
  readonly document: DocumentSummary
  readonly depth: number
  readonly matchedIn: DocumentSearchPlace | undefined
  readonly isCurrent: boolean
  readonly isNew: boolean
  readonly isDraggable: boolean
}

const DocumentRow = memo(function DocumentRow(props: DocumentRowProps) {
  useAppLanguage()
  const { page, document, depth, isDraggable } = props
  const { id, title, documentType, method } = document
  const item = { kind: 'document', id } as const
  const publishState = publishStateLabel(document)
  return (
    <TreeRow
      title={title}
      depth={depth}
      indent={indentOf(depth, 14)}
      lead={<DocumentKindMark size="row" documentType={documentType} method={method} />}
      subtitle={matchNote(props.matchedIn)}
      isCurrent={props.isCurrent}
      isNew={props.isNew}
      isPending={isBeingCreated(item)}
      hasUpdate={publishState !== null}
      tooltip={publishState ? `${title}\n${publishState}` : title}
      label={publishState ? `${title}, ${publishState}` : title}
      dragKey={itemKey(item)}
      isDraggable={isDraggable}
      grip={isDraggable && <DragGrip title={title} />}
      onSelect={() => void show(page, item)}
    />
  )
})

function publishStateLabel(document: DocumentSummary): string | null {
  if (!needsPublish(document)) return null
  const latest = document.latestVersionNumber ?? 0
  const published = document.publishedVersionNumber
  return published === null
    ? translate('미배포 · 최신 v{0}', { 0: latest })
    : translate('배포 필요 · 배포 v{0} · 최신 v{1}', { 0: published, 1: latest })
}
