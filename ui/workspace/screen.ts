import { announceScreen } from '../core/screens/announceScreen.ts'

export const docsScreen = announceScreen({
  load: async () => (await import('./DocsPages.tsx')).DocsPages,
  identityKey: 'owner',
  whileHidden: 'following',
  inputs: (frame) => ({ ...frame.docs, onOpenEndpointTest: frame.openEndpointTest }),
})
