import { memo } from 'react'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { TreeRow } from '../../core/components/Tree.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from './DocumentKindMark.tsx'
import { documentHighlightKey, type PublishedTreeView } from './publishedTreeView.ts'

interface PublishedTreeDocumentItemProps {
  readonly document: PublishedDocument
  /** How many categories hold it; none for an uncategorised one. */
  readonly depth: number
  readonly view: PublishedTreeView
}

export function PublishedTreeDocumentItem({
  document,
  depth,
  view,
}: PublishedTreeDocumentItemProps) {
  return (
    <DocumentRow
      document={document}
      depth={depth}
      isCurrent={document.id === view.selectedDocumentId}
      isNew={view.recentlyAddedKeys?.has(documentHighlightKey(document.id)) ?? false}
      onSelect={view.onSelectDocument}
    />
  )
}

interface DocumentRowProps extends Omit<PublishedTreeDocumentItemProps, 'view'> {
  readonly isCurrent: boolean
  readonly isNew: boolean
  readonly onSelect: (document: PublishedDocument) => void
}

const DocumentRow = memo(function DocumentRow({
  document,
  depth,
  isCurrent,
  isNew,
  onSelect,
}: DocumentRowProps) {
  useAppLanguage()
  const { title, documentType, method, hasUnseenUpdate } = document
  return (
    <TreeRow
      title={title}
      depth={depth}
      indent={depth === 0 ? 14 : depth * 12 + 30}
      lead={<DocumentKindMark documentType={documentType} method={method} />}
      isCurrent={isCurrent}
      isNew={isNew}
      hasUpdate={hasUnseenUpdate}
      tooltip={hasUnseenUpdate ? translate('{0}\n업데이트된 문서', { 0: title }) : title}
      label={hasUnseenUpdate ? translate('{0}, 업데이트된 문서', { 0: title }) : title}
      onSelect={() => onSelect(document)}
    />
  )
})
