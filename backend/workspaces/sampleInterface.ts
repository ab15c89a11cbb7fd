import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { EMPTY_API } from '../content/content.ts'

interface Item {
  readonly name: string
  readonly type: string
  readonly length: string
  readonly required: boolean
  readonly primaryKey: boolean
  readonly description: string
  readonly example: string
}

const item = (
  name: string,
  type: string,
  length: string,
  description: string,
  example: string,
): Item => ({
  name,
  type,
  length,
  required: true,
  primaryKey: false,
  description,
  example,
})

const key = (field: Item): Item => ({ ...field, primaryKey: true })

const rows = (side: string, ...mappings: readonly (readonly [Item, string, Item])[]) =>
  mappings.map(([source, rule, target], index) => ({
    id: `${side}-${index + 1}`,
    depth: 0,
    source,
    rule,
    target,
  }))

const header = (id: string, name: string, value: string, description: string) => ({
  id,
  name,
  value,
  required: true,
  description,
})

const system = (name: string, objectType: string, operation: string, owner: string) => ({
  name,
  protocol: 'HTTPS',
  adapter: 'REST',
  objectType,
  operation,
  owner,
})

const AS_IS = '그대로 전달'

const content = {
  version: 1,
  metadata: {
    interfaceId: 'SHOP-WMS-001',
    interfaceName: '출고 지시',
    businessDomain: '주문·물류',
    pattern: 'REST → REST',
    method: 'POST',
    eventType: '실시간',
    eventMode: '동기',
    schedule: '결제 승인 직후',
  },
  sourceSystem: system('상점', 'JSON', '/shipments', '주문팀'),
  targetSystem: system('물류센터', 'JSON', '/wms/orders', '물류팀'),
  requestHeaders: [header('request-header-1', 'X-Center', 'ICN1', '출고할 물류센터')],
  responseHeaders: [],
  requestMappings: rows(
    'request',
    [
      key(item('orderId', 'STRING', '40', '주문 번호', 'order_77')),
      AS_IS,
      key(item('ORD_NO', 'VARCHAR', '40', '주문 번호', 'order_77')),
    ],
    [
      item('receiver', 'STRING', '20', '받는 사람', '김하늘'),
      AS_IS,
      item('RCV_NM', 'VARCHAR', '20', '수취인 이름', '김하늘'),
    ],
    [
      item('express', 'BOOLEAN', '', '당일 배송 여부', 'true'),
      'true → Y, false → N',
      item('EXP_YN', 'CHAR', '1', '긴급 여부', 'Y'),
    ],
  ),
  responseMappings: rows('response', [
    item('shipmentId', 'STRING', '20', '출고 번호', 'SH20260115001'),
    AS_IS,
    item('SHP_NO', 'VARCHAR', '20', '출고 번호', 'SH20260115001'),
  ]),
  requestSample: JSON.stringify(
    { orderId: 'order_77', receiver: '김하늘', express: true },
    null,
    2,
  ),
  responseSample: JSON.stringify({ SHP_NO: 'SH20260115001' }, null, 2),
}

export const SAMPLE_INTERFACE: DocumentBodyInput = {
  ...EMPTY_API,
  title: '출고 지시',
  description: '결제가 승인된 주문을 물류센터에 넘깁니다.',
  documentType: 'INTERFACE',
  method: null,
  endpoint: null,
  content: JSON.stringify(content),
}
