import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import type { HttpMethod } from '../../../contract/api/rows.ts'
import {
  type Body,
  type FoundError,
  NO_BODY,
  requestPart,
  responsePart,
  warnOf,
} from '../bodies.ts'
import { withContentType } from '../headers.ts'
import { tidyPath } from '../parameters.ts'
import { plainText } from '../texts/plainText.ts'
import { readTitle, withWhole } from '../texts/title.ts'
import { listOf, objectOf, textOf, type Value } from '../values.ts'
import type { Warnings } from '../warnings.ts'
import { contentOf, readBody } from './bodies.ts'
import { withDeprecation } from './deprecation.ts'
import { lastError, lastRequest, lastResponse, standsFor } from './lastFile.ts'
import { withLastParameters } from './lastParameters.ts'
import { declaredParameters, readParameters, securityOf } from './parameters.ts'
import type { References } from './references.ts'
import type { Schemas } from './schemas.ts'

export interface FoundOperation {
  readonly method: HttpMethod
  readonly path: string
  /** What the path says for all its operations. */
  readonly item: Value
  readonly operation: Value
}

/** Where it lies, for the people who read the warnings. */
export const placeOf = ({ method, path }: FoundOperation) => `${method} ${path}`

interface ApiFile {
  readonly root: Value
  readonly references: References
  readonly schemas: Schemas
  readonly warnings: Warnings
}

interface Response {
  /** In capitals: "404", "4XX" or "DEFAULT". */
  readonly status: string
  readonly response: Value
  readonly isUnread: boolean
}

/** Makes a document of an operation. What lies in another file stays as it is in the last content, if there is one. */
export class OperationReader {
  readonly #found: FoundOperation
  readonly #file: ApiFile
  readonly #last: DocumentBodyInput | undefined

  constructor(found: FoundOperation, file: ApiFile, last: DocumentBodyInput | undefined) {
    this.#found = found
    this.#file = file
    this.#last = last
  }

  read(): DocumentBodyInput {
    const { method, path, item, operation } = this.#found
    const entries = [item.parameters, operation.parameters]
    const declared = declaredParameters(this.#file.references, ...entries)
    const { pathParameters, queryParameters, headers } = this.#parameters(declared)
    const request = this.#noted(this.#requestBody(declared))
    const summary = readTitle(textOf(operation.summary))
    const title = summary.title || textOf(operation.operationId) || placeOf(this.#found)
    const description = withWhole(summary, plainText(textOf(operation.description)))
    return {
      title,
      description: withDeprecation(operation, description, title),
      documentType: 'API',
      content: '',
      method,
      endpoint: tidyPath(path),
      pathParameters,
      queryParameters,
      headers: withContentType(headers, request),
      ...requestPart(request),
      ...this.#responses(),
    }
  }

  #parameters(declared: readonly Value[]) {
    const { root, references, schemas } = this.#file
    const outerBefore = references.outerCount
    const security = securityOf(this.#found.operation, root, references)
    const isSecurityUnread = references.outerCount > outerBefore
    const parameters = readParameters(this.#found.path, declared, security, schemas)
    if (parameters.hasCookies) this.#warn('cookie')
    if (!this.#last) return parameters
    const unread = declared.filter((parameter) => {
      const outerBefore = references.outerCount
      readParameters(`/{${textOf(parameter.name)}}`, [parameter], [], schemas)
      return references.outerCount > outerBefore
    })
    const namesOf = (some: readonly Value[]) => some.map(({ name }) => textOf(name))
    return withLastParameters(parameters, this.#last, {
      names: namesOf(declared),
      unread: namesOf(unread),
      hasOthers: isSecurityUnread || this.#unreadParameters().length > 0,
    })
  }

  #requestBody(declared: readonly Value[]): Body {
    const { operation } = this.#found
    const { root, references } = this.#file
    const last = this.#last && lastRequest(this.#last)
    const read = (content: unknown) => this.#body(content, 'REQUEST', last)
    if (operation.requestBody !== undefined) {
      const body = references.resolve(operation.requestBody)
      return body || !last ? read(body?.content) : last
    }
    const body = declared.find((parameter) => parameter.in === 'body')
    const types = operation.consumes ?? root.consumes
    if (body) return read(contentOf(body.schema, types, {}))
    const parts = declared.filter((parameter) => parameter.in === 'formData')
    // One in another file may be a part, too.
    const unread = root.swagger === undefined ? [] : this.#unreadParameters()
    if (parts.length === 0) return (unread.length > 0 && last) || NO_BODY
    const schema = {
      allOf: unread,
      type: 'object',
      properties: Object.fromEntries(parts.map((part) => [textOf(part.name), part])),
      required: parts.filter((part) => part.required === true).map((part) => textOf(part.name)),
    }
    const [inParts, inOneLine] = ['multipart/form-data', 'application/x-www-form-urlencoded']
    const takesOnlyParts = listOf(types).includes(inParts) && !listOf(types).includes(inOneLine)
    const hasFile = parts.some((part) => part.type === 'file')
    return read({ [hasFile || takesOnlyParts ? inParts : inOneLine]: { schema } })
  }

  /** Those that are declared in another file. */
  #unreadParameters(): readonly unknown[] {
    const { item, operation } = this.#found
    const entries = [item.parameters, operation.parameters].flatMap(listOf)
    return entries.filter((entry) => this.#file.references.leadsOut(entry))
  }

  #responses(): ReturnType<typeof responsePart> {
    const { references } = this.#file
    const responses = Object.entries(objectOf(this.#found.operation.responses)).map(
      ([status, response]): Response => ({
        status: status.toUpperCase(),
        response: references.resolve(response) ?? {},
        isUnread: references.leadsOut(response),
      }),
    )
    const [first, further] = responses
      .filter(({ status }) => /^2(\d\d|XX)$/.test(status))
      .sort((one, other) => (one.status < other.status ? -1 : 1))
    const success = first ?? responses.find(({ status }) => status === 'DEFAULT')
    if (further) this.#warn('furtherSuccess')
    const errors = responses
      .filter((one) => one !== success && /^([45](\d\d|XX)|DEFAULT)$/.test(one.status))
      .map((one) => this.#error(one))
    for (const gap of errors.flatMap((error) => error.body.gaps)) this.#warn(gap)
    const last = this.#last && lastResponse(this.#last)
    const body = success ? this.#noted(this.#responseBody(success, last)) : NO_BODY
    const part = responsePart(body, errors)
    const isLeftOut = ({ format }: Body) => !['NONE', part.responseBodyFormat].includes(format)
    if (errors.some((error) => isLeftOut(error.body))) this.#warn('bodyFormat')
    return part
  }

  #error(error: Response): FoundError {
    const { status, response, isUnread } = error
    const statusCode = /^\d+$/.test(status) ? Number(status) : null
    // Without a code nothing else says which responses it stands for.
    const many = statusCode === null ? status.replace('DEFAULT', 'default') : ''
    const last = this.#last && lastError(this.#last, statusCode, many)
    const body = this.#responseBody(error, last?.body)
    if (isUnread && last) return { ...last, body }
    const ownTitle = textOf(response['x-quorvane-title'])
    const said = textOf(response.description)
    const { title, whole } = ownTitle
      ? { title: ownTitle, whole: plainText(said) }
      : readTitle(said)
    return { statusCode, title: titleOf(many, title), description: whole, body }
  }

  #responseBody({ response, isUnread }: Response, last: Body | undefined): Body {
    if (isUnread && last) return last
    const { operation } = this.#found
    const content =
      response.schema === undefined
        ? response.content
        : contentOf(
            response.schema,
            operation.produces ?? this.#file.root.produces,
            response.examples,
          )
    return this.#body(content, 'RESPONSE', last)
  }

  #body(content: unknown, side: 'REQUEST' | 'RESPONSE', last: Body | undefined): Body {
    return readBody(content, side, this.#file.schemas, this.#file.references, last)
  }

  #noted(body: Body): Body {
    warnOf(body, this.#file.warnings, placeOf(this.#found))
    return body
  }

  #warn(kind: Parameters<Warnings['add']>[0]) {
    this.#file.warnings.add(kind, placeOf(this.#found))
  }
}

/** Begins with "default" or "4XX" where it stands for many responses. */
function titleOf(many: string, title: string): string {
  return standsFor(many, title) ? title : [many, title].filter(Boolean).join(': ')
}
