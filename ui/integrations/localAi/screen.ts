import { announceScreen } from '../../core/screens/announceScreen.ts'

export const localAiScreen = announceScreen({
  load: async () => (await import('./LocalAiIntegrationPage.tsx')).LocalAiIntegrationPage,
  identityKey: 'owner',
  whileHidden: 'resting',
  inputs: () => ({}),
})
