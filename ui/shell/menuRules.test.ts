/*
 * Checks which menu ends up open for a given workspace, role and start address, using the real
 * list of visible menus.
 */
import { describe, expect, it } from 'vitest'
import type { Workspace } from '../../contract/api/workspaces.ts'
import type { AppMenuId } from '../../contract/menus.ts'
import { applyMenuRules, listVisibleMenus } from './menuRules.ts'

/**
 * Holds just the fields these cases need; the cast stands in for the rest.
 */
const team = { id: 1, scope: 'TEAM', currentUserRole: 'EDITOR' } as Workspace
const personal = { ...team, scope: 'PERSONAL', currentUserRole: 'ADMIN' } as Workspace

/**
 * Visible menus follow from the workspace, and no menu holds unsaved text, so a case names only
 * what differs.
 */
const settle = (
  activeMenu: AppMenuId,
  workspace: Workspace | null,
  { startMenu = null as AppMenuId | null, isDemoUser = false, isSignedIn = true } = {},
) =>
  applyMenuRules({
    activeMenu,
    startMenu,
    workspace,
    visibleMenus: listVisibleMenus(workspace, null).map(({ id }) => id),
    unsavedMenus: [],
    isSignedIn,
    isDemoUser,
  })

describe('the open menu', () => {
  // Team menus fall back to 'docs' outside a team; other menus that are not visible fall back to
  // 'dashboard'.
  it.each<[string, AppMenuId, Workspace | null, AppMenuId]>([
    ['a start without workspace', 'settings', null, 'dashboard'],
    ['drafts in a personal workspace', 'drafts', personal, 'docs'],
    ['the review center in a personal workspace', 'review-center', personal, 'docs'],
    ['settings for an editor', 'settings', team, 'dashboard'],
    ['drafts in a team', 'drafts', team, 'drafts'],
  ])('%s', (_, activeMenu, workspace, expected) => {
    expect(settle(activeMenu, workspace).activeMenu).toBe(expected)
  })

  it('waits for the workspace of a demo user only, and is used once', () => {
    const demo = { startMenu: 'shared', isDemoUser: true } as const
    // Without a workspace 'shared' is not visible yet, but a demo user's start menu is waited for.
    // Once the team is there it is opened and cleared.
    expect(settle('shared', null, demo)).toEqual({ activeMenu: 'shared', startMenu: 'shared' })
    expect(settle('shared', team, demo)).toEqual({ activeMenu: 'shared', startMenu: null })
    expect(settle('shared', null, { startMenu: 'shared' })).toEqual({
      activeMenu: 'dashboard',
      startMenu: null,
    })
  })

  it('keeps the start menu of a visitor until somebody is signed in', () => {
    const facts = { startMenu: 'docs', isSignedIn: false } as const
    expect(settle('docs', null, facts).startMenu).toBe('docs')
  })
})
