/*
 * Picks from the shell the state and actions that screens may build their inputs from. It is a
 * plain function that runs at each draw of the screens and returns new objects and closures, so
 * nothing may rely on their identity before useSteadyInputs has handled the inputs.
 */
import type { FrameOffer } from '../../core/screens/frameOffer.ts'
import type { Shell } from '../useShell.ts'

/** The part of the shell that screens may have. */
export function offerOf(shell: Shell): FrameOffer {
  const { workspaces, places } = shell
  const { badges, feed } = shell.live
  return {
    workspace: workspaces.activeWorkspace,
    workspaceList: workspaces.list,
    places: places.offer,
    docs: {
      ...places.offer,
      pages: places.pages,
      topPage: places.topPage,
      onSidebarModeChange: places.changeSidebarMode,
      onUnsavedChange: places.changeUnsaved,
    },
    // The result is dropped, so a screen cannot wait for the opening to finish.
    openPublishedDocument: (id, title) => void places.openPublishedDocument(id, title),
    openEndpointTest: (seed) => void shell.sendToEndpointTest(seed),
    endpointTest: shell.endpointTest,
    badges: {
      reportWaitingReviews: badges.reviews.report,
      reportWaitingShares: badges.requests.report,
      markPublishedSeen: (ids) => void badges.markSeen(ids),
      // A notification that could not be marked stays in the inbox.
      markReceivedRead: (id) => void feed.markReceivedRead(id).catch(() => undefined),
    },
    team: shell.membership,
    settings: workspaces.settings,
    usage: shell.usage,
  }
}
