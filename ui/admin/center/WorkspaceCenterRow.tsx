import { UserRound, Users } from 'lucide-react'
import type { Workspace, WorkspaceUsage } from '../../../contract/api/workspaces.ts'
import { Avatar } from '../../core/components/Avatar.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import {
  formatCountWithUnit,
  workspaceScopeBadgeLabel,
  workspaceScopeBadgeTone,
} from '../labels.ts'
import { RoleBadge } from '../RoleBadge.tsx'
import type { MarkedWorkspaces } from './workspaceList.ts'

interface WorkspaceCenterRowProps {
  readonly workspace: Workspace
  readonly counts: WorkspaceUsage | undefined
  readonly marked: MarkedWorkspaces
  readonly isSelected: boolean
  readonly onSelect: () => void
}

export function WorkspaceCenterRow({
  workspace: { id, name, scope, currentUserRole, sampleWorkspace },
  counts,
  marked,
  isSelected,
  onSelect,
}: WorkspaceCenterRowProps) {
  const t = useTranslator()
  const isTeam = scope === 'TEAM'
  const documents = formatCountWithUnit(counts?.documentCount, '{0}개')
  const members = formatCountWithUnit(counts?.memberCount, '{0}명')
  return (
    <button type="button" className="admin-space" aria-pressed={isSelected} onClick={onSelect}>
      <Avatar shape="square" className="admin-space-mark">
        {isTeam ? <Users /> : <UserRound />}
      </Avatar>
      <span className="admin-space-name">
        <b className="ui-truncate" title={name}>
          {name}
        </b>
        {id === marked.activeWorkspaceId && <Badge tone="accent">{t('현재')}</Badge>}
      </span>
      <span className="admin-space-facts">
        <Badge tone={workspaceScopeBadgeTone(scope)}>{workspaceScopeBadgeLabel(scope)}</Badge>
        {isTeam && <RoleBadge of={currentUserRole} />}
        {id === marked.defaultWorkspaceId && <Badge tone="outline">{t('기본')}</Badge>}
        {sampleWorkspace && <Badge tone="outline">{t('샘플')}</Badge>}
        <small>
          {isTeam
            ? t('문서 {0} · {1}', { 0: documents, 1: members })
            : t('문서 {0} · 나만 사용', { 0: documents })}
        </small>
      </span>
    </button>
  )
}
