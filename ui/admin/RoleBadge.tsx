import type { WorkspaceRole } from '../../contract/api/workspaces.ts'
import { Badge, type BadgeTone } from '../core/components/Badge.tsx'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { getRoleLabel } from '../core/workspaces/roles.ts'

interface RoleBadgeProps {
  readonly of: WorkspaceRole
  readonly className?: string
  /** Where it says more than the name of the role. */
  readonly children?: string
}

const TONES: Readonly<Record<WorkspaceRole, BadgeTone>> = {
  VIEWER: 'neutral',
  WORKER: 'success',
  EDITOR: 'info',
  ADMIN: 'accent',
}

export function RoleBadge({ of: role, className, children }: RoleBadgeProps) {
  useAppLanguage()
  return (
    <Badge tone={TONES[role]} className={className}>
      {children ?? getRoleLabel(role)}
    </Badge>
  )
}
