import { announceScreen } from '../../core/screens/announceScreen.ts'

export const settingsScreen = announceScreen({
  load: async () => (await import('./WorkspaceSettingsPage.tsx')).WorkspaceSettingsPage,
  identityKey: 'none',
  whileHidden: 'unmounted',
  inputs: ({ team, settings, usage }) => ({ team, settings, usage }),
})
