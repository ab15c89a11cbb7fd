import type { StoredLink } from '../records.ts'
import { CATEGORY, DOCUMENT, ORDER_ID, ORDER_SHARE_LABEL, PARTNER, TIME } from './names.ts'

const OPEN = { passwordProtected: false, expiresAt: null, createdAt: TIME.shared }

/** The web site points to these tokens. The page loads the demo for any token of their form. */
export const BUILT_IN_LINKS: readonly StoredLink[] = [
  {
    ...OPEN,
    id: 9801,
    token: 'pine-grave-tide-73158846',
    label: ORDER_SHARE_LABEL,
    targetType: 'CATEGORY',
    documentIds: [DOCUMENT.overview, DOCUMENT.orderSync, DOCUMENT.startGuide],
    categoryId: CATEGORY.partner,
  },
  {
    ...OPEN,
    id: 9802,
    token: 'lake-ivy-stamp-48093617',
    label: `${PARTNER.name} · 출고 연동`,
    targetType: 'CATEGORY',
    documentIds: [DOCUMENT.outbound, DOCUMENT.checklist],
    categoryId: CATEGORY.wms,
  },
  {
    ...OPEN,
    id: 9803,
    token: 'rust-lighthouse-bench-57381946',
    label: `주문 ${ORDER_ID} · 정산 XML`,
    targetType: 'DOCUMENT',
    documentIds: [DOCUMENT.settlement],
    categoryId: CATEGORY.settlement,
  },
  {
    ...OPEN,
    id: 9804,
    token: 'moss-elk-crane-61940378',
    label: '주문 파트너 · SAP 거래처 매핑',
    targetType: 'DOCUMENT',
    documentIds: [DOCUMENT.businessPartner],
    categoryId: CATEGORY.sap,
  },
  {
    ...OPEN,
    id: 9805,
    token: 'bolt-quicksand-flask-83625170',
    label: '거래처 정보 인터페이스',
    targetType: 'DOCUMENT',
    documentIds: [DOCUMENT.businessPartner],
    categoryId: CATEGORY.sap,
  },
]
