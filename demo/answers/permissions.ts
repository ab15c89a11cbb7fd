import type {
  ResourcePermissionQuery,
  ResourcePermissionSet,
} from '../../contract/api/permissions.ts'
import { describeGrant } from '../../contract/rights.ts'
import type { StoredGrant } from '../records.ts'
import { demoCategoryChain, findDemoCategory, findDemoDocument, store } from '../store.ts'
import { MEMBERS } from '../story/people.ts'

export function demoResourcePermissions(target: ResourcePermissionQuery): ResourcePermissionSet {
  const document = target.targetType === 'DOCUMENT' ? findDemoDocument(target.targetId) : null
  const categories = demoCategoryChain(document ? document.categoryId : target.targetId)
  const above = categories.map(({ id }) => ({ targetType: 'CATEGORY', targetId: id }) as const)
  return {
    ...target,
    targetLabel: document?.body.title ?? findDemoCategory(target.targetId).name,
    members: MEMBERS.map((member) => {
      const grants = store.resourceGrants.filter(({ memberId }) => memberId === member.id)
      const direct = grants.find((grant) => isOn(grant, target))
      const inForce = grants.filter((grant) => [target, ...above].some((at) => isOn(grant, at)))
      const granted = {
        canEdit: inForce.some(({ canEdit }) => canEdit),
        canReview: inForce.some(({ canReview }) => canReview),
        canPublish: inForce.some(({ canPublish }) => canPublish),
      }
      // In the demo a role has the same rights on categories as on documents.
      return describeGrant(member, 'DOCUMENT', granted, direct)
    }),
  }
}

export function isOn(
  grant: StoredGrant,
  { targetType, targetId }: ResourcePermissionQuery,
): boolean {
  return grant.targetType === targetType && grant.targetId === targetId
}
