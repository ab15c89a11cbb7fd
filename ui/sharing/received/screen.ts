import { announceScreen } from '../../core/screens/announceScreen.ts'

export const receivedScreen = announceScreen({
  load: async () => (await import('./ReceivedSharedDocumentsPage.tsx')).ReceivedSharedDocumentsPage,
  identityKey: 'owner',
  whileHidden: 'unmounted',
  inputs: (frame) => ({
    onPendingRequestCountChange: frame.badges.reportWaitingShares,
    onDocumentRead: frame.badges.markReceivedRead,
    onOpenEndpointTest: frame.openEndpointTest,
  }),
})
