import type { DocumentBody } from '../../contract/api/documents.ts'
import type { StoredDocument } from '../records.ts'
import {
  buildDemoApiDocument,
  buildDemoInterfaceDocument,
  buildDemoTextDocument,
  requestOf,
} from './builders.ts'
import { CHECKLIST, START_GUIDE } from './guides.ts'
import { buildDemoInterfaceContent } from './interfaceContent.ts'
import {
  CATEGORY,
  COMMIT,
  DOCUMENT,
  ORDER_ID,
  ORDER_SYNC_PATH,
  OUTBOUND_ID,
  PARTNER,
  TRACKING_NUMBER,
  WAREHOUSE_ID,
} from './names.ts'
import { orderRequest } from './orderRequest.ts'
import { OPERATOR } from './people.ts'

export const SETTLEMENT_RESULT = `<ValidationResult><OrderId>${ORDER_ID}</OrderId><Status>VALID</Status></ValidationResult>`

const OVERVIEW = buildDemoApiDocument({
  id: DOCUMENT.overview,
  title: '배포 현황 조회',
  description: '같은 주문 API가 Git, 검토, 배포, 공유 화면에서 어느 버전인지 조회합니다.',
  method: 'GET',
  endpoint: '/partner-docs/deployment/overview',
  categoryId: CATEGORY.partner,
  sortOrder: 0,
  version: 2,
  response: {
    sample: {
      gitCommit: COMMIT,
      internalVersion: 5,
      publishedVersion: 4,
      reviewStatus: 'REVIEW_REQUESTED',
      partner: PARTNER.name,
    },
    fields: [
      [95011, 'gitCommit', 'STRING', COMMIT, '마지막 Git 동기화 커밋'],
      [95012, 'internalVersion', 'NUMBER', '5', '내부 최신 문서 버전'],
      [95013, 'publishedVersion', 'NUMBER', '4', '현재 외부 제공 버전'],
    ],
  },
})

export const ORDER_SYNC = buildDemoApiDocument({
  id: DOCUMENT.orderSync,
  title: '주문 동기화 작업 생성',
  description:
    '파트너 주문을 접수해 WMS 출고 큐로 연결합니다. Git에서 가져온 v5 변경안이 현재 검토 중입니다.',
  method: 'POST',
  endpoint: ORDER_SYNC_PATH,
  categoryId: CATEGORY.partner,
  sortOrder: 1,
  version: 4,
  request: orderRequest(4),
  response: {
    sample: { orderId: ORDER_ID, syncStatus: 'QUEUED', reviewedSchemaVersion: 'v4' },
    fields: [
      [95201, 'orderId', 'STRING', ORDER_ID, 'Quorvane 주문 ID'],
      [95202, 'syncStatus', 'STRING', 'QUEUED', 'WMS 동기화 상태'],
      [95203, 'reviewedSchemaVersion', 'STRING', 'v5', '승인된 문서 버전'],
    ],
  },
})

const OUTBOUND = buildDemoApiDocument({
  id: DOCUMENT.outbound,
  title: '출고 지시 생성',
  description: `승인된 주문 동기화 결과로 ${PARTNER.name} WMS에 출고 지시를 생성합니다.`,
  method: 'POST',
  endpoint: '/warehouses/{warehouseId}/outbound-orders',
  categoryId: CATEGORY.wms,
  sortOrder: 0,
  version: 3,
  request: {
    sample: { orderId: ORDER_ID, warehouseId: WAREHOUSE_ID, requestedBy: OPERATOR.username },
    fields: [
      [95071, 'orderId', 'STRING', ORDER_ID, '주문 동기화에서 생성된 주문 ID'],
      [95072, 'warehouseId', 'STRING', WAREHOUSE_ID, '출고 창고 ID'],
      [95073, 'requestedBy', 'STRING', OPERATOR.username, '출고 요청자'],
    ],
  },
  response: {
    sample: { outboundId: OUTBOUND_ID, orderId: ORDER_ID, status: 'ACCEPTED' },
    fields: [[95074, 'outboundId', 'STRING', OUTBOUND_ID, 'WMS 출고 지시 ID']],
  },
})

const SETTLEMENT = buildDemoApiDocument({
  id: DOCUMENT.settlement,
  title: '정산 XML 검증',
  description: '동일한 주문 ID의 정산 XML을 계약 스키마와 대조합니다.',
  method: 'POST',
  endpoint: '/settlements/xml/validate',
  categoryId: CATEGORY.settlement,
  sortOrder: 0,
  version: 2,
  request: {
    sample: `<Settlement><OrderId>${ORDER_ID}</OrderId><Amount currency="KRW">48000</Amount></Settlement>`,
    fields: [[95041, 'OrderId', 'STRING', ORDER_ID, '주문 동기화에서 생성된 주문 ID']],
  },
  response: {
    sample: SETTLEMENT_RESULT,
    fields: [[95042, 'Status', 'STRING', 'VALID', '정산 XML 검증 결과']],
  },
})

export const BUSINESS_PARTNER = buildDemoInterfaceDocument({
  id: DOCUMENT.businessPartner,
  title: '거래처 정보 인터페이스',
  description: '주문 파트너 코드와 SAP 거래처 코드를 연결하는 인터페이스 명세입니다.',
  categoryId: CATEGORY.sap,
  sortOrder: 0,
  version: 3,
  content: buildDemoInterfaceContent(3),
})

export const DOCUMENTS: readonly StoredDocument[] = [
  OVERVIEW,
  ORDER_SYNC,
  OUTBOUND,
  SETTLEMENT,
  buildDemoTextDocument({
    id: DOCUMENT.startGuide,
    title: '파트너 API 연동 시작 가이드',
    description: 'Git 동기화부터 외부 배포까지의 단일 운영 절차입니다.',
    categoryId: CATEGORY.partner,
    sortOrder: 2,
    version: 1,
    content: START_GUIDE,
  }),
  buildDemoTextDocument({
    id: DOCUMENT.checklist,
    title: 'WMS 연동 운영 체크리스트',
    description: '주문 동기화와 출고 결과 콜백을 같은 orderId로 점검합니다.',
    categoryId: CATEGORY.wms,
    sortOrder: 1,
    version: 1,
    content: CHECKLIST,
  }),
  BUSINESS_PARTNER,
]

/** The partner's own document, shared with the demo's workspace. */
export const CALLBACK = buildDemoApiDocument({
  id: DOCUMENT.callback,
  title: 'WMS 출고 결과 콜백',
  description: `${PARTNER.name}가 주문 ${ORDER_ID}의 출고 결과를 Quorvane로 전달하는 콜백입니다.`,
  method: 'POST',
  endpoint: '/callbacks/outbound-results',
  categoryId: CATEGORY.wms,
  sortOrder: 0,
  version: 2,
  request: {
    sample: {
      orderId: ORDER_ID,
      outboundId: OUTBOUND_ID,
      status: 'SHIPPED',
      trackingNo: TRACKING_NUMBER,
    },
    fields: [
      [97011, 'orderId', 'STRING', ORDER_ID, 'Quorvane 주문 ID'],
      [97012, 'outboundId', 'STRING', OUTBOUND_ID, 'WMS 출고 지시 ID'],
      [97013, 'status', 'STRING', 'SHIPPED', '출고 처리 상태'],
      [97014, 'trackingNo', 'STRING', TRACKING_NUMBER, '운송장 번호'],
    ],
  },
  response: {
    sample: { received: true, orderId: ORDER_ID },
    fields: [[97015, 'received', 'BOOLEAN', 'true', '콜백 수신 여부']],
  },
})

/** Two documents have a past that differs; the others always said the same. */
export function bodyOfVersion({ id, body }: StoredDocument, version: number): DocumentBody {
  if (id === DOCUMENT.orderSync && version < 4) return { ...body, ...requestOf(orderRequest(3)) }
  if (id === DOCUMENT.businessPartner && version < 3) {
    return { ...body, content: buildDemoInterfaceContent(2) }
  }
  return body
}
