import { type BulkSyntax, HEADER_BULK_SYNTAX, QUERY_BULK_SYNTAX } from '../address/bulkText.ts'
import type { EndpointHeaderRow, EndpointParamRow } from '../requests/records.ts'

/** All that tells the editor of parameters from that of headers. */
export interface RowKind<Row> {
  readonly syntax: BulkSyntax<Row>
  /** Korean source texts, but for the example. */
  readonly words: Readonly<Record<'key' | 'value' | 'none' | 'bulk' | 'bulkExample', string>>
}

export const QUERY_ROWS: RowKind<EndpointParamRow> = {
  syntax: QUERY_BULK_SYNTAX,
  words: {
    key: '쿼리 파라미터 키',
    value: '쿼리 파라미터 값',
    none: '파라미터 없음',
    bulk: '쿼리 파라미터 Bulk Edit',
    bulkExample: 'shopCode:test\nbrandCode:demo',
  },
}

export const HEADER_ROWS: RowKind<EndpointHeaderRow> = {
  syntax: HEADER_BULK_SYNTAX,
  words: {
    key: '요청 헤더 키',
    value: '요청 헤더 값',
    none: '헤더 없음',
    bulk: '요청 헤더 Bulk Edit',
    bulkExample: 'Authorization: Bearer token\nX-Request-Id: req_001',
  },
}
