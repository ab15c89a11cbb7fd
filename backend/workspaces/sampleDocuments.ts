import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import type { BodyFieldRowBody, ParameterRowBody } from '../../contract/api/rows.ts'
import { EMPTY_API, numbered } from '../documents/content.ts'

interface SampleCategory {
  readonly name: string
  readonly documents: readonly (DocumentBodyInput & { readonly isSaved: boolean })[]
}

const paymentId: ParameterRowBody = {
  keyName: 'paymentId',
  dataType: 'STRING',
  required: true,
  exampleValue: 'pay_1024',
  defaultValue: '',
  enumValues: '',
  description: '결제 번호',
  sortOrder: 0,
}

function field(
  fieldName: string,
  type: BodyFieldRowBody['type'],
  exampleValue: string,
  description: string,
): Omit<BodyFieldRowBody, 'sortOrder'> {
  return {
    fieldName,
    type,
    required: true,
    exampleValue,
    defaultValue: '',
    enumValues: '',
    description,
    length: '',
    depth: 0,
  }
}

const payment = numbered([
  field('paymentId', 'STRING', 'pay_1024', '결제 번호'),
  field('amount', 'NUMBER', '15000', '결제 금액(원)'),
  field('status', 'STRING', 'APPROVED', '결제 상태'),
  field('approvedAt', 'ISO8601', '2026-01-15T09:30:00Z', '승인 시각'),
])

export const SAMPLE_CATEGORIES: readonly SampleCategory[] = [
  {
    name: '결제',
    documents: [
      {
        ...EMPTY_API,
        title: '결제 승인',
        description: '주문의 결제를 승인합니다.',
        method: 'POST',
        endpoint: '/payments',
        requestBodyFormat: 'JSON',
        requestFields: numbered([
          field('orderId', 'STRING', 'order_77', '주문 번호'),
          field('amount', 'NUMBER', '15000', '결제 금액(원)'),
        ]),
        requestBodyRaw: '{\n  "orderId": "order_77",\n  "amount": 15000\n}',
        responseBodyFormat: 'JSON',
        responseFields: payment,
        errorResponses: numbered([
          {
            statusCode: 409,
            title: '이미 승인된 주문',
            description: '같은 주문을 두 번 승인할 수 없습니다.',
            fields: numbered([field('code', 'STRING', 'ALREADY_APPROVED', '오류 코드')]),
            bodyRaw: '',
          },
        ]),
        isSaved: true,
      },
      {
        ...EMPTY_API,
        title: '결제 조회',
        description: '결제 한 건의 상태를 조회합니다.',
        endpoint: '/payments/{paymentId}',
        pathParameters: [paymentId],
        responseBodyFormat: 'JSON',
        responseFields: payment,
        isSaved: true,
      },
    ],
  },
  {
    name: '회원',
    documents: [
      {
        ...EMPTY_API,
        title: '회원 조회',
        description: '저장하면 첫 버전이 만들어집니다.',
        endpoint: '/members/me',
        isSaved: false,
      },
    ],
  },
]

export const SAMPLE_GUIDE: DocumentBodyInput = {
  ...EMPTY_API,
  title: '시작 안내',
  documentType: 'TEXT',
  method: null,
  endpoint: null,
  content:
    '<h2>샘플 워크스페이스</h2><p>문서를 자유롭게 고치고 저장해 보세요. 여기에서 한 작업은 다른 사람에게 보이지 않습니다.</p>',
}
