import type { DashboardActivity, WorkspaceActivityType } from '../../contract/api/dashboard.ts'

interface Kind {
  /** Its name in the log of the workspace; null for what only the dashboard tells. */
  readonly eventType: WorkspaceActivityType | null
  readonly note: string
  /** How the dashboard shows it; null for what only the log tells. */
  readonly dashboard: Pick<DashboardActivity, 'type' | 'tone' | 'label' | 'destination'> | null
}

/** Everything the system remembers as having happened. */
export const ACTIVITY_KINDS = {
  VERSION_SAVED: {
    eventType: 'VERSION_CREATED',
    note: 'v{0} 버전을 저장했습니다.',
    dashboard: { type: 'document', tone: 'default', label: '문서 저장', destination: 'docs' },
  },
  VERSION_PUBLISHED: {
    eventType: 'VERSION_PUBLISHED',
    note: 'v{0} 버전을 배포했습니다.',
    dashboard: { type: 'document', tone: 'success', label: '문서 배포', destination: 'shared' },
  },
  DRAFT_STARTED: {
    eventType: 'DRAFT_CREATED',
    note: '새 변경안을 만들었습니다.',
    dashboard: { type: 'draft', tone: 'default', label: '변경안', destination: 'drafts' },
  },
  DRAFT_SAVED: {
    eventType: 'DRAFT_SAVED',
    note: '변경안을 저장했습니다.',
    dashboard: { type: 'draft', tone: 'default', label: '변경안', destination: 'drafts' },
  },
  REVIEW_REQUESTED: {
    eventType: 'REVIEW_REQUESTED',
    note: '변경안의 검토를 요청했습니다.',
    dashboard: { type: 'review', tone: 'alert', label: '변경 검토', destination: 'review-center' },
  },
  REVIEW_CANCELED: {
    eventType: 'REVIEW_CANCELED',
    note: '검토 요청을 취소했습니다.',
    dashboard: null,
  },
  REVIEW_APPROVED: {
    eventType: 'REVIEW_MERGED',
    note: '변경안을 승인해 공식 버전에 반영했습니다.',
    dashboard: { type: 'review', tone: 'success', label: '변경 검토', destination: 'docs' },
  },
  REVIEW_REJECTED: {
    eventType: 'REVIEW_REJECTED',
    note: '변경안을 반려했습니다.',
    dashboard: { type: 'review', tone: 'alert', label: '변경 검토', destination: 'drafts' },
  },
  GIT_APPLIED: {
    eventType: 'VERSION_CREATED',
    note: 'Git 커밋의 변경을 문서에 반영했습니다.',
    dashboard: {
      type: 'git',
      tone: 'success',
      label: 'Git 자동 동기화',
      destination: 'git-integration',
    },
  },
  GIT_FAILED: {
    eventType: null,
    note: 'Git 커밋의 변경을 반영하지 못했습니다.',
    dashboard: {
      type: 'git',
      tone: 'alert',
      label: 'Git 자동 동기화',
      destination: 'git-integration',
    },
  },
  SHARED: {
    eventType: null,
    note: '배포 문서를 직접 공유했습니다.',
    dashboard: {
      type: 'shared',
      tone: 'success',
      label: '직접 공유',
      destination: 'share-management',
    },
  },
  LINK_CREATED: {
    eventType: null,
    note: '공개 링크를 만들었습니다.',
    dashboard: {
      type: 'shared',
      tone: 'success',
      label: '공개 링크',
      destination: 'share-management',
    },
  },
  RECEIVED_UPDATE: {
    eventType: null,
    note: '받은 문서에 v{0} 버전이 배포되었습니다.',
    dashboard: {
      type: 'received',
      tone: 'default',
      label: '받은 문서',
      destination: 'received-shared',
    },
  },
  SHARE_REQUEST_RECEIVED: {
    eventType: null,
    note: '새 공유 요청이 도착했습니다.',
    dashboard: {
      type: 'request',
      tone: 'alert',
      label: '공유 요청',
      destination: 'received-shared',
    },
  },
} as const satisfies Record<string, Kind>

export type ActivityKind = keyof typeof ACTIVITY_KINDS
