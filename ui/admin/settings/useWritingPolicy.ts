import { useState } from 'react'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import type { WorkspaceSettings } from '../../core/screens/administration.ts'

export type WritingPolicy = ReturnType<typeof useWritingPolicy>

/** The one setting that the page edits. It waits for the save bar. */
export function useWritingPolicy(workspace: Workspace, { channel, save }: WorkspaceSettings) {
  const [choice, setChoice] = useState<boolean | null>(null)
  // Once it is stored, the switch follows the workspace again.
  if (choice === workspace.xmlEnabled) setChoice(null)
  const xmlEnabled = choice ?? workspace.xmlEnabled
  const isUnsaved = xmlEnabled !== workspace.xmlEnabled
  useUnsaved(isUnsaved, 'screen')
  return {
    xmlEnabled,
    isUnsaved,
    isSaving: channel.running !== null,
    message: channel.message,
    setXmlEnabled: (next: boolean) => setChoice(next),
    discard: () => setChoice(null),
    // A save replaces all settings, so those without an editor travel back as they are.
    save: () =>
      save({
        xmlEnabled,
        brandingName: workspace.brandingName,
        brandingLogoDataUrl: workspace.brandingLogoDataUrl,
        hideQuorvaneBranding: workspace.hideQuorvaneBranding,
        publicShareDomain: workspace.publicShareDomain ?? '',
      }),
  }
}
