import { Folder, FolderOpen } from 'lucide-react'
import { memo, useMemo } from 'react'
import type { DocumentIdentity } from '../../../contract/api/documents.ts'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { Tree, TreeRow } from '../../core/components/Tree.tsx'
import { TreeRuns } from '../../core/components/TreeRuns.tsx'
import { documentTypeLabel } from '../../core/display/documentLabels.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useToggledIds } from '../../core/state/useToggledIds.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { type PermissionTargetRow, visibleTargets } from './targetTree.ts'

interface TargetTreeProps {
  readonly rows: readonly PermissionTargetRow[]
  readonly query: string
  readonly currentKey: string | null
  /** Keeps its identity, or every row is drawn anew. */
  readonly onChoose: (key: string) => void
}

export const TargetTree = memo(function TargetTree({
  rows,
  query,
  currentKey,
  onChoose,
}: TargetTreeProps) {
  const t = useTranslator()
  const [openKeys, toggle] = useToggledIds()
  const shown = useMemo(() => visibleTargets(rows, openKeys, query), [rows, openKeys, query])
  const documentCount = shown.filter(({ targetType }) => targetType === 'DOCUMENT').length
  if (shown.length === 0) return <EmptyState title={t('표시할 카테고리나 문서가 없습니다.')} />
  return (
    <Tree label={t('카테고리·문서')} shownCount={documentCount}>
      <TreeRuns items={shown}>
        {(run) =>
          run.map((row) => (
            <TargetRow
              key={row.key}
              row={row}
              isOpen={openKeys.has(row.key)}
              isCurrent={row.key === currentKey}
              onToggle={toggle}
              onChoose={onChoose}
            />
          ))
        }
      </TreeRuns>
    </Tree>
  )
})

interface TargetRowProps {
  readonly row: PermissionTargetRow
  readonly isOpen: boolean
  readonly isCurrent: boolean
  readonly onToggle: (key: string) => void
  readonly onChoose: (key: string) => void
}

const TargetRow = memo(function TargetRow({
  row,
  isOpen,
  isCurrent,
  onToggle,
  onChoose,
}: TargetRowProps) {
  const t = useTranslator()
  const { key, depth, label: title } = row
  if (row.targetType === 'DOCUMENT') {
    const { document } = row
    return (
      <TreeRow
        {...{ title, depth, isCurrent }}
        indent={depth * 18 + 38}
        lead={
          <DocumentKindMark
            size="row"
            documentType={document.documentType}
            method={document.method}
          />
        }
        tooltip={tooltipOf(document)}
        onSelect={() => onChoose(key)}
      />
    )
  }
  const toggle = () => {
    if (row.hasChildren) onToggle(key)
  }
  return (
    <TreeRow
      {...{ title, depth, isCurrent }}
      indent={depth * 16 + 12}
      lead={isOpen ? <FolderOpen /> : <Folder />}
      count={row.documentCount}
      toggle={{
        isOpen,
        isEmpty: !row.hasChildren,
        label: isOpen ? t('카테고리 접기') : t('카테고리 펼치기'),
        onToggle: toggle,
      }}
      onSelect={() => {
        toggle()
        onChoose(key)
      }}
    />
  )
})

function tooltipOf({ title, documentType, method, endpoint }: DocumentIdentity): string {
  if (documentType !== 'API') return `${title}\n${documentTypeLabel(documentType)}`
  return endpoint ? `${title}\n${method} ${endpoint}` : title
}
