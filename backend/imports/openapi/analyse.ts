import { HTTP_METHODS, type HttpMethod } from '../../../contract/api/rows.ts'
import { Failure } from '../../base/errors.ts'
import {
  type Analysis,
  categoryName,
  fitted,
  type ImportedCategory,
  type ImportedOperation,
  MOST_OPERATIONS,
  type OperationPart,
  SizeLimit,
  type UnreadFields,
} from '../analysis.ts'
import { type Body, NO_BODY, requestPart, responsePart, warnOf } from '../bodies.ts'
import { importFailure } from '../failures.ts'
import { MOST_FIELDS } from '../fields.ts'
import { withContentType } from '../headers.ts'
import type { Identified } from '../operationKeys.ts'
import { tidyPath } from '../parameters.ts'
import { withDeprecation, withSuccessCode } from '../remarks.ts'
import { plainText } from '../texts/plainText.ts'
import { readTitle, withWhole } from '../texts/title.ts'
import { isObject, listOf, objectOf, textOf, type Value } from '../values.ts'
import { Warnings } from '../warnings.ts'
import { contentOf, readBody } from './bodies.ts'
import { declaredParameters, readParameters, securityOf } from './parameters.ts'
import { References } from './references.ts'
import { Schemas } from './schemas.ts'
import { serverOfFile, serverOfOperation } from './servers.ts'

const OTHER_METHODS = ['head', 'options', 'trace', 'query']

/** How many rows a body may have: fewer when else a document or the whole file would be too large to store. */
const ROW_LIMITS = [MOST_FIELDS, 200, 50, 10, 1]

/** Reads OpenAPI 3.x and Swagger 2.0 as far as they can be understood. */
export function analyseOpenApi(root: unknown, rowLimits = ROW_LIMITS): Analysis {
  if (!isObject(root)) throw importFailure('NOT_OPENAPI')
  try {
    return analyseWithin(rowLimits, root)
  } catch (error) {
    const fewer = rowLimits.slice(1)
    const isTooLarge = error instanceof Failure && error.code === 'TOO_LARGE'
    if (!isTooLarge || fewer.length === 0) throw error
    return analyseOpenApi(root, fewer)
  }
}

/** Only what each operation is called by: to read all that a large file says of them takes seconds. */
export function findOperations(root: unknown): readonly Identified[] {
  const found = new Reading(objectOf(root), []).find()
  return found.map(({ method, path }) => ({ method, endpoint: tidyPath(path) }))
}

function analyseWithin(rowLimits: readonly number[], root: Value): Analysis {
  const detectedFormat = formatOf(root)
  const reading = new Reading(root, rowLimits)
  const found = reading.find()
  if (found.length > MOST_OPERATIONS) throw importFailure('IMPORT_TOO_MANY')
  const operations = found.flatMap((operation) => reading.read(operation))
  const info = objectOf(root.info)
  return {
    detectedFormat,
    documentTitle: textOf(info.title),
    version: textOf(info.version) || null,
    serverUrl: serverOfFile(root),
    categories: categoriesOf(operations, root),
    operations,
    unreadPaths: reading.unreadPaths,
    warnings: reading.warnings,
  }
}

function formatOf(root: Value): string {
  const openapi = textOf(root.openapi)
  if (/^3(\.|$)/.test(openapi)) return `OpenAPI ${openapi}`
  if (/^2(\.0)?$/.test(textOf(root.swagger))) return 'Swagger 2.0'
  throw importFailure('NOT_OPENAPI')
}

interface FoundOperation {
  readonly method: HttpMethod
  readonly path: string
  /** What the path says for all its operations. */
  readonly item: Value
  readonly operation: Value
}

function categoriesOf(
  operations: readonly ImportedOperation[],
  root: Value,
): readonly ImportedCategory[] {
  const descriptions = new Map(
    listOf(root.tags)
      .filter(isObject)
      .map((tag) => [categoryName(textOf(tag.name)), textOf(tag.description)]),
  )
  const names = new Set(operations.flatMap((operation) => operation.categoryPath))
  return [...names].map((name) => ({ path: [name], description: descriptions.get(name) ?? '' }))
}

/** Begins with "default" or "4XX": without a code nothing else says which responses it stands for. */
function titleOf(status: string, title: string): string {
  if (isCode(status) || new RegExp(`^${status}\\b`, 'i').test(title)) return title
  return [status.replace('DEFAULT', 'default'), title].filter(Boolean).join(': ')
}

/** The first one is shown. */
function successCodes(byStatus: Value): readonly string[] {
  const codes = Object.keys(byStatus).map((code) => code.toUpperCase())
  return codes.filter((code) => /^2(\d\d|XX)$/.test(code)).sort()
}

const isCode = (status: string) => /^\d+$/.test(status)

/** Reads one operation after the other, remembering where something was left out. */
class Reading {
  readonly warnings = new Warnings()
  readonly unreadPaths: string[] = []
  readonly #root: Value
  readonly #references: References
  /** Those that give the most rows come first. */
  readonly #schemas: readonly Schemas[]
  readonly #size = new SizeLimit()
  #place = ''
  #part: OperationPart = 'parameters'
  /** Parts of the operation that lead out of the file. */
  #unread = new Set<OperationPart>()
  #unreadParameters: ReadonlySet<string> = new Set()
  #descriptionWithBody = ''
  readonly #unreadFields: UnreadFields = new WeakSet()

  constructor(root: Value, rowLimits: readonly number[]) {
    this.#root = root
    this.#references = new References(root, () => {
      this.warnings.add('outerReference', this.#place)
      this.#unread.add(this.#part)
    })
    this.#schemas = rowLimits.map(
      (mostRows) => new Schemas(this.#references, mostRows, this.#unreadFields),
    )
  }

  find(): FoundOperation[] {
    // Some files of OpenAPI 3.0 have them already, under the name of an extension.
    const { webhooks, 'x-webhooks': earlier } = this.#root
    for (const name of Object.keys({ ...objectOf(earlier), ...objectOf(webhooks) })) {
      this.warnings.add('webhook', name)
    }
    this.#place = 'paths'
    return Object.entries(this.#references.members(this.#root.paths)).flatMap(([path, entry]) => {
      if (!path.startsWith('/')) return []
      this.#place = path
      const item = this.#inFile(entry, path)
      if (!item) return []
      return Object.keys(item).flatMap((name) => {
        const method = HTTP_METHODS.find((known) => known.toLowerCase() === name)
        if (method) {
          const operation = this.#inFile(item[name], path)
          return operation ? [{ method, path, item, operation }] : []
        }
        if (OTHER_METHODS.includes(name)) {
          this.warnings.add('method', `${name.toUpperCase()} ${path}`)
        }
        return []
      })
    })
  }

  #inFile(entry: unknown, path: string): Value | undefined {
    if (!isObject(entry)) return {}
    const found = this.#references.resolve(entry)
    if (!found) this.unreadPaths.push(tidyPath(path))
    return found
  }

  read(found: FoundOperation): ImportedOperation[] {
    this.#place = `${found.method} ${found.path}`
    const tag = categoryName(textOf(listOf(found.operation.tags)[0]))
    const serverUrl = serverOfOperation(found.operation, found.item) ?? serverOfFile(this.#root)
    for (const schemas of this.#schemas) {
      this.#unread = new Set()
      const described = this.#content(found, schemas)
      this.#size.count(described)
      const content = fitted(described)
      if (!content) continue
      const unread = {
        parts: this.#unread,
        parameters: this.#unreadParameters,
        fields: this.#unreadFields,
        descriptionWithBody: this.#descriptionWithBody,
      }
      return [{ categoryPath: tag ? [tag] : [], serverUrl, content, unread }]
    }
    this.warnings.add('tooLarge', this.#place)
    return []
  }

  #content(
    { method, path, item, operation }: FoundOperation,
    schemas: Schemas,
  ): ImportedOperation['content'] {
    this.#part = 'parameters'
    const declared = declaredParameters(this.#references, item.parameters, operation.parameters)
    const security = securityOf(operation, this.#root, this.#references)
    this.#part = 'parameterSchemas'
    const parameters = readParameters(path, declared, security, schemas, this.#references)
    this.#unreadParameters = parameters.unread
    if (parameters.hasCookies) this.warnings.add('cookie', this.#place)
    if (Object.keys(objectOf(operation.callbacks)).length > 0) {
      this.warnings.add('webhook', this.#place)
    }

    this.#part = 'request'
    const request = this.#noted(this.#requestBody(operation, declared, schemas))
    const summary = readTitle(textOf(operation.summary))
    const title = summary.title || textOf(operation.operationId) || this.#place
    const said = withWhole(summary, plainText(textOf(operation.description)))
    this.#part = 'errors'
    const byStatus = this.#references.members(operation.responses)
    // All may lie in another file, that of a success among them.
    if (this.#unread.has('errors')) this.#unread.add('response')
    const responses = this.#responses(byStatus, operation, schemas)
    const hasBody = responses.responseFields.length > 0 || responses.responseBodyRaw !== ''
    const coded = withSuccessCode(said, successCodes(byStatus)[0])
    this.#descriptionWithBody = withDeprecation(operation, coded, title)
    return {
      title,
      description: hasBody ? this.#descriptionWithBody : withDeprecation(operation, said, title),
      documentType: 'API',
      content: '',
      method,
      endpoint: tidyPath(path),
      pathParameters: parameters.pathParameters,
      queryParameters: parameters.queryParameters,
      headers: withContentType(parameters.headers, request),
      ...requestPart(request),
      ...responses,
    }
  }

  #requestBody(operation: Value, declared: readonly Value[], schemas: Schemas): Body {
    if (operation.requestBody !== undefined) {
      const body = this.#references.resolve(operation.requestBody)
      return readBody(body?.content, 'REQUEST', schemas, this.#references)
    }
    const body = declared.find((parameter) => parameter.in === 'body')
    const types = operation.consumes ?? this.#root.consumes
    if (body) {
      return readBody(contentOf(body.schema, types, {}), 'REQUEST', schemas, this.#references)
    }
    // In Swagger 2.0 a parameter in another file may be the body, or a part of it.
    const isPartial = this.#root.swagger !== undefined && this.#unread.has('parameters')
    if (isPartial) this.#unread.add('request')
    const parts = declared.filter((parameter) => parameter.in === 'formData')
    if (parts.length === 0) return NO_BODY
    const schema = {
      type: 'object',
      properties: Object.fromEntries(parts.map((part) => [textOf(part.name), part])),
      required: parts.filter((part) => part.required === true).map((part) => textOf(part.name)),
    }
    const [inParts, inOneLine] = ['multipart/form-data', 'application/x-www-form-urlencoded']
    const takesOnlyParts = listOf(types).includes(inParts) && !listOf(types).includes(inOneLine)
    const hasFile = parts.some((part) => part.type === 'file')
    const content = { [hasFile || takesOnlyParts ? inParts : inOneLine]: { schema } }
    const form = readBody(content, 'REQUEST', schemas, this.#references)
    if (isPartial) this.#unreadFields.add(form.fields)
    return form
  }

  #responses(byStatus: Value, operation: Value, schemas: Schemas): ReturnType<typeof responsePart> {
    const responses = Object.entries(byStatus).map(([status, response]) => ({
      status: status.toUpperCase(),
      response,
    }))
    const [code = 'DEFAULT', further] = successCodes(byStatus)
    const success = responses.find(({ status }) => status === code)
    if (further) this.warnings.add('furtherSuccess', this.#place)
    const errors = responses
      .filter((one) => one !== success && /^([45](\d\d|XX)|DEFAULT)$/.test(one.status))
      .map(({ status, response: entry }) => {
        const response = this.#references.resolve(entry) ?? {}
        const ownTitle = textOf(response['x-quorvane-title'])
        const said = textOf(response.description)
        const { title, whole } = ownTitle
          ? { title: ownTitle, whole: plainText(said) }
          : readTitle(said)
        return {
          statusCode: isCode(status) ? Number(status) : null,
          title: titleOf(status, title),
          description: whole,
          body: this.#responseBody(response, operation, schemas),
        }
      })
    for (const gap of errors.flatMap((error) => error.body.gaps)) {
      this.warnings.add(gap, this.#place)
    }
    this.#part = 'response'
    const response = this.#references.resolve(success?.response)
    const body = response ? this.#noted(this.#responseBody(response, operation, schemas)) : NO_BODY
    const part = responsePart(body, errors)
    const isLeftOut = ({ format }: Body) => !['NONE', part.responseBodyFormat].includes(format)
    if (errors.some((error) => isLeftOut(error.body))) this.warnings.add('bodyFormat', this.#place)
    return part
  }

  #responseBody(response: Value, operation: Value, schemas: Schemas): Body {
    const content =
      response.schema === undefined
        ? response.content
        : contentOf(response.schema, operation.produces ?? this.#root.produces, response.examples)
    return readBody(content, 'RESPONSE', schemas, this.#references)
  }

  #noted(body: Body): Body {
    warnOf(body, this.warnings, this.#place)
    return body
  }
}
