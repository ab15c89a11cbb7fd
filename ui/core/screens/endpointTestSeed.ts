import type { Id } from '../../../contract/api/common.ts'
import type { BodyFormat, HttpMethod } from '../../../contract/api/rows.ts'

/** A request that a document hands to the API test console. Only those two look inside. */
export interface EndpointTestSeed {
  readonly title: string
  /** Null for the draft of a document that does not exist yet. */
  readonly documentId: Id | null
  readonly label: string
  readonly categoryPath: readonly string[]
  readonly method: HttpMethod
  readonly baseUrl: string
  readonly pathTemplate: string
  /** One for each placeholder of the path, in its order. */
  readonly pathParams: readonly SeedRow[]
  readonly queryParams: readonly SeedRow[]
  readonly headers: readonly SeedRow[]
  readonly bodyFormat: BodyFormat
  readonly body: string
}

export interface SeedRow {
  readonly key: string
  readonly value: string
  readonly description: string
}
