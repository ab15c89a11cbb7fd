import { announceScreen } from '../../core/screens/announceScreen.ts'

export const gitSyncScreen = announceScreen({
  load: async () => (await import('./GitSyncPage.tsx')).GitSyncPage,
  identityKey: 'owner',
  whileHidden: 'resting',
  inputs: () => ({}),
})
