/*
 * Announces the published documents screen: its code is imported only when `load` runs, and
 * `inputs` turns the frame's state into props.
 */
import { announceScreen } from '../../core/screens/announceScreen.ts'
import { canSharePublishedDocuments } from '../../core/workspaces/access.ts'

export const publishedScreen = announceScreen({
  load: async () => (await import('./PublishedDocumentsPage.tsx')).PublishedDocumentsPage,
  identityKey: 'owner',
  whileHidden: 'unmounted',
  // Without a workspace, or while its domain is inactive, the page gets null.
  inputs: ({ workspace, ...frame }) => ({
    publicShareDomain: workspace?.publicShareDomainActive ? workspace.publicShareDomain : null,
    canShare: canSharePublishedDocuments(workspace),
    onPublishedDocumentsSeen: frame.badges.markPublishedSeen,
    onOpenEndpointTest: frame.openEndpointTest,
  }),
})
