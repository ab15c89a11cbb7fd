import { announceScreen } from '../../core/screens/announceScreen.ts'

export const receivedScreen = announceScreen({
  load: async () => (await import('./ReceivedSharedDocumentsPage.tsx')).ReceivedSharedDocumentsPage,
  identityKey: 'owner',
  whileHidden: 'unmounted',
  inputs: (frame) => ({
    ...frame.recentWorkOf('received-shared'),
    focus: frame.receivedFocus,
    onPendingRequestCountChange: frame.badges.reportWaitingShares,
    onOpenEndpointTest: frame.openEndpointTest,
  }),
})
