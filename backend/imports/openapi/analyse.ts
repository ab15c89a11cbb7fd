import { HTTP_METHODS, type HttpMethod } from '../../../contract/api/rows.ts'
import {
  type Analysis,
  categoryName,
  fitted,
  type ImportedCategory,
  type ImportedOperation,
  MOST_OPERATIONS,
  SizeLimit,
} from '../analysis.ts'
import { type Body, NO_BODY, requestPart, responsePart } from '../bodies.ts'
import { importFailure } from '../failures.ts'
import { withContentType } from '../headers.ts'
import { isObject, listOf, member, objectOf, textOf, type Value } from '../values.ts'
import { Warnings } from '../warnings.ts'
import { contentOf, readBody } from './bodies.ts'
import { declaredParameters, readParameters, securityOf } from './parameters.ts'
import { References } from './references.ts'
import { Schemas } from './schemas.ts'

const OTHER_METHODS = ['head', 'options', 'trace', 'query']

/** Reads OpenAPI 3.x and Swagger 2.0 as far as they can be understood. */
export function analyseOpenApi(root: unknown): Analysis {
  if (!isObject(root)) throw importFailure('NOT_OPENAPI')
  const detectedFormat = formatOf(root)
  const reading = new Reading(root)
  const found = reading.find()
  if (found.length > MOST_OPERATIONS) throw importFailure('IMPORT_TOO_MANY')
  const operations = found.flatMap((operation) => reading.read(operation))
  const info = objectOf(root.info)
  return {
    detectedFormat,
    documentTitle: textOf(info.title),
    version: textOf(info.version) || null,
    serverUrl: serverUrl(root) || null,
    categories: categoriesOf(operations, root),
    operations,
    warnings: reading.warnings.texts(),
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

function serverUrl(root: Value): string {
  if (root.swagger !== undefined) {
    const host = textOf(root.host)
    const scheme = textOf(listOf(root.schemes)[0]) || 'https'
    return host && withoutLastSlash(`${scheme}://${host}${textOf(root.basePath)}`)
  }
  const server = objectOf(listOf(root.servers)[0])
  return withoutLastSlash(
    textOf(server.url).replace(
      /\{([^{}]+)\}/g,
      (place, name) => textOf(member(member(server.variables, name), 'default')) || place,
    ),
  )
}

const withoutLastSlash = (url: string) => url.replace(/\/$/, '')

/** Reads one operation after the other, remembering where something was left out. */
class Reading {
  readonly warnings = new Warnings()
  readonly #root: Value
  readonly #references: References
  readonly #schemas: Schemas
  readonly #size = new SizeLimit()
  #place = ''

  constructor(root: Value) {
    this.#root = root
    this.#references = new References(root, () => this.warnings.add('outerReference', this.#place))
    this.#schemas = new Schemas(this.#references)
  }

  find(): FoundOperation[] {
    return Object.entries(objectOf(this.#root.paths)).flatMap(([path, entry]) => {
      if (!path.startsWith('/')) return []
      this.#place = path
      const item = this.#references.resolve(entry) ?? {}
      return Object.keys(item).flatMap((name) => {
        const method = HTTP_METHODS.find((known) => known.toLowerCase() === name)
        if (method) return [{ method, path, item, operation: objectOf(item[name]) }]
        if (OTHER_METHODS.includes(name)) {
          this.warnings.add('method', `${name.toUpperCase()} ${path}`)
        }
        return []
      })
    })
  }

  read(found: FoundOperation): ImportedOperation[] {
    this.#place = `${found.method} ${found.path}`
    const tag = categoryName(textOf(listOf(found.operation.tags)[0]))
    const described = this.#content(found)
    this.#size.count(described)
    const content = fitted(described)
    if (!content) this.warnings.add('tooLarge', this.#place)
    return content ? [{ categoryPath: tag ? [tag] : [], content }] : []
  }

  #content({ method, path, item, operation }: FoundOperation): ImportedOperation['content'] {
    const declared = declaredParameters(this.#references, item.parameters, operation.parameters)
    const security = securityOf(operation, this.#root, this.#references)
    const parameters = readParameters(path, declared, security, this.#schemas)
    if (parameters.hasCookies) this.warnings.add('cookie', this.#place)

    const request = this.#noted(this.#requestBody(operation, declared))
    return {
      title: textOf(operation.summary) || textOf(operation.operationId) || this.#place,
      description: textOf(operation.description),
      documentType: 'API',
      content: '',
      method,
      endpoint: path.trim(),
      pathParameters: parameters.pathParameters,
      queryParameters: parameters.queryParameters,
      headers: withContentType(parameters.headers, request),
      ...requestPart(request),
      ...this.#responses(operation),
    }
  }

  #requestBody(operation: Value, declared: readonly Value[]): Body {
    if (operation.requestBody !== undefined) {
      const body = this.#references.resolve(operation.requestBody)
      return readBody(body?.content, this.#schemas, this.#references)
    }
    const body = declared.find((parameter) => parameter.in === 'body')
    const types = operation.consumes ?? this.#root.consumes
    if (body) return readBody(contentOf(body.schema, types, {}), this.#schemas, this.#references)
    const parts = declared.filter((parameter) => parameter.in === 'formData')
    if (parts.length === 0) return NO_BODY
    const schema = {
      type: 'object',
      properties: Object.fromEntries(parts.map((part) => [textOf(part.name), part])),
      required: parts.filter((part) => part.required === true).map((part) => textOf(part.name)),
    }
    const hasFile = parts.some((part) => part.type === 'file')
    const form = hasFile ? 'multipart/form-data' : 'application/x-www-form-urlencoded'
    return readBody({ [form]: { schema } }, this.#schemas, this.#references)
  }

  #responses(operation: Value): ReturnType<typeof responsePart> {
    const responses = Object.entries(objectOf(operation.responses)).map(([status, response]) => ({
      status: status.toUpperCase(),
      response: this.#references.resolve(response) ?? {},
    }))
    const [success, further] = responses
      .filter(({ status }) => /^2(\d\d|XX)$/.test(status))
      .sort((one, other) => (one.status < other.status ? -1 : 1))
    if (further) this.warnings.add('furtherSuccess', this.#place)
    const errors = responses
      .filter(({ status }) => /^([45](\d\d|XX)|DEFAULT)$/.test(status))
      .map(({ status, response }) => {
        const title = textOf(response['x-quorvane-title'])
        const description = textOf(response.description)
        return {
          statusCode: /^\d+$/.test(status) ? Number(status) : null,
          title: title || description,
          description: title && description,
          body: this.#responseBody(response, operation),
        }
      })
    const body = success ? this.#noted(this.#responseBody(success.response, operation)) : NO_BODY
    return responsePart(body, errors)
  }

  #responseBody(response: Value, operation: Value): Body {
    const content =
      response.schema === undefined
        ? response.content
        : contentOf(response.schema, operation.produces ?? this.#root.produces, response.examples)
    return readBody(content, this.#schemas, this.#references)
  }

  #noted(body: Body): Body {
    if (body.form) this.warnings.add('form', this.#place)
    if (body.unsupported) this.warnings.add('bodyFormat', this.#place)
    return body
  }
}
