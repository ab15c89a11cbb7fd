/** The editors of a workspace's branding and share domain are switched off in this build. */
export const BRANDING_SETTINGS_ENABLED = false
