import type { GuideTrailEntry } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type {
  CategoryPreview,
  PublishedDocumentDetail,
  VersionComparison,
} from '../../contract/api/published.ts'
import type { ReceivedSharedDocument } from '../../contract/api/shares.ts'
import { CALLBACK } from '../story/documents.ts'
import { PARTNER, RECEIVED_PUBLISHED_ID, TIME } from '../story/names.ts'
import { WORKSPACE } from '../story/people.ts'
import { headerRows } from '../story/rows.ts'
import { identityOf } from './documents.ts'
import { demoOutsiderComparison, demoPublishedDetail, demoPublishedVersion } from './published.ts'

const PLACE = { categoryPath: ['주문 연동', '출고 결과'], baseUrl: PARTNER.baseUrl }
const HEADERS = headerRows([97901, 'X-Partner-Code', PARTNER.code, '발신 WMS 파트너 코드'])
const GUIDE = '<p>Quorvane 주문 ID와 WMS 출고 ID를 함께 보내 양쪽 운영 이력을 연결합니다.</p>'

export const RECEIVED_CATEGORY: CategoryPreview = {
  ...PLACE,
  sourceWorkspaceId: PARTNER.workspaceId,
  categoryHeaders: HEADERS,
  guideContent: GUIDE,
  categoryGuides: guideTrail('<p>같은 orderId를 기준으로 출고 결과를 추적합니다.</p>'),
}

export function demoReceivedSummary(): ReceivedSharedDocument {
  return {
    ...demoPublishedVersion(CALLBACK),
    ...identityOf(CALLBACK.body),
    ...PLACE,
    publishedDocumentId: RECEIVED_PUBLISHED_ID,
    publishedAt: TIME.partnerPublished,
    latestSharedAt: TIME.received,
    deliveredAt: TIME.received,
    sourceWorkspaceId: PARTNER.workspaceId,
    sourceWorkspaceName: PARTNER.workspaceName,
    sharedByUsername: PARTNER.contactEmail,
    sharedByDisplayName: PARTNER.contactLabel,
    receivedVia: [
      {
        sourceType: 'DOCUMENT',
        targetType: 'WORKSPACE',
        label: WORKSPACE.name,
        targetWorkspaceId: WORKSPACE.id,
        targetWorkspaceName: WORKSPACE.name,
        targetUsername: null,
        targetDisplayName: null,
      },
    ],
  }
}

export function demoReceivedDetail(): PublishedDocumentDetail {
  return {
    ...demoPublishedDetail(CALLBACK),
    ...PLACE,
    id: RECEIVED_PUBLISHED_ID,
    categoryHeaders: HEADERS,
    categoryGuides: guideTrail(GUIDE),
  }
}

export function demoReceivedComparison(publishedDocumentId: Id): VersionComparison {
  return { ...demoOutsiderComparison(CALLBACK), publishedDocumentId }
}

function guideTrail(guideContent: string): readonly GuideTrailEntry[] {
  return PLACE.categoryPath.map((categoryName, index, path) => ({
    categoryId: 9990 + index,
    categoryName,
    categoryPath: path.slice(0, index + 1),
    sortOrder: 0,
    guideContent: index === path.length - 1 ? guideContent : '',
  }))
}
