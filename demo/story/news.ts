/** What has happened so far, as the dashboard, the activity log and the inbox tell it. */

import type { DashboardActivity, WorkspaceActivity } from '../../contract/api/dashboard.ts'
import type { NotificationFeed } from '../../contract/api/notifications.ts'
import type { WorkspaceMember } from '../../contract/api/workspaces.ts'
import { CALLBACK, ORDER_SYNC } from './documents.ts'
import {
  COMMIT,
  ORDER_DRAFT_ID,
  ORDER_ID,
  ORDER_SHARE_LABEL,
  ORDER_SYNC_PATH,
  PARTNER,
  RECEIVED_PUBLISHED_ID,
  TIME,
  versionIdOf,
  WORKSPACE_ID,
} from './names.ts'
import { API_OWNER, VISITOR } from './people.ts'

const ORDER_CALL = { method: 'POST', endpoint: ORDER_SYNC_PATH } as const

export const RECENT_ACTIVITIES: readonly DashboardActivity[] = [
  {
    id: 'demo-git-sync',
    type: 'git',
    tone: 'success',
    label: 'Git 자동 동기화',
    title: ORDER_SYNC.body.title,
    note: `커밋 ${COMMIT}에서 deliveryWindow와 409 오류 응답을 내부 문서에 반영했습니다.`,
    timestamp: TIME.gitSync,
    destination: 'git-integration',
    ...ORDER_CALL,
  },
  {
    id: 'demo-review-request',
    type: 'review',
    tone: 'alert',
    label: '변경 검토',
    title: '주문 동기화 v5 검토 요청',
    note: 'Git에서 가져온 변경이 승인 대기 중이며 외부 제공본은 v4를 유지합니다.',
    timestamp: TIME.reviewRequested,
    destination: 'review-center',
    ...ORDER_CALL,
  },
  {
    id: 'demo-share',
    type: 'shared',
    tone: 'success',
    label: '파트너 공유',
    title: ORDER_SHARE_LABEL,
    note: `승인된 v4 문서와 연동 가이드를 ${PARTNER.name}에 직접 공유했습니다.`,
    timestamp: TIME.shared,
    destination: 'share-management',
    ...ORDER_CALL,
  },
  {
    id: 'demo-received',
    type: 'received',
    tone: 'default',
    label: '파트너 회신',
    title: CALLBACK.body.title,
    note: '같은 orderId를 사용하는 WMS 출고 결과 콜백 v2가 도착했습니다.',
    timestamp: TIME.received,
    destination: 'received-shared',
    method: CALLBACK.body.method,
    endpoint: CALLBACK.body.endpoint,
  },
]

const ON_ORDER_DRAFT = {
  ...doneBy(API_OWNER),
  documentId: ORDER_SYNC.id,
  versionId: null,
  draftId: ORDER_DRAFT_ID,
  draftAuthorName: API_OWNER.displayName,
}

export const ACTIVITIES: readonly WorkspaceActivity[] = [
  {
    ...ON_ORDER_DRAFT,
    id: 99101,
    eventType: 'DRAFT_CREATED',
    message: `Git 커밋 ${COMMIT}로 v5 변경안을 만들었습니다.`,
    createdAt: TIME.gitSync,
  },
  {
    ...ON_ORDER_DRAFT,
    id: 99102,
    eventType: 'REVIEW_REQUESTED',
    message: 'deliveryWindow와 409 오류 응답의 검토를 요청했습니다.',
    createdAt: TIME.reviewRequested,
  },
  {
    ...doneBy(VISITOR),
    id: 99103,
    documentId: ORDER_SYNC.id,
    versionId: versionIdOf(ORDER_SYNC.id, 4),
    draftId: null,
    draftAuthorName: null,
    eventType: 'VERSION_PUBLISHED',
    message: `v4를 ${PARTNER.name} 외부 제공 버전으로 배포했습니다.`,
    createdAt: TIME.published,
  },
]

export const INBOX: NotificationFeed = {
  unreadCount: 1,
  notifications: [
    {
      id: 9901,
      type: 'PUBLISHED_DOCUMENT_UPDATED',
      title: 'WMS 콜백 문서 업데이트',
      message: `${PARTNER.name}가 주문 ${ORDER_ID}의 출고 결과 콜백 v2를 공유했습니다.`,
      targetWorkspaceId: WORKSPACE_ID,
      sourceDocumentId: CALLBACK.id,
      publishedDocumentId: RECEIVED_PUBLISHED_ID,
      versionNumber: CALLBACK.latestVersionNumber,
      publishedAt: TIME.partnerPublished,
      createdAt: TIME.received,
      readAt: null,
    },
  ],
}

function doneBy({ role, displayName, username }: WorkspaceMember) {
  return { actorRole: role, actorName: displayName, actorUsername: username }
}
