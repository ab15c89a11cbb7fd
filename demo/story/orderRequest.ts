import type { Message } from './builders.ts'
import { PARTNER } from './names.ts'
import type { Field } from './rows.ts'

const EXTERNAL_ID = 'EXT-20261029-7781'
const ORDERED_AT = '2026-10-29T15:30:00+09:00'
const START_AT = '2026-10-30T09:00:00+09:00'
const END_AT = '2026-10-30T12:00:00+09:00'
const SLOT = 'MORNING'
const SKU = 'SKU-1004'
const INNER = { depth: 1 }

const WINDOW_FIELDS: readonly Field[] = [
  [
    95104,
    'deliveryWindow',
    'OBJECT',
    '',
    'Git Push에서 추가된 희망 배송 시간대',
    { required: false },
  ],
  [95105, 'startAt', 'ISO8601', START_AT, '배송 시작 희망 시각', INNER],
  [95106, 'endAt', 'ISO8601', END_AT, '배송 종료 희망 시각', INNER],
]
const SLOT_FIELD: Field = [95110, 'slot', 'STRING', SLOT, '배송 회차 코드', INNER]

/** Version 4 brought the delivery window; version 5, in review, gives it a slot. */
export function orderRequest(version: number): Message {
  const hasWindow = version >= 4
  const hasSlot = version >= 5
  const deliveryWindow = { startAt: START_AT, endAt: END_AT, ...(hasSlot && { slot: SLOT }) }
  return {
    sample: {
      externalOrderId: EXTERNAL_ID,
      partnerCode: PARTNER.code,
      orderedAt: ORDERED_AT,
      ...(hasWindow && { deliveryWindow }),
      items: [{ sku: SKU, quantity: 2 }],
    },
    fields: [
      [95101, 'externalOrderId', 'STRING', EXTERNAL_ID, '파트너 시스템의 주문 ID'],
      [95102, 'partnerCode', 'STRING', PARTNER.code, '연동 파트너 코드'],
      [95103, 'orderedAt', 'ISO8601', ORDERED_AT, '주문 접수 시각'],
      ...(hasWindow ? WINDOW_FIELDS : []),
      ...(hasSlot ? [SLOT_FIELD] : []),
      [95107, 'items', 'ARRAY', '', '주문 상품 목록'],
      [95108, 'sku', 'STRING', SKU, '상품 SKU', INNER],
      [95109, 'quantity', 'NUMBER', '2', '주문 수량', INNER],
    ],
  }
}
