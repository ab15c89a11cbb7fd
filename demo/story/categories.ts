import type { StoredCategory } from '../records.ts'
import {
  API_ORIGIN,
  CATEGORY,
  OPENAPI_PATH,
  ORDER_BASE_URL,
  PARTNER,
  REQUEST_ID,
  WAREHOUSE_ID,
  WMS_BASE_URL,
} from './names.ts'
import { headerRows } from './rows.ts'

const AUTHORIZATION = [
  'Authorization',
  'Bearer kiwi_lantern_plumbx',
  '전체 커머스 API 공통 인증 토큰',
] as const

export const PARTNER_CATEGORY: StoredCategory = {
  id: CATEGORY.partner,
  name: '파트너 배포 운영',
  parentId: CATEGORY.root,
  sortOrder: 0,
  baseUrl: ORDER_BASE_URL,
  headers: headerRows(
    [9401, ...AUTHORIZATION],
    [9402, 'X-Request-Id', REQUEST_ID, 'Git 변경부터 파트너 호출까지 이어지는 추적 ID'],
    [9411, 'X-Partner-Code', PARTNER.code, '공유 대상 파트너 코드'],
  ),
  guideContent:
    '<h1>파트너 주문 API 운영 원칙</h1>' +
    `<p>원본은 Git의 <code>${OPENAPI_PATH}</code>입니다. 자동 동기화는 내부 문서만 갱신하고, 외부 배포는 검토 승인 뒤 관리자가 결정합니다.</p>` +
    '<h2>현재 변경 사항</h2>' +
    '<p>v5 검토안에 <code>deliveryWindow</code> 요청 필드와 <code>409</code> 중복 주문 오류가 추가되었습니다.</p>',
}

export const CATEGORIES: readonly StoredCategory[] = [
  {
    id: CATEGORY.root,
    name: '커머스 주문 연동',
    parentId: null,
    sortOrder: 0,
    baseUrl: API_ORIGIN,
    headers: [],
    guideContent:
      '<h1>커머스 주문 연동</h1>' +
      '<p>이 워크스페이스의 모든 화면은 같은 <strong>주문 동기화 v5 변경</strong>을 보여 줍니다.</p>' +
      '<ol>' +
      '<li>Git Push가 내부 문서를 갱신합니다.</li>' +
      '<li>변경 검토에서 새 필드를 승인합니다.</li>' +
      `<li>승인본을 배포하고 ${PARTNER.name}에 공유합니다.</li>` +
      '<li>공개 링크와 API 테스트에서 같은 스키마를 확인합니다.</li>' +
      '</ol>',
  },
  PARTNER_CATEGORY,
  {
    id: CATEGORY.wms,
    name: 'WMS 연동',
    parentId: CATEGORY.root,
    sortOrder: 1,
    baseUrl: WMS_BASE_URL,
    headers: headerRows(
      [9420, ...AUTHORIZATION],
      [9421, 'X-Warehouse-Code', WAREHOUSE_ID, '출고 대상 창고 코드'],
    ),
    guideContent:
      '<h1>WMS 출고 연동</h1><p>승인된 주문 동기화 결과는 출고 지시와 파트너 콜백으로 이어집니다.</p>',
  },
  {
    id: CATEGORY.settlement,
    name: '정산 XML',
    parentId: CATEGORY.root,
    sortOrder: 2,
    baseUrl: `${API_ORIGIN}/settlement/v1`,
    headers: headerRows([9431, 'X-Settlement-Month', '2026-10', '주문 정산 기준월']),
    guideContent:
      '<h1>주문 정산</h1><p>주문, 출고 지시, 정산 문서를 모두 같은 orderId로 추적합니다.</p>',
  },
  {
    id: CATEGORY.sap,
    name: 'SAP 연동',
    parentId: CATEGORY.root,
    sortOrder: 3,
    baseUrl: `${API_ORIGIN}/sap/v1`,
    headers: headerRows([9441, 'X-SAP-Client', '100', 'SAP 클라이언트 번호']),
    guideContent:
      '<h1>SAP 거래처 연동</h1><p>주문의 파트너 코드를 SAP 거래처 코드로 바꾸는 규격입니다.</p>',
  },
]
