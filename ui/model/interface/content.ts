import { isPlainObject } from '../../../contract/json/exactJson.ts'
import { translate } from '../../core/language/translate.ts'
import { makeRowId } from '../rowId.ts'

/** How one system's message maps onto another's; stored as JSON text. */
export interface InterfaceSpecContent {
  readonly version: 1
  readonly metadata: InterfaceMetadata
  readonly sourceSystem: InterfaceSystem
  readonly targetSystem: InterfaceSystem
  readonly requestHeaders: readonly InterfaceHeaderRow[]
  readonly responseHeaders: readonly InterfaceHeaderRow[]
  readonly requestMappings: readonly InterfaceMappingRow[]
  readonly responseMappings: readonly InterfaceMappingRow[]
  /** JSON texts. */
  readonly requestSample: string
  readonly responseSample: string
}

export interface InterfaceMetadata {
  readonly interfaceId: string
  readonly interfaceName: string
  readonly businessDomain: string
  readonly pattern: string
  readonly method: string
  readonly eventType: string
  readonly eventMode: string
  readonly schedule: string
}

export interface InterfaceSystem {
  readonly name: string
  readonly protocol: string
  readonly adapter: string
  readonly objectType: string
  readonly operation: string
  readonly owner: string
}

export interface InterfaceHeaderRow {
  readonly id: string
  readonly name: string
  readonly value: string
  readonly required: boolean
  readonly description: string
}

/** A flat list of these is a tree: children follow their parent one deeper. */
export interface InterfaceMappingRow {
  readonly id: string
  readonly depth: number
  readonly source: InterfaceField
  /** How the value is converted. */
  readonly rule: string
  readonly target: InterfaceField
}

export interface InterfaceField {
  readonly name: string
  /** One of `INTERFACE_FIELD_TYPES`; stored content may hold another text. */
  readonly type: string
  readonly length: string
  readonly required: boolean
  readonly primaryKey: boolean
  readonly description: string
  readonly example: string
}

/** In the order of every list that offers them. */
export const INTERFACE_FIELD_TYPES = [
  'STRING',
  'CHAR',
  'VARCHAR',
  'NVARCHAR',
  'NUMBER',
  'INT',
  'DECIMAL',
  'BOOLEAN',
  'DATE',
  'DATETIME',
  'OBJECT',
  'ARRAY',
] as const

export const DEFAULT_RULE = '그대로 전달'
export const EMPTY_SAMPLE = '{\n  \n}'
/** The method was once a part of the protocol: "HTTPS/POST". */
const PROTOCOL_METHOD = /\/(GET|POST|PUT|PATCH|DELETE|HEAD|OPTIONS)$/i

/** The two systems have no names yet: until then screens call them in the reader's language. */
export function createDefaultInterfaceContent(): InterfaceSpecContent {
  return readContent({ sourceSystem: { name: '' }, targetSystem: { name: '' } })
}

export function createMappingRow(idPrefix = 'mapping'): InterfaceMappingRow {
  return {
    id: makeRowId(idPrefix),
    depth: 0,
    source: createInterfaceField(),
    rule: DEFAULT_RULE,
    target: createInterfaceField(),
  }
}

export function createInterfaceField(): InterfaceField {
  return readField({})
}

export function createInterfaceHeader(idPrefix = 'header'): InterfaceHeaderRow {
  return { id: makeRowId(idPrefix), name: '', value: '', required: false, description: '' }
}

/** A complete record for any stored text; what is missing or of the wrong kind has its default. */
export function parseInterfaceContent(text: string | null | undefined): InterfaceSpecContent {
  const stored = parseObject(text ?? '')
  return stored ? readContent(stored) : createDefaultInterfaceContent()
}

/** The order in which the members of every record are written. */
const MEMBER_ORDER = (
  'version metadata sourceSystem targetSystem requestHeaders responseHeaders requestMappings ' +
  'responseMappings requestSample responseSample interfaceId interfaceName businessDomain pattern ' +
  'method eventType eventMode schedule id depth source rule target name protocol adapter ' +
  'objectType operation owner value type length required primaryKey description example'
).split(' ')

export function serializeInterfaceContent(content: InterfaceSpecContent): string {
  return JSON.stringify(content, MEMBER_ORDER)
}

type StoredObject = Readonly<Record<string, unknown>>

function readContent(stored: StoredObject): InterfaceSpecContent {
  const sourceSystem = asObject(stored.sourceSystem)
  const targetSystem = asObject(stored.targetSystem)
  const metadata = asObject(stored.metadata)
  const method =
    textOr(metadata.method).trim() ||
    methodFromProtocol(sourceSystem) ||
    methodFromProtocol(targetSystem) ||
    'POST'
  return {
    version: 1,
    metadata: {
      interfaceId: textOr(metadata.interfaceId),
      interfaceName: textOr(metadata.interfaceName),
      businessDomain: textOr(metadata.businessDomain),
      pattern: textOr(metadata.pattern, 'REST → REST'),
      method: method.toUpperCase(),
      eventType: textOr(metadata.eventType, translate('실시간')),
      eventMode: textOr(metadata.eventMode, translate('동기')),
      schedule: textOr(metadata.schedule),
    },
    sourceSystem: readSystem(sourceSystem, translate('송신 시스템')),
    targetSystem: readSystem(targetSystem, translate('수신 시스템')),
    requestHeaders: readHeaders(stored.requestHeaders, 'request-header'),
    responseHeaders: readHeaders(stored.responseHeaders, 'response-header'),
    requestMappings: readMappings(stored.requestMappings, 'request'),
    responseMappings: readMappings(stored.responseMappings, 'response'),
    requestSample: textOr(stored.requestSample, EMPTY_SAMPLE),
    responseSample: textOr(stored.responseSample, EMPTY_SAMPLE),
  }
}

function readSystem(system: StoredObject, defaultName: string): InterfaceSystem {
  const protocol = textOr(system.protocol, 'HTTPS').trim().replace(PROTOCOL_METHOD, '')
  return {
    name: textOr(system.name, defaultName),
    protocol: protocol.trim() || 'HTTPS',
    adapter: textOr(system.adapter, 'REST'),
    objectType: textOr(system.objectType, 'JSON'),
    operation: textOr(system.operation),
    owner: textOr(system.owner),
  }
}

function methodFromProtocol(system: StoredObject): string | undefined {
  return PROTOCOL_METHOD.exec(textOr(system.protocol).trim())?.[1]
}

function readHeaders(list: unknown, idPrefix: string): InterfaceHeaderRow[] {
  if (!Array.isArray(list)) return []
  const readId = rowIdReader(idPrefix)
  return list.map(asObject).map((row, index) => ({
    id: readId(row, index),
    name: textOr(row.name),
    value: textOr(row.value),
    required: row.required === true,
    description: textOr(row.description),
  }))
}

function readMappings(list: unknown, idPrefix: string): InterfaceMappingRow[] {
  if (!Array.isArray(list)) return [createMappingRow(idPrefix)]
  const readId = rowIdReader(idPrefix)
  let deepest = 0
  return list.map(asObject).map((row, index) => {
    const depth = Math.min(readDepth(row.depth), deepest)
    deepest = depth + 1
    return {
      id: readId(row, index),
      depth,
      source: readField(asObject(row.source)),
      rule: textOr(row.rule, DEFAULT_RULE),
      target: readField(asObject(row.target)),
    }
  })
}

/** Rows are changed and deleted by id, so one that stands twice in a list is made distinct. */
function rowIdReader(prefix: string): (row: StoredObject, index: number) => string {
  const taken = new Set<string>()
  return (row, index) => {
    let id = textOr(row.id, `${prefix}-${index + 1}`)
    while (taken.has(id)) id += `-${index + 1}`
    taken.add(id)
    return id
  }
}

function readField(field: StoredObject): InterfaceField {
  return {
    name: textOr(field.name),
    type: textOr(field.type, 'STRING'),
    length: textOr(field.length),
    required: field.required === true,
    primaryKey: field.primaryKey === true,
    description: textOr(field.description),
    example: textOr(field.example),
  }
}

function readDepth(value: unknown): number {
  return Number.isFinite(value) ? Math.max(Math.floor(Number(value)), 0) : 0
}

function textOr(value: unknown, fallback = ''): string {
  return typeof value === 'string' ? value : fallback
}

function asObject(value: unknown): StoredObject {
  return isPlainObject(value) ? value : {}
}

function parseObject(text: string): StoredObject | null {
  try {
    const value: unknown = JSON.parse(text)
    return isPlainObject(value) ? value : null
  } catch {
    return null
  }
}
