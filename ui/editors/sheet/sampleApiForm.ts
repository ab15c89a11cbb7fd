/*
 * Builds a filled-in API document form in Korean or English, and field rows in bulk. Bodies are
 * written as plain sample objects, which `jsonToFieldRows` turns into rows. For the form, each row
 * is then given its description, required flag and enum values by its field name.
 */
import type { AppLanguage } from '../../../contract/desktop.ts'
import { jsonToFieldRows } from '../../model/bodyFields.ts'
import { createErrorResponseCard, createParameterRow } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { FieldEditRow } from '../../model/rows.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'

export function sampleApiForm(language: AppLanguage): DocumentForm {
  // 'ko' picks the first text; any other language gets the English one.
  const say = (korean: string, english: string) => (language === 'ko' ? korean : english)
  // Looked up by field name alone, whatever the depth and whether the field is in a request, a
  // response or an error. Being listed here also makes a field required, so a new entry changes
  // more than a text.
  const descriptions: Readonly<Record<string, string>> = {
    channel: say('주문이 들어온 경로', 'Where the order came from'),
    buyer: say('주문자 정보', 'Who ordered'),
    name: say('받는 사람 이름', 'Name of the recipient'),
    phone: say('하이픈을 포함한 연락처', 'Phone number with hyphens'),
    items: say('주문 상품 목록. 한 번에 100개까지', 'Up to 100 ordered products'),
    sku: say('상품 코드', 'Product code'),
    status: say('접수 상태', 'State of the order'),
  }
  // `channel` becomes required, with a description and three enum values. `quantity`, `tags` and
  // `acceptedAt` are not in the table, so they stay optional, with an empty description.
  const fieldsOf = (sample: Record<string, unknown>) =>
    jsonToFieldRows(sample, 'body').map((row) => ({
      ...row,
      desc: descriptions[row.name] ?? '',
      required: row.name in descriptions,
      enumValues: row.name === 'channel' ? 'WEB, APP, POS' : '',
    }))

  // In the parameter rows the created row is spread first, so that the values after it win. For
  // the errors, `code` is split from the other texts: it becomes a field of the error's body and
  // not a property of the card.
  return aDocumentForm({
    title: say('주문 상품 추가', 'Add to an order'),
    description: say('접수된 주문에 상품을 더합니다.', 'Adds products to an accepted order.'),
    method: 'POST',
    endpointTemplate: '/orders/{orderId}/{itemId}',
    pathParams: [
      {
        ...createParameterRow('path', 'orderId'),
        description: say('주문 번호', 'Order number'),
        value: 'ORD-1',
        required: true,
      },
      {
        ...createParameterRow('path', 'itemId'),
        description: say('상품 번호', 'Item number'),
        value: '7',
        required: true,
      },
    ],
    queryParams: [{ ...createParameterRow('query', 'dry_run'), type: 'BOOLEAN', value: 'false' }],
    headers: [
      {
        id: '1',
        key: 'X-Request-Id',
        value: 'req_001',
        description: say('요청 식별자', 'Request id'),
      },
      { id: '2', key: 'X-Channel', value: 'WEB', description: '' },
    ],
    requestBodyFormat: 'JSON',
    requestBodyFields: fieldsOf({
      channel: 'WEB',
      buyer: { name: say('김하늘', 'Haneul Kim'), phone: '010-0000-0000' },
      items: [{ sku: 'SKU-7781', quantity: 2 }],
      tags: ['gift', 'express'],
    }),
    responseBodyFormat: 'JSON',
    responseFields: fieldsOf({ status: 'ACCEPTED', acceptedAt: '2026-03-29T10:15:00+09:00' }),
    errorResponses: [
      { statusCode: '400', title: say('잘못된 요청', 'Bad request'), code: 'INVALID' },
      { statusCode: '409', title: say('중복 주문', 'Duplicate order'), code: 'DUPLICATE' },
    ].map(({ code, ...texts }) => ({
      ...createErrorResponseCard(),
      ...texts,
      fields: fieldsOf({ code }),
    })),
  })
}

/** Objects of four fields each. */
export function manyFieldRows(count: number): FieldEditRow[] {
  // Five rows a group: the object itself and its four fields. A count of 250 gives 50 groups,
  // `order0` to `order49`. A fraction is cut off, so 12 gives two groups, which is ten rows.
  const groups = Array.from({ length: count / 5 }, (_, number) => [
    `order${number}`,
    { id: number, customer: 'Haneul Kim', isMember: true, orderedAt: '2026-03-29' },
  ])
  // The number in each name keeps the keys apart; with equal names `Object.fromEntries` would keep
  // only the last group.
  return jsonToFieldRows(Object.fromEntries(groups), 'body')
}
