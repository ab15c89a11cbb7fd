import { PARTNER } from './names.ts'
import { prettyJson } from './rows.ts'

/** A row of a mapping, there from the version `since` on. */
type Row = readonly [
  since: number,
  id: string,
  depth: number,
  name: string,
  type: string,
  description: string,
  more?: { length?: string; example?: string; required?: false; primaryKey?: true },
]

const TARGET_NAMES: Readonly<Record<string, string>> = {
  businessPartnerId: 'partnerCode',
  addressId: 'addressCode',
  cityName: 'city',
  emailAddress: 'email',
  businessPartnerGrouping: 'partnerGroup',
  organizationBpName: 'companyName',
  isMarkedForArchiving: 'archiveRequested',
}

const ORGANIZATION = 'Quorvane Partner A'
const PROCESSED = '정상 처리되었습니다.'
const PROCESSED_AT = '2026-05-11T04:00:00Z'
const UNKNOWN_CODE = '존재하지 않는 거래처 코드입니다.'

/** The stored text of the interface specification, which grows from version 2 to version 4. */
export function buildDemoInterfaceContent(version: number): string {
  const transport = { protocol: 'HTTPS', adapter: 'REST', objectType: 'JSON' }
  return JSON.stringify({
    version: 1,
    metadata: {
      interfaceId: 'BC002',
      interfaceName: '거래처 정보 연동',
      businessDomain: '영업',
      pattern: 'REST → REST',
      method: 'POST',
      eventType: 'Batch',
      eventMode: '동기',
      schedule: '매일 01:00',
    },
    sourceSystem: {
      name: '파트너 영업 시스템',
      ...transport,
      operation: 'BusinessPartnerSync',
      owner: '파트너 개발팀',
    },
    targetSystem: {
      name: 'SAP S/4HANA',
      ...transport,
      operation: 'BusinessPartnerBulkUpsert',
      owner: 'SAP 운영팀',
    },
    requestHeaders: requestHeaders(version),
    responseHeaders: [],
    requestMappings: mappings(requestRows(version), version, TARGET_NAMES),
    responseMappings: mappings(RESPONSE_ROWS, version, {}),
    requestSample: requestSample(version),
    responseSample: responseSample(version),
  })
}

function requestHeaders(version: number) {
  const rows = [
    [1, 'content-type', 'Content-Type', 'application/json', true, '요청 본문 형식'],
    [2, 'api-key', 'X-API-Key', 'sunny-harbor-fig-qrx', true, '연동 API 인증 키'],
    [3, 'tenant', 'X-Tenant-Id', 'partner-kr', version >= 4, '호출 업체를 구분하는 테넌트 코드'],
  ] as const
  return rows
    .filter(([since]) => since <= version)
    .map(([, id, name, value, required, description]) => ({
      id,
      name,
      value,
      required,
      description,
    }))
}

function requestRows(version: number): readonly Row[] {
  const [postalLength, postalText] =
    version >= 3 ? ['12', '국가 코드를 포함할 수 있는 우편번호'] : ['10', '우편번호']
  // biome-ignore format: a table
  return [
    [1, 'bp-list', 0, 'businessPartners', 'ARRAY', '동기화할 거래처 목록'],
    [1, 'bp-item', 1, 'businessPartner', 'OBJECT', '거래처 기본 정보'],
    [1, 'bp-code', 2, 'businessPartnerId', 'NVARCHAR', '비즈니스 파트너 코드', { length: '10', example: 'BP000123', primaryKey: true }],
    [1, 'bp-address', 2, 'address', 'OBJECT', '거래처 주소'],
    [1, 'bp-address-id', 3, 'addressId', 'NVARCHAR', '주소 식별자', { length: '10', example: 'ADDR001' }],
    [1, 'bp-city', 3, 'cityName', 'NVARCHAR', '도시', { length: '40', example: '서울' }],
    [1, 'bp-postal', 3, 'postalCode', 'NVARCHAR', postalText, { length: postalLength, example: '06236' }],
    [2, 'bp-email', 2, 'emailAddress', 'NVARCHAR', '전자메일 주소', { length: '241', example: PARTNER.contactEmail, required: false }],
    [2, 'bp-group', 2, 'businessPartnerGrouping', 'NVARCHAR', '거래처 그룹', { length: '4', example: 'BP01', required: false }],
    [4, 'bp-org-name', 2, 'organizationBpName', 'NVARCHAR', '거래처 조직명', { length: '40', example: ORGANIZATION }],
    [3, 'bp-archive', 2, 'isMarkedForArchiving', 'BOOLEAN', '삭제 대상으로 표시되었는지 여부', { example: 'false' }],
  ]
}

// biome-ignore format: a table
const RESPONSE_ROWS: readonly Row[] = [
  [1, 'result', 0, 'result', 'OBJECT', '처리 결과'],
  [1, 'result-status', 1, 'status', 'CHAR', '처리 결과 상태', { length: '1', example: 'S' }],
  [1, 'result-message', 1, 'statusMsg', 'VARCHAR', '처리 메시지', { length: '100', example: PROCESSED }],
  [1, 'result-total', 1, 'totalCount', 'INT', '전체 처리 건수', { example: '2' }],
  [2, 'result-success', 1, 'successCount', 'INT', '성공 처리 건수', { example: '1' }],
  [2, 'result-fail', 1, 'failCount', 'INT', '실패 처리 건수', { example: '1' }],
  [4, 'result-processed-at', 1, 'processedAt', 'DATETIME', '처리 완료 시각(UTC)', { example: PROCESSED_AT }],
  [3, 'result-fail-list', 1, 'failList', 'ARRAY', '실패 항목 목록', { required: false }],
  [3, 'result-fail-line', 2, 'itemLineNo', 'INT', '실패한 요청 항목 번호', { example: '2' }],
  [3, 'result-fail-field', 2, 'field', 'CHAR', '오류 필드', { length: '40', example: 'businessPartnerId' }],
  [3, 'result-fail-value', 2, 'value', 'CHAR', '오류 입력값', { length: '100', example: 'BP-INVALID', required: false }],
  [3, 'result-fail-message', 2, 'msg', 'CHAR', '실패 메시지', { length: '200', example: UNKNOWN_CODE }],
]

function mappings(rows: readonly Row[], version: number, targetNames: typeof TARGET_NAMES) {
  return rows
    .filter(([since]) => since <= version)
    .map(([, id, depth, name, type, description, more]) => {
      const usual = { length: '', required: true, primaryKey: false, description, example: '' }
      const source = { name, type, ...usual, ...more }
      const target = { ...source, name: targetNames[name] ?? name }
      return { id, depth, source, rule: '그대로 전달', target }
    })
}

function requestSample(version: number): string {
  const businessPartner = {
    businessPartnerId: 'BP000123',
    address: { addressId: 'ADDR001', cityName: '서울', postalCode: '06236' },
    ...(version >= 2 && { emailAddress: PARTNER.contactEmail, businessPartnerGrouping: 'BP01' }),
    ...(version >= 4 && { organizationBpName: ORGANIZATION }),
    ...(version >= 3 && { isMarkedForArchiving: false }),
  }
  return prettyJson({ businessPartners: [{ businessPartner }] })
}

function responseSample(version: number): string {
  const failure = {
    itemLineNo: 2,
    field: 'businessPartnerId',
    value: 'BP-INVALID',
    msg: UNKNOWN_CODE,
  }
  return prettyJson({
    result: {
      status: 'S',
      statusMsg: PROCESSED,
      totalCount: 2,
      ...(version >= 2 && { successCount: 1, failCount: 1 }),
      ...(version >= 4 && { processedAt: PROCESSED_AT }),
      ...(version >= 3 && { failList: [failure] }),
    },
  })
}
