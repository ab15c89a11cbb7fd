/** A request that a document hands to the API test console. Only those two look inside. */
export type EndpointTestSeed = Readonly<Record<string, unknown>>
