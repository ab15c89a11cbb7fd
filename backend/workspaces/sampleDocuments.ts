import type { CategoryContent } from '../../contract/api/categories.ts'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { jsonExample } from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, HeaderRowBody, ParameterRowBody } from '../../contract/api/rows.ts'
import { EMPTY_API, numbered } from '../content/content.ts'
import { SAMPLE_INTERFACE } from './sampleInterface.ts'

interface SampleCategory extends CategoryContent {
  readonly documents: readonly DocumentBodyInput[]
  /** Documents that wait for their first save. */
  readonly unsaved: readonly DocumentBodyInput[]
}

type Field = Omit<BodyFieldRowBody, 'sortOrder'>

const field = (
  fieldName: string,
  type: Field['type'],
  exampleValue: string,
  description: string,
  more: Partial<Field> = {},
): Field => ({
  fieldName,
  type,
  required: true,
  exampleValue,
  defaultValue: '',
  enumValues: '',
  description,
  length: '',
  depth: 0,
  ...more,
})

const header = (keyName: string, valueExample: string, description: string) => ({
  keyName,
  valueExample,
  description,
})

const parameter = (
  keyName: string,
  exampleValue: string,
  description: string,
  more: Partial<ParameterRowBody> = {},
) => ({
  keyName,
  dataType: 'STRING' as const,
  required: false,
  exampleValue,
  defaultValue: '',
  enumValues: '',
  description,
  ...more,
})

const request = (...fields: Field[]) => ({
  requestBodyFormat: 'JSON' as const,
  requestBodyRaw: jsonExample(fields),
  requestFields: numbered(fields),
})

const response = (...fields: Field[]) => ({
  responseBodyFormat: 'JSON' as const,
  responseFields: numbered(fields),
})

const error = (statusCode: number, code: string, title: string, description: string) => ({
  statusCode,
  title,
  description,
  fields: numbered([
    field('code', 'STRING', code, '오류 코드'),
    field('message', 'STRING', title, '화면에 보여 줄 문장'),
  ]),
  bodyRaw: '',
})

const STATUSES = { enumValues: 'READY, APPROVED, CANCELED' }
const paymentId = parameter('paymentId', 'pay_1024', '결제 번호', { required: true })
const payment = [
  field('paymentId', 'STRING', 'pay_1024', '결제 번호'),
  field('orderId', 'STRING', 'order_77', '주문 번호'),
  field('amount', 'NUMBER', '15000', '결제 금액(원)'),
  field('status', 'STRING', 'APPROVED', '결제 상태', STATUSES),
  field('card', 'OBJECT', '', '카드 결제일 때의 카드 정보', { required: false }),
  field('company', 'STRING', '한빛카드', '카드사', { depth: 1 }),
  field('number', 'STRING', '4330-12**-****-1234', '가린 카드 번호', { depth: 1 }),
  field('approvedAt', 'ISO8601', '2026-01-15T09:30:00+09:00', '승인 시각'),
]
const unknownPayment = error(
  404,
  'PAYMENT_NOT_FOUND',
  '결제를 찾을 수 없습니다.',
  '결제 번호를 확인합니다.',
)

const headers: readonly HeaderRowBody[] = numbered([
  header('Authorization', 'Bearer {token}', '관리자 화면에서 발급한 토큰'),
  header('X-Request-Id', '7f1c2a', '문의할 때 알려 주는 요청 번호'),
])

export const SAMPLE_CATEGORIES: readonly SampleCategory[] = [
  {
    name: '결제',
    baseUrl: 'https://api.shop.example/v1',
    headers,
    guideContent:
      '<p>이 카테고리의 모든 API는 아래 <strong>기본 URL</strong>과 <strong>공통 헤더</strong>를 함께 씁니다.</p><ul><li>금액은 원 단위의 정수입니다.</li><li>같은 요청을 다시 보내도 한 번만 처리됩니다.</li></ul>',
    documents: [
      {
        ...EMPTY_API,
        title: '결제 승인',
        description: '주문의 결제를 승인합니다. 승인된 결제는 당일에 전액 취소할 수 있습니다.',
        method: 'POST',
        endpoint: '/payments',
        headers: numbered([
          header(
            'Idempotency-Key',
            'order_77-1',
            '같은 값으로 다시 보내면 처음 결과를 돌려줍니다.',
          ),
        ]),
        ...request(
          field('orderId', 'STRING', 'order_77', '주문 번호', { length: '1~40' }),
          field('amount', 'NUMBER', '15000', '결제 금액(원)'),
          field('method', 'STRING', 'CARD', '결제 수단', { enumValues: 'CARD, TRANSFER, POINT' }),
          field('items', 'ARRAY', '', '결제하는 상품'),
          field('name', 'STRING', '드립백 커피 10개입', '상품 이름', { depth: 1 }),
          field('count', 'NUMBER', '1', '수량', { depth: 1 }),
        ),
        ...response(...payment),
        errorResponses: numbered([
          error(
            400,
            'AMOUNT_MISMATCH',
            '금액이 주문과 다릅니다.',
            '주문을 다시 읽고 금액을 맞춥니다.',
          ),
          error(
            409,
            'ALREADY_APPROVED',
            '이미 승인된 주문입니다.',
            '결제 조회로 상태를 확인합니다.',
          ),
        ]),
      },
      {
        ...EMPTY_API,
        title: '결제 조회',
        description: '결제 한 건의 현재 상태를 조회합니다.',
        endpoint: '/payments/{paymentId}',
        pathParameters: numbered([paymentId]),
        ...response(...payment),
        errorResponses: numbered([unknownPayment]),
      },
      {
        ...EMPTY_API,
        title: '결제 목록',
        description: '기간과 상태로 결제를 찾습니다. 최근 결제가 먼저 옵니다.',
        endpoint: '/payments',
        queryParameters: numbered([
          parameter('from', '2026-01-01', '시작일', { required: true }),
          parameter('to', '2026-01-31', '종료일', { required: true }),
          parameter('status', '', '결제 상태', STATUSES),
          parameter('page', '', '0부터 시작하는 쪽 번호', {
            dataType: 'NUMBER',
            defaultValue: '0',
          }),
        ]),
        ...response(
          field('payments', 'ARRAY', '', '찾은 결제'),
          ...payment.slice(0, 4).map((row) => ({ ...row, depth: 1 })),
          field('totalCount', 'NUMBER', '132', '조건에 맞는 전체 건수'),
        ),
      },
      {
        ...EMPTY_API,
        title: '결제 취소',
        description: '승인된 결제를 전액 취소합니다.',
        method: 'POST',
        endpoint: '/payments/{paymentId}/cancel',
        pathParameters: numbered([paymentId]),
        ...request(field('reason', 'STRING', '고객 변심', '취소 사유', { length: '100' })),
        ...response(...payment),
        errorResponses: numbered([unknownPayment]),
      },
    ],
    unsaved: [],
  },
  {
    name: '회원',
    baseUrl: 'https://api.shop.example/v1',
    headers,
    guideContent: '',
    documents: [
      {
        ...EMPTY_API,
        title: '내 정보 조회',
        description: '로그인한 회원의 정보를 조회합니다.',
        endpoint: '/members/me',
        ...response(
          field('memberId', 'NUMBER', '20417', '회원 번호'),
          field('name', 'STRING', '김하늘', '이름'),
          field('email', 'STRING', 'haneul@shop.example', '이메일'),
          field('marketingAgreed', 'BOOLEAN', 'true', '마케팅 수신 동의'),
        ),
      },
    ],
    unsaved: [
      {
        ...EMPTY_API,
        title: '내 정보 수정',
        description: '아직 저장하지 않은 문서입니다. 저장하면 첫 버전이 만들어집니다.',
        method: 'PATCH',
        endpoint: '/members/me',
        ...request(field('name', 'STRING', '김하늘', '이름', { required: false, length: '2~20' })),
      },
    ],
  },
  {
    name: '시스템 연계',
    baseUrl: null,
    headers: [],
    guideContent: '<p>상점과 물류 시스템이 주고받는 전문의 항목을 정리합니다.</p>',
    documents: [SAMPLE_INTERFACE],
    unsaved: [],
  },
]

export const SAMPLE_GUIDE: DocumentBodyInput = {
  ...EMPTY_API,
  title: '시작 안내',
  description: '샘플 워크스페이스를 둘러보는 순서',
  documentType: 'TEXT',
  method: null,
  endpoint: null,
  content: [
    '<h2>자유롭게 고쳐 보세요</h2>',
    '<p>여기에서 한 작업은 다른 사람에게 보이지 않습니다. 문서를 고치고, 저장하고, 지워도 괜찮습니다.</p>',
    '<ol>',
    '<li><strong>결제 승인</strong>을 열어 요청과 응답, 오류를 살펴봅니다.</li>',
    '<li>설명을 고쳐 저장한 뒤 버전 기록에서 이전 버전과 비교합니다.</li>',
    '<li><strong>결제</strong> 카테고리의 기본 URL을 바꾸면 모든 문서의 요청 주소가 함께 바뀝니다.</li>',
    '<li>쓰던 OpenAPI 문서나 Postman 컬렉션이 있다면 가져옵니다.</li>',
    '</ol>',
    '<blockquote><p>공유와 초대는 팀 워크스페이스에서 할 수 있습니다.</p></blockquote>',
  ].join(''),
}
