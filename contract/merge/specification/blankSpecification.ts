const SYSTEM = {
  name: '',
  protocol: 'HTTPS',
  adapter: 'REST',
  objectType: 'JSON',
  operation: '',
  owner: '',
}
const FIELD = {
  name: '',
  type: 'STRING',
  length: '',
  required: false,
  primaryKey: false,
  description: '',
  example: '',
}
const MAPPINGS = [{ depth: 0, source: FIELD, rule: '그대로 전달', target: FIELD }]
const SAMPLE = '{\n  \n}'

/** What the editor fills in where an interface specification says nothing yet: nobody's own words. */
export const BLANK_SPECIFICATION = {
  version: 1,
  metadata: {
    interfaceId: '',
    interfaceName: '',
    businessDomain: '',
    pattern: 'REST → REST',
    method: 'POST',
    eventType: '실시간',
    eventMode: '동기',
    schedule: '',
  },
  sourceSystem: SYSTEM,
  targetSystem: SYSTEM,
  requestHeaders: [],
  responseHeaders: [],
  requestMappings: MAPPINGS,
  responseMappings: MAPPINGS,
  requestSample: SAMPLE,
  responseSample: SAMPLE,
}

/** In English, the editor fills in these. */
const ENGLISH: ReadonlyMap<unknown, string> = new Map([
  ['실시간', 'Live'],
  ['동기', 'Synchronous'],
])

/** What stood in a member that said nothing, for whoever has this in its place now. */
export function unsaidBefore(own: unknown, blank: unknown): unknown {
  return own === undefined || own === ENGLISH.get(blank) ? own : blank
}
