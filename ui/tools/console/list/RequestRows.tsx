import { Folder, FolderOpen, Trash2 } from 'lucide-react'
import { memo } from 'react'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { TreeBranch, TreeRow } from '../../../core/components/Tree.tsx'
import { MethodBadge } from '../../../core/display/MethodBadge.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { statusTone } from '../answer/answer.ts'
import { type EndpointRequestRecord, isFromDocument, requestName } from '../requests/records.ts'
import type { RequestGroup } from './requestTree.ts'
import type { RequestView } from './useRequestView.ts'

/** Both keep their identity, so that a key press draws one row anew. */
export interface RequestRowActions {
  readonly onSelect: (id: string) => void
  readonly onRemove: (id: string) => void
}

interface LevelProps {
  readonly depth: number
  readonly rows: RequestRowActions & {
    readonly view: RequestView
    readonly selectedId: string | null
    readonly newIds: ReadonlySet<string>
  }
}

const STEP = 12

export function EndpointRequestGroup({
  group,
  depth,
  rows,
}: LevelProps & { readonly group: RequestGroup }) {
  const t = useTranslator()
  const { view } = rows
  const isOpen = view.openKeys.has(group.key)
  const onToggle = () => view.toggle(group.key)
  return (
    <TreeBranch
      guideLeft={depth * STEP + 15}
      open={isOpen}
      instant={view.pressedKey !== group.key}
      row={
        <TreeRow
          title={group.label}
          depth={depth}
          indent={depth * STEP + 6}
          lead={isOpen ? <FolderOpen /> : <Folder />}
          toggle={{ isOpen, label: isOpen ? t('카테고리 접기') : t('카테고리 펼치기'), onToggle }}
          count={group.allRequests.length}
        />
      }
    >
      {group.groups.map((inner) => (
        <EndpointRequestGroup key={inner.key} group={inner} depth={depth + 1} rows={rows} />
      ))}
      <EndpointRequestRows requests={group.requests} depth={depth + 1} rows={rows} />
    </TreeBranch>
  )
}

export function EndpointRequestRows({
  requests,
  depth,
  rows,
}: LevelProps & { readonly requests: readonly EndpointRequestRecord[] }) {
  return requests.map((request) => (
    <EndpointRequestRow
      key={request.id}
      request={request}
      depth={depth}
      isCurrent={request.id === rows.selectedId}
      isNew={rows.newIds.has(request.id)}
      onSelect={rows.onSelect}
      onRemove={rows.onRemove}
    />
  ))
}

interface EndpointRequestRowProps extends RequestRowActions {
  readonly request: EndpointRequestRecord
  readonly depth: number
  readonly isCurrent: boolean
  readonly isNew: boolean
}

const EndpointRequestRow = memo(function EndpointRequestRow({
  request,
  onSelect,
  onRemove,
  ...row
}: EndpointRequestRowProps) {
  const t = useTranslator()
  const { id, method, lastStatusCode } = request
  return (
    <TreeRow
      {...row}
      title={requestName(request)}
      indent={row.depth * STEP + 14}
      facts={
        <>
          <MethodBadge size="text" method={method} />
          {!isFromDocument(request) && <span>{t('수동')}</span>}
          {lastStatusCode !== null && (
            <span data-status-tone={statusTone(lastStatusCode)}>{lastStatusCode}</span>
          )}
        </>
      }
      actions={
        <IconButton icon={Trash2} size="xs" label={t('요청 삭제')} onClick={() => onRemove(id)} />
      }
      onSelect={() => onSelect(id)}
    />
  )
})
