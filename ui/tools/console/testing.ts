import {
  createEndpointRequest,
  createParamRow,
  type EndpointParamRow,
  type EndpointRequestRecord,
} from './requests/records.ts'

export function aRequest(values: Partial<EndpointRequestRecord> = {}): EndpointRequestRecord {
  return { ...createEndpointRequest(1), baseUrl: 'https://shop.test', ...values }
}

/** A parameter or a header. */
export function aRow(key: string, value: string, enabled = true): EndpointParamRow {
  return { ...createParamRow(), key, value, enabled }
}
