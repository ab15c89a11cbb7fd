/*
 * Announces the dashboard screen; its component is imported only when load runs.
 */
import { announceScreen } from '../../core/screens/announceScreen.ts'

export const dashboardScreen = announceScreen({
  load: async () => (await import('./WorkspaceDashboard.tsx')).WorkspaceDashboard,
  identityKey: 'none',
  whileHidden: 'unmounted',
  inputs: ({ workspaceList }) => ({ workspaceList }),
})
