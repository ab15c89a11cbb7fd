export const APP_MENU_IDS = [
  'dashboard',
  'docs',
  'drafts',
  'review-center',
  'endpoint-test',
  'ai-integration',
  'git-integration',
  'shared',
  'received-shared',
  'share-management',
  'settings',
] as const

export type AppMenuId = (typeof APP_MENU_IDS)[number]
