import { announceScreen } from '../../core/screens/announceScreen.ts'

export const shareStatusScreen = announceScreen({
  load: async () => (await import('./ShareManagementPage.tsx')).ShareManagementPage,
  identityKey: 'none',
  whileHidden: 'unmounted',
  inputs: (frame) => ({ onOpenPublishedDocument: frame.openPublishedDocument }),
})
