/*
 * Builds the JSON text of an interface specification between an order system and a warehouse
 * system, in Korean or English. Mappings are written as short tuples, and `toMapping` expands each
 * into an object with a source and a target side before the whole is turned into text.
 */
import type { AppLanguage } from '../../../contract/desktop.ts'

/**
 * `types` holds two types with one space between, the source's first: 'DATETIME CHAR'. Nesting is
 * told by depth and order alone, so a row of depth 1 belongs to the closest row of depth 0 above
 * it, as `name` does to `receiver`.
 */
type Row = readonly [
  depth: number,
  source: string,
  target: string,
  types: string,
  description: string,
  rule?: string,
]

/** The stored text of an interface specification; the `earlier` one differs in a header and three mappings. */
export function sampleInterface(language: AppLanguage, version: 'earlier' | 'current'): string {
  const say = (korean: string, english: string) => (language === 'ko' ? korean : english)
  const isCurrent = version === 'current'
  // `phone` and `tel` share the target TEL_NO and so the same id, which makes them one mapping
  // under a changed name. `quantity` and `memo` have different targets, so between the versions
  // one goes and the other comes.
  const request: Row[] = [
    [0, 'orderNo', 'ORD_NO', 'STRING VARCHAR', say('주문 번호', 'Order number')],
    [
      0,
      'orderedAt',
      'ORD_DTM',
      'DATETIME CHAR',
      say('주문 일시', 'Time of the order'),
      say('초 단위로 자름', 'Cut to whole seconds'),
    ],
    [0, 'receiver', 'RCVR', 'OBJECT OBJECT', say('받는 사람', 'Recipient')],
    [1, 'name', 'RCVR_NM', 'STRING NVARCHAR', say('이름', 'Name')],
    [
      1,
      isCurrent ? 'phone' : 'tel',
      'TEL_NO',
      'STRING VARCHAR',
      say('연락처', 'Phone number'),
      say('하이픈 제거', 'Drop hyphens'),
    ],
    [0, 'items', 'DTL_LIST', 'ARRAY ARRAY', say('주문 상품', 'Ordered products')],
    [
      1,
      'sku',
      'ITEM_CD',
      'STRING VARCHAR',
      say('상품 코드. 옵션이 있으면 옵션 코드', 'Product code, or that of its option'),
    ],
    isCurrent
      ? [1, 'quantity', 'OUT_QTY', 'NUMBER INT', say('수량', 'Quantity')]
      : [0, 'memo', 'RMK', 'STRING CLOB', ''],
  ]
  // `JSON.stringify` leaves out properties that are undefined, so a mapping without a rule has no
  // `rule` key in the text. The request sample is itself JSON, stored as a string within it.
  return JSON.stringify({
    metadata: { interfaceId: 'OD014', interfaceName: say('주문 출고 지시', 'Shipping order') },
    sourceSystem: {
      name: say('모아커머스 주문', 'Moa Commerce orders'),
      operation: 'createShipment',
    },
    targetSystem: { name: say('새벽물류 WMS', 'Dawn Logistics WMS'), operation: 'IF_OUT_ORD' },
    requestHeaders: [
      {
        name: 'X-Partner-Id',
        value: 'P-2048',
        required: true,
        description: say('계약할 때 받은 파트너 식별자', 'Given with the contract'),
      },
      { name: 'X-Trace-Id', value: '{traceId}', required: !isCurrent },
    ],
    requestMappings: request.map(toMapping),
    responseMappings: [
      toMapping([
        0,
        'accepted',
        'RSLT_YN',
        'BOOLEAN CHAR',
        say('접수 여부', 'Whether it was accepted'),
      ]),
    ],
    requestSample: '{\n  "orderNo": "ORD-1"\n}',
  })
}

/**
 * The target's name doubles as the id, so targets must differ within one list.
 */
function toMapping([depth, source, target, types, description, rule]: Row) {
  // 'STRING VARCHAR' gives STRING to the source and VARCHAR to the target. Only the source says
  // whether it is required, and that holds at depth 0 alone.
  const [sourceType, targetType] = types.split(' ')
  return {
    id: target,
    depth,
    rule,
    source: { name: source, type: sourceType, description, required: depth === 0 },
    target: { name: target, type: targetType, description, length: '20' },
  }
}
