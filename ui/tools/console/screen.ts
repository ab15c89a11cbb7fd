import { announceScreen } from '../../core/screens/announceScreen.ts'

export const endpointTestScreen = announceScreen({
  load: async () => (await import('./EndpointTestPage.tsx')).EndpointTestPage,
  identityKey: 'owner',
  whileHidden: 'unmounted',
  inputs: ({ endpointTest }) => ({
    incomingSeed: endpointTest.seed,
    incomingSeedWorkspaceId: endpointTest.workspaceId,
    incomingSeedKey: endpointTest.key,
    onIncomingSeedConsumed: endpointTest.clear,
  }),
})
