import type {
  BodyFieldRowBody,
  ParameterRowBody,
  ParameterType,
} from '../../../contract/api/rows.ts'
import { sampleValueOf } from '../../../contract/api/sampleValue.ts'
import { numbered } from '../../content/content.ts'
import { type Header, hasKey } from '../headers.ts'
import { EMPTY_PARAMETER, type Parameter, pathNames } from '../parameters.ts'
import { withDeprecation } from '../remarks.ts'
import { plainText } from '../texts/plainText.ts'
import { member, objectOf, textOf, type Value } from '../values.ts'
import { sentValues } from './addressValues.ts'
import type { References } from './references.ts'
import type { Schemas } from './schemas.ts'

export interface Parameters {
  readonly pathParameters: readonly ParameterRowBody[]
  readonly queryParameters: readonly ParameterRowBody[]
  readonly headers: readonly Header[]
  readonly hasCookies: boolean
  /** The names of those about which another file may say more. */
  readonly unread: ReadonlySet<string>
}

/** The parameters of an operation: its own win over those that its path shares. */
export function declaredParameters(references: References, ...levels: unknown[]): readonly Value[] {
  const byPlace = new Map<string, Value>()
  for (const entry of levels.flatMap((level) => references.list(level))) {
    const parameter = references.resolve(entry)
    if (parameter) byPlace.set(`${textOf(parameter.in)} ${textOf(parameter.name)}`, parameter)
  }
  return [...byPlace.values()]
}

export function readParameters(
  path: string,
  declared: readonly Value[],
  security: readonly (readonly Value[])[],
  schemas: Schemas,
  references: References,
): Parameters {
  const unread = new Set<string>()
  const noted = <Rows extends readonly { readonly keyName: string }[]>(read: () => Rows) => {
    const outerBefore = references.outerCount
    const rows = read()
    if (references.outerCount > outerBefore) for (const { keyName } of rows) unread.add(keyName)
    return rows
  }
  const at = (place: string) => declared.filter((parameter) => parameter.in === place)
  const inPath = new Map(at('path').map((parameter) => [textOf(parameter.name), parameter]))
  const named = at('header').filter((parameter) => textOf(parameter.name) !== '')
  const headers = named.flatMap((parameter) =>
    noted(() => [headerOf(row(parameter, schemas, references))]),
  )
  const query = at('query').flatMap((parameter) =>
    noted(() => queryRows(parameter, schemas, references)),
  )
  const ways = security.map((way) => way.map(credentialOf))
  const others = otherWays(ways)
  const credentials = (ways[0] ?? []).map((credential) => ({
    ...credential,
    description: [credential.description, others].filter(Boolean).join('\n\n'),
  }))
  const credentialsIn = (place: string) => credentials.filter((one) => one.place === place)
  return {
    pathParameters: numbered(
      pathNames(path).flatMap((keyName) => {
        const parameter = inPath.get(keyName)
        if (!parameter) unread.add(keyName)
        return noted(() => [
          { ...row(parameter ?? {}, schemas, references), keyName, required: true },
        ])
      }),
    ),
    queryParameters: numbered(
      withCredentials(query, credentialsIn('query'), ({ keyName, value, description }) => ({
        ...EMPTY_PARAMETER,
        keyName,
        exampleValue: value,
        description,
      })),
    ),
    headers: withCredentials(
      headers,
      credentialsIn('header'),
      ({ keyName, value, description }) => ({ keyName, valueExample: value, description }),
    ),
    hasCookies: at('cookie').length > 0 || credentialsIn('cookie').length > 0,
    unread,
  }
}

/** What an operation declares itself stays, and is told how to get its value where it doesn't say so. */
function withCredentials<Row extends Pick<Credential, 'keyName' | 'description'>>(
  rows: readonly Row[],
  credentials: readonly Credential[],
  toRow: (credential: Credential) => Row,
): readonly Row[] {
  const declared = rows.map((row) => {
    const credential = credentials.find(({ keyName }) => hasKey([row], keyName))
    return credential && !row.description ? { ...row, description: credential.description } : row
  })
  return [...declared, ...credentials.filter(({ keyName }) => !hasKey(rows, keyName)).map(toRow)]
}

/** A call that needs a header shows its place. The types have a value of their own where a request has a body. */
function headerOf(parameter: Parameter): Header {
  const { keyName, required, description } = parameter
  const isToFillIn = required && !/^(accept|content-type)$/i.test(keyName)
  const valueExample = sampleValueOf(parameter) || (isToFillIn ? `{${keyName}}` : '')
  return { keyName, valueExample, description }
}

/** The members of an object travel one by one: `created[gte]=1` where it is a deep one, else `gte=1`. */
function queryRows(
  parameter: Value,
  schemas: Schemas,
  references: References,
): readonly Parameter[] {
  const whole = row(parameter, schemas, references)
  const { schema, style, explode } = parameter
  const isDeep = style === 'deepObject'
  const isInMembers = schemas.shape(schema)?.type === 'OBJECT' && (isDeep || explode !== false)
  if (!isInMembers) return [whole]
  const { rows } = schemas.fields(schema, exampleIn(parameter), 'REQUEST')
  const members = isDeep
    ? deepMembers(whole.keyName, rows)
    : rows.filter(({ depth }) => depth === 0).map((field) => ({ keyName: field.fieldName, field }))
  if (members.length === 0) return [whole]
  return members.map(({ keyName, field }) => ({
    keyName,
    dataType: PARAMETER_TYPES[field.type] ?? 'STRING',
    required: whole.required && field.required,
    // An address has no word for null.
    ...sentValues({}, { ...field, example: field.exampleValue.replace(/^null$/, '') }),
    enumValues: field.enumValues,
    description: field.description || whole.description,
  }))
}

function deepMembers(name: string, rows: readonly BodyFieldRowBody[]) {
  const way: string[] = []
  return rows.flatMap((field, index) => {
    way.splice(field.depth, Infinity, `[${field.fieldName}]`)
    const hasMembers = (rows[index + 1]?.depth ?? 0) > field.depth
    return hasMembers ? [] : [{ keyName: `${name}${way.join('')}`, field }]
  })
}

function exampleIn({ example, examples }: Value): unknown {
  const [named] = Object.values(objectOf(examples))
  return example ?? member(named, 'value') ?? undefined
}

function row(parameter: Value, schemas: Schemas, references: References): Parameter {
  // Swagger 2.0 describes the value in the parameter itself.
  const [media] = Object.values(references.members(parameter.content))
  const schema = parameter.schema ?? references.members(media).schema ?? parameter
  const described = schemas.describe(schema)
  const example = exampleIn(parameter) ?? described.example
  return {
    keyName: textOf(parameter.name),
    dataType: PARAMETER_TYPES[described.type] ?? 'STRING',
    required: parameter.required === true,
    ...sentValues(parameter, { ...described, example }),
    enumValues: described.enumValues,
    description: withDeprecation(
      parameter,
      plainText(textOf(parameter.description)) || described.description,
    ),
  }
}

const PARAMETER_TYPES: Readonly<Record<string, ParameterType>> = {
  NUMBER: 'NUMBER',
  BOOLEAN: 'BOOLEAN',
}

/** The ways to sign in that an operation accepts, each with its schemes. */
export function securityOf(operation: Value, root: Value, references: References): Value[][] {
  // Files that were turned into OpenAPI 3 may still have them where Swagger 2.0 does.
  const schemeOf = (name: string) =>
    references.at(['components', 'securitySchemes', name]) ??
    references.at(['securityDefinitions', name])
  return references
    .list(operation.security ?? root.security)
    .map((way) => Object.keys(references.members(way)).map(schemeOf))
    .filter((way) => way.length > 0)
    .map((way, index) =>
      way.flatMap<Value>(
        // Only the first one has rows.
        (scheme) => (index === 0 ? references.resolve(scheme) : references.peek(scheme)) ?? [],
      ),
    )
}

interface Credential {
  readonly place: string
  readonly keyName: string
  readonly value: string
  /** How people get one. */
  readonly description: string
}

function credentialOf(scheme: Value): Credential {
  const description = plainText(textOf(scheme.description))
  if (scheme.type === 'apiKey') {
    const [place, keyName] = [textOf(scheme.in), textOf(scheme.name)]
    return { place, keyName, value: '{apiKey}', description }
  }
  const basic = scheme.type === 'basic' || textOf(scheme.scheme).toLowerCase() === 'basic'
  return {
    place: scheme.type === 'mutualTLS' ? 'connection' : 'header',
    keyName: 'Authorization',
    value: basic ? 'Basic {credentials}' : 'Bearer {token}',
    description,
  }
}

/** The other ways to sign in, as they are sent: only the first one has rows. */
function otherWays(ways: readonly (readonly Credential[])[]): string {
  const texts = ways.map((way) => {
    const sent = way.map(({ place, keyName, value }) => {
      if (place === 'header') return `${keyName}: ${value}`
      return place === 'query' ? `${keyName}=${value}` : ''
    })
    return sent.includes('') ? '' : [...new Set(sent)].join(', ')
  })
  const [, ...others] = new Set(texts)
  return others.flatMap((text) => (text ? `Or ${text}` : [])).join('\n')
}
