import type { WorkspaceRole } from '../../contract/api/workspaces.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { getRoleBadgeClassName, getRoleLabel } from '../core/workspaces/roles.ts'

interface RoleBadgeProps {
  readonly of: WorkspaceRole
  /** Where it says more than the name of the role. */
  readonly children?: string
}

export function RoleBadge({ of: role, children }: RoleBadgeProps) {
  useAppLanguage()
  return <span className={getRoleBadgeClassName(role)}>{children ?? getRoleLabel(role)}</span>
}
