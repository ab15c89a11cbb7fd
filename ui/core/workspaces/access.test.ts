import { describe, expect, it } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { APP_MENU_IDS, type AppMenuId } from '../../../contract/menus.ts'
import { canSharePublishedDocuments, isMenuVisible } from './access.ts'
import { getRoleLabel, roleAtLeastWorker } from './roles.ts'
import { pickDefaultWorkspace } from './workspaceChoice.ts'

function workspace(values: Partial<Workspace>): Workspace {
  return {
    id: 1,
    name: '결제팀',
    scope: 'TEAM',
    currentUserRole: 'VIEWER',
    ownerUserId: 1,
    sampleWorkspace: false,
    xmlEnabled: false,
    canAccessDrafts: false,
    canAccessReviewCenter: false,
    canPublishDocuments: false,
    brandingName: null,
    brandingLogoDataUrl: null,
    hideQuorvaneBranding: false,
    publicShareDomain: null,
    publicShareDomainActive: false,
    publicShareDomainRequestedAt: null,
    publicShareDomainActivatedAt: null,
    ...values,
  }
}

describe('the menus that a workspace hides', () => {
  it.each<[string, Partial<Workspace>, readonly AppMenuId[]]>([
    [
      'from a viewer',
      {},
      ['drafts', 'review-center', 'git-integration', 'share-management', 'settings'],
    ],
    [
      'from a worker who may review and use Git, but not AI',
      {
        currentUserRole: 'WORKER',
        canAccessReviewCenter: true,
        canUseGitIntegration: true,
        canUseAiIntegration: false,
      },
      ['ai-integration', 'share-management', 'settings'],
    ],
    ['from an administrator', { currentUserRole: 'ADMIN' }, []],
    [
      'in a personal workspace, whatever the rights',
      { scope: 'PERSONAL', canAccessDrafts: true, canAccessReviewCenter: true },
      ['drafts', 'review-center'],
    ],
    [
      'in the sample workspace',
      { scope: 'PERSONAL', sampleWorkspace: true },
      ['drafts', 'review-center', 'received-shared', 'share-management'],
    ],
  ])('%s', (_case, values, expected) => {
    const hidden = APP_MENU_IDS.filter((menu) => !isMenuVisible(menu, workspace(values)))
    expect(hidden).toEqual(expected)
  })

  it('are all but the dashboard while there is no workspace', () => {
    expect(APP_MENU_IDS.filter((menu) => isMenuVisible(menu, null))).toEqual(['dashboard'])
  })
})

it.each<[Partial<Workspace>, boolean]>([
  [{ currentUserRole: 'EDITOR' }, false],
  [{ currentUserRole: 'ADMIN' }, true],
  [{ canPublishDocuments: true }, true],
  [{ currentUserRole: 'ADMIN', canPublishDocuments: true, sampleWorkspace: true }, false],
])('with %o published documents may be shared: %s', (values, mayShare) => {
  expect(canSharePublishedDocuments(workspace(values))).toBe(mayShare)
})

it('gives an unknown role no right', () => {
  const unknown = 'OWNER' as Workspace['currentUserRole']
  expect(roleAtLeastWorker(unknown)).toBe(false)
  expect(getRoleLabel(unknown)).toBe('권한 없음')
})

it('opens the workspace of the demo first, then one of a team', () => {
  const personal = workspace({ id: 1, scope: 'PERSONAL' })
  const team = workspace({ id: 2 })
  const demo = workspace({ id: 3, name: '데모 · 파트너 API 운영 허브' })
  expect(pickDefaultWorkspace([personal, team, demo])).toBe(demo)
  expect(pickDefaultWorkspace([personal, team])).toBe(team)
  expect(pickDefaultWorkspace([personal])).toBe(personal)
  expect(pickDefaultWorkspace([])).toBeNull()
})
