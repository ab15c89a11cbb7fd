import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace, WorkspaceUsage } from '../../../contract/api/workspaces.ts'
import { PlaceholderScreen } from '../../core/components/PlaceholderScreen.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

export interface WorkspaceCenterDialogProps {
  readonly currentUser: CurrentUser
  readonly workspaces: readonly Workspace[]
  readonly activeWorkspaceId: number | null
  readonly defaultWorkspaceId: number | null
  readonly workspaceUsageById: ReadonlyMap<number, WorkspaceUsage>
  readonly isLoadingWorkspaceUsage: boolean
  readonly workspaceUsageMessage: string
  readonly onClose: () => void
  readonly onSelectWorkspace: (workspaceId: number) => void
  readonly onSetDefaultWorkspace: (workspaceId: number) => void
  readonly onClearDefaultWorkspace: () => void
}

/** The account and the user's workspaces. Mounted while it is open. */
export function WorkspaceCenterDialog({ onClose }: WorkspaceCenterDialogProps) {
  useAppLanguage()
  return (
    <Dialog title={translate('계정 정보')} width="columns" onClose={onClose}>
      <PlaceholderScreen name={translate('워크스페이스 센터')} />
    </Dialog>
  )
}
