import type { ResourcePermissionGrant } from '../../contract/api/permissions.ts'

/** A viewer without any right. */
export function aGrant(
  memberId: number,
  changes: Partial<ResourcePermissionGrant> = {},
): ResourcePermissionGrant {
  return {
    memberId,
    userId: memberId,
    username: `user${memberId}@example.com`,
    displayName: `User ${memberId}`,
    workspaceRole: 'VIEWER',
    adminLocked: false,
    sourceLabel: '워크스페이스 역할',
    canRead: true,
    canEdit: false,
    canReview: false,
    canPublish: false,
    baseCanEdit: false,
    baseCanReview: false,
    baseCanPublish: false,
    directCanEdit: false,
    directCanReview: false,
    directCanPublish: false,
    ...changes,
  }
}

/** The Korean of the page, also that in tooltips and accessible names. */
export function koreanOnPage(): readonly string[] {
  return document.body.innerHTML.replace('한국어', '').match(/[가-힣][가-힣 ]*/g) ?? []
}
