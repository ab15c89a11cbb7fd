import { announceScreen } from '../../core/screens/announceScreen.ts'

export const shareStatusScreen = announceScreen({
  load: async () => (await import('./ShareManagementPage.tsx')).ShareManagementPage,
  identityKey: 'owner',
  whileHidden: 'unmounted',
  inputs: (frame) => ({ onOpenPublishedDocument: frame.openPublishedDocument }),
})
