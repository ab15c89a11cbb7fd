/*
 * Ties each menu to the announcement of its screen, in a table that ScreenHost takes as a prop, so
 * that tests can replace single entries.
 */
import type { AppMenuId } from '../../../contract/menus.ts'
import { dashboardScreen } from '../../admin/dashboard/screen.ts'
import { settingsScreen } from '../../admin/settings/screen.ts'
import type { Screen } from '../../core/screens/announceScreen.ts'
import { gitSyncScreen } from '../../integrations/git/screen.ts'
import { localAiScreen } from '../../integrations/localAi/screen.ts'
import { reviewCenterScreen } from '../../review/screen.ts'
import { publishedScreen } from '../../sharing/published/screen.ts'
import { receivedScreen } from '../../sharing/received/screen.ts'
import { shareStatusScreen } from '../../sharing/status/screen.ts'
import { endpointTestScreen } from '../../tools/console/screen.ts'
import { docsScreen } from '../../workspace/screen.ts'

/**
 * A menu without a screen is a type error. ScreenHost compares entries by identity, so menus with
 * the same object, as docs and drafts have, share one mounted place.
 */
export type ScreensByMenu = Readonly<Record<AppMenuId, Screen>>

/** Which screen each menu opens. */
export const SCREENS: ScreensByMenu = {
  dashboard: dashboardScreen,
  docs: docsScreen,
  drafts: docsScreen,
  'review-center': reviewCenterScreen,
  'endpoint-test': endpointTestScreen,
  'ai-integration': localAiScreen,
  'git-integration': gitSyncScreen,
  shared: publishedScreen,
  'received-shared': receivedScreen,
  'share-management': shareStatusScreen,
  settings: settingsScreen,
}
