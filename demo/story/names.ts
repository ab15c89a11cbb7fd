/**
 * One story is told on every screen: version 4 of the order API is published to a partner, and a
 * change from Git waits for its review. Pictures, the assistant and the web site point to these ids.
 */

export const WORKSPACE_ID = 9101

export const CATEGORY = {
  root: 9200,
  partner: 9201,
  wms: 9202,
  settlement: 9203,
  sap: 9204,
} as const

export const DOCUMENT = {
  overview: 9501,
  orderSync: 9502,
  settlement: 9504,
  outbound: 9507,
  startGuide: 9526,
  checklist: 9527,
  businessPartner: 9534,
  callback: 9701,
} as const

export const ORDER_DRAFT_ID = 9601
export const RECEIVED_PUBLISHED_ID = 11701

export const TIME = {
  earlierVersion: '2026-10-20T05:00:00Z',
  published: '2026-10-28T08:30:00Z',
  shared: '2026-10-28T08:45:00Z',
  partnerPublished: '2026-10-29T02:20:00Z',
  received: '2026-10-29T02:25:00Z',
  gitSync: '2026-10-29T06:42:00Z',
  reviewRequested: '2026-10-29T06:55:00Z',
  today: '2026-10-29T07:20:00Z',
} as const

export const ORDER_ID = 'ORD-20261029-1004'
export const OUTBOUND_ID = 'OUT-20261029-4401'
export const TRACKING_NUMBER = 'TRK-8820-1044'
export const WAREHOUSE_ID = 'ICN-FC-01'
export const REQUEST_ID = 'req_order_20261029_001'
export const ORDER_SYNC_PATH = '/orders/sync-jobs'

export const COMMIT_SHA = '4f2c91a9d3018542a55c13d07a1aa71cab82f3a4'
export const COMMIT = COMMIT_SHA.slice(0, 7)
export const OPENAPI_PATH = 'openapi/partner-orders.yaml'

export const TEAM_DOMAIN = 'quorvane-commerce.example'
export const API_ORIGIN = `https://api.${TEAM_DOMAIN}`
export const ORDER_BASE_URL = `${API_ORIGIN}/partner/v1`
export const WMS_BASE_URL = `${API_ORIGIN}/wms/v1`

/** "Imaginary Logistics". Sentences go on with "가", so the name ends in a vowel. */
const FIRM = '가상물류'
const FIRM_DOMAIN = 'gasang-logistics.example'

export const PARTNER = {
  name: FIRM,
  code: 'GASANG-WMS',
  contactLabel: `${FIRM} · 홍길동`,
  contactEmail: `gildong.hong@${FIRM_DOMAIN}`,
  workspaceId: 9901,
  workspaceName: `${FIRM} · WMS 연동팀`,
  baseUrl: `https://wms.${FIRM_DOMAIN}/api`,
} as const

export const ORDER_SHARE_LABEL = `${FIRM} · 주문 동기화 v4`
export const NO_MAIL = '데모에서는 메일을 실제 발송하지 않습니다.'

/** Of a document or a category. */
export function versionIdOf(ownerId: number, versionNumber: number): number {
  return ownerId * 100 + versionNumber
}

export function publishedIdOf(documentId: number): number {
  return documentId + 800
}
