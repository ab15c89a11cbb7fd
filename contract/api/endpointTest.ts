export interface HttpHeaderEntry {
  readonly key: string
  readonly value: string
}

/** One API test request, the same whether the desktop host or the backend runs it. */
export interface EndpointTestRequest {
  readonly method: string
  readonly url: string
  readonly headers: readonly HttpHeaderEntry[]
  /** Empty when the request has none. */
  readonly body: string
}

export interface EndpointTestResult {
  readonly finalUrl: string
  readonly statusCode: number
  readonly statusText: string
  /** Whole milliseconds, at least 1. */
  readonly durationMs: number
  readonly headers: readonly HttpHeaderEntry[]
  readonly body: string
}
