import { memo } from 'react'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { TreeRow } from '../../core/components/Tree.tsx'
import { TreeRuns } from '../../core/components/TreeRuns.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from './DocumentKindMark.tsx'
import { documentHighlightKey, type PublishedTreeView } from './publishedTreeView.ts'

interface PublishedDocumentRowsProps {
  readonly documents: readonly PublishedDocument[]
  /** How many categories hold them; none for uncategorised ones. */
  readonly depth: number
  readonly view: PublishedTreeView
}

export function PublishedDocumentRows({ documents, depth, view }: PublishedDocumentRowsProps) {
  const rowOf = (document: PublishedDocument) => (
    <PublishedTreeDocumentItem
      key={document.id}
      document={document}
      depth={depth}
      isCurrent={document.id === view.selectedDocumentId}
      isNew={view.recentlyAddedKeys?.has(documentHighlightKey(document.id)) ?? false}
      onPress={view.onPressDocument}
      onSelect={view.onSelectDocument}
    />
  )
  return <TreeRuns items={documents}>{(run) => run.map(rowOf)}</TreeRuns>
}

interface PublishedTreeDocumentItemProps {
  readonly document: PublishedDocument
  readonly depth: number
  readonly isCurrent: boolean
  readonly isNew: boolean
  readonly onPress?: (document: PublishedDocument) => void
  readonly onSelect: (document: PublishedDocument) => void
}

const PublishedTreeDocumentItem = memo(function PublishedTreeDocumentItem({
  document,
  depth,
  isCurrent,
  isNew,
  onPress,
  onSelect,
}: PublishedTreeDocumentItemProps) {
  useAppLanguage()
  const { title, documentType, method, hasUnseenUpdate } = document
  return (
    <TreeRow
      title={title}
      depth={depth}
      indent={depth === 0 ? 14 : depth * 12 + 30}
      lead={<DocumentKindMark size="row" documentType={documentType} method={method} />}
      isCurrent={isCurrent}
      isNew={isNew}
      hasUpdate={hasUnseenUpdate}
      tooltip={hasUnseenUpdate ? translate('{0}\n업데이트된 문서', { 0: title }) : title}
      label={hasUnseenUpdate ? translate('{0}, 업데이트된 문서', { 0: title }) : title}
      onPress={onPress && (() => onPress(document))}
      onSelect={() => onSelect(document)}
    />
  )
})
