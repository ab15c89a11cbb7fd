/*
 * Sends changed settings through a channel tied to the workspace id and returns whether they were
 * saved.
 */
import type { Workspace, WorkspaceSettingsBody } from '../../../contract/api/workspaces.ts'
import { updateWorkspaceSettings } from '../../core/api/workspaces.ts'
import { translate } from '../../core/language/translate.ts'
import { muted } from '../../core/message.ts'
import { useActionChannel } from '../../core/state/useActionChannel.ts'

/** Saves what the settings of the active workspace change. */
export function useWorkspaceSettings(
  workspaceId: number | null,
  onSaved: (workspace: Workspace) => void,
) {
  const channel = useActionChannel<'save'>(workspaceId)
  return {
    channel,
    save: async (settings: WorkspaceSettingsBody) => {
      // Without a workspace it returns false and leaves no message.
      if (workspaceId === null) return false
      return channel.run(
        'save',
        async () => {
          // The caller gets the workspace as the backend returned it, not the submitted settings,
          // and gets it before the success message is set.
          onSaved(await updateWorkspaceSettings(workspaceId, settings))
          return muted(translate('워크스페이스 설정을 저장했습니다.'))
        },
        translate('워크스페이스 설정을 저장하지 못했습니다.'),
      )
    },
  }
}
