import { memo } from 'react'
import { TreeRow } from '../../core/components/Tree.tsx'
import { ColleagueName } from '../../core/display/ColleagueName.tsx'
import { documentTypeLabel } from '../../core/display/documentLabels.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import type { Page } from '../page/page.ts'
import { show } from '../page/show.ts'
import { type DraftGroup, draftStatusLabel } from './draftGroups.ts'

interface DraftRowProps {
  readonly page: Page
  readonly group: DraftGroup
  readonly isCurrent: boolean
  readonly isNew: boolean
  /** A colleague's username. */
  readonly author: string | null
  /** Under a filter all rows would say the same. */
  readonly showsStatus: boolean
}

export const DraftRow = memo(function DraftRow(props: DraftRowProps) {
  useAppLanguage()
  const { page, group, isCurrent, isNew, author, showsStatus } = props
  const { kind, shown } = group
  const statusLabel = draftStatusLabel(shown.status)
  const status = showsStatus && (
    <span className="docs-draft-status" data-status={shown.status}>
      {statusLabel}
    </span>
  )
  const writer = author && (
    <span className="docs-draft-author" title={author}>
      <ColleagueName username={author} />
    </span>
  )
  const labelOf = (...facts: readonly (string | null)[]) =>
    [...facts, author, statusLabel].filter(Boolean).join(' ')
  const onSelect = () => void show(page, { kind, id: shown.id })
  const row = { depth: 0, indent: 8, isCurrent, isNew, onSelect }

  if (kind === 'category-draft') {
    const look = { ...row, title: shown.name, label: labelOf(shown.name) }
    if (!writer) return <TreeRow {...look} state={status} />
    const facts = (
      <span className="docs-draft-facts">
        {writer}
        {status}
      </span>
    )
    return <TreeRow {...look} subtitle={facts} />
  }
  const { sourceDocumentTitle: title, documentType, method } = shown
  const typeLabel = documentType === 'API' ? method : documentTypeLabel(documentType)
  return (
    <TreeRow
      {...row}
      title={title}
      label={labelOf(title, typeLabel)}
      subtitle={
        <span className="docs-draft-facts">
          <DocumentKindMark documentType={documentType} method={method} />
          {writer}
          {status}
        </span>
      }
    />
  )
})
