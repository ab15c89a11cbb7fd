import { HTTP_METHODS } from '../../../contract/api/rows.ts'
import { failure } from '../../base/errors.ts'
import { categoryFailure } from '../../categories/failures.ts'
import { MOST_LEVELS } from '../../categories/levels.ts'
import { numbered } from '../../content/content.ts'
import {
  type Analysis,
  categoryName,
  fitted,
  type ImportedCategory,
  type ImportedOperation,
  MOST_OPERATIONS,
} from '../analysis.ts'
import { type Body, NO_BODY, requestPart, responsePart, warnOf } from '../bodies.ts'
import { importFailure } from '../failures.ts'
import { hasKey, withContentType } from '../headers.ts'
import { EMPTY_PARAMETER } from '../parameters.ts'
import { isObject, listOf, objectOf, textOf, type Value } from '../values.ts'
import { Warnings } from '../warnings.ts'
import { readAddress, serversWith } from './address.ts'
import { credentialOf } from './authorization.ts'
import { readRequestBody, readText } from './bodies.ts'
import { activeRows, describe, writtenDescription } from './rows.ts'
import { withoutSecret } from './secrets.ts'

/** Reads a Postman collection of version 2. */
export function analysePostman(root: unknown): Analysis {
  if (!isObject(root) || !isObject(root.info) || !Array.isArray(root.item)) {
    throw importFailure('NOT_POSTMAN')
  }
  const found = requestsIn(root, { path: [], auth: objectOf(root.auth), folders: [] })
  if (found.length > MOST_OPERATIONS) throw importFailure('IMPORT_TOO_MANY')
  if (found.some(({ path }) => path.length > MOST_LEVELS))
    throw categoryFailure('CATEGORY_TOO_DEEP')
  const categories = categoriesOf(found)
  // Each request may lie in a hundred folders of its own, and others wait while all of them are made.
  if (categories.length > MOST_OPERATIONS) throw failure('TOO_LARGE')

  const reading = new Reading(root.variable)
  const operations = found.flatMap((request) => reading.read(request))
  const [, version = null] = /\/v(\d[\d.]*)\//.exec(textOf(root.info.schema)) ?? []
  return {
    detectedFormat: 'Postman Collection',
    documentTitle: textOf(root.info.name),
    version,
    serverUrl: commonServer(operations),
    categories,
    operations,
    warnings: reading.warnings.texts(),
  }
}

interface Folder {
  readonly path: readonly string[]
  /** The nearest way of signing in above a request. */
  readonly auth: Value
  readonly folders: readonly ImportedCategory[]
}

interface FoundRequest extends Folder {
  readonly item: Value
  readonly request: Value
}

function requestsIn(parent: Value, folder: Folder): FoundRequest[] {
  return listOf(parent.item)
    .filter(isObject)
    .flatMap((item) => {
      if (item.request !== undefined) {
        const { request } = item
        return [{ ...folder, item, request: isObject(request) ? request : { url: request } }]
      }
      const name = categoryName(textOf(item.name))
      const path = name ? [...folder.path, name] : folder.path
      const folders = name
        ? [...folder.folders, { path, description: writtenDescription(item) }]
        : folder.folders
      return requestsIn(item, {
        path,
        folders,
        auth: isObject(item.auth) ? item.auth : folder.auth,
      })
    })
}

function categoriesOf(requests: readonly FoundRequest[]): readonly ImportedCategory[] {
  const byPath = new Map<string, ImportedCategory>()
  for (const folder of requests.flatMap((request) => request.folders)) {
    byPath.set(JSON.stringify(folder.path), folder)
  }
  return [...byPath.values()]
}

/** A collection names no server itself. */
function commonServer(operations: readonly ImportedOperation[]): string | null {
  const [only = null, ...others] = new Set(operations.map(({ serverUrl }) => serverUrl))
  return others.length === 0 ? only : null
}

class Reading {
  readonly warnings = new Warnings()
  readonly #serverOf: ReturnType<typeof serversWith>

  constructor(variables: unknown) {
    this.#serverOf = serversWith(variables)
  }

  read({ path, auth, item, request }: FoundRequest): ImportedOperation[] {
    const { origin, endpoint, pathParameters, queryParameters } = readAddress(request.url)
    const name = textOf(request.method).toUpperCase() || 'GET'
    const place = `${name} ${endpoint}`
    const method = HTTP_METHODS.find((known) => known === name)
    if (!method) {
      this.warnings.add('method', place)
      return []
    }
    const credential = credentialOf(isObject(request.auth) ? request.auth : auth)
    const headers = activeRows(request.header).map((row) => ({
      keyName: textOf(row.key),
      valueExample: withoutSecret(textOf(row.key), textOf(row.value)),
      description: describe(row),
    }))
    if (credential?.place === 'header' && !hasKey(headers, credential.name)) {
      headers.push({ keyName: credential.name, valueExample: credential.value, description: '' })
    }
    const query =
      credential?.place === 'query' && !hasKey(queryParameters, credential.name)
        ? [{ ...EMPTY_PARAMETER, keyName: credential.name, exampleValue: credential.value }]
        : []
    const body = this.#noted(readRequestBody(request.body), place)
    const content = fitted({
      title: textOf(item.name) || place,
      description: describe(request) || describe(item),
      documentType: 'API',
      content: '',
      method,
      endpoint,
      pathParameters,
      queryParameters: numbered([...queryParameters, ...query]),
      headers: withContentType(headers, body),
      ...requestPart(body),
      ...this.#responses(item, place),
    })
    if (!content) this.warnings.add('tooLarge', place)
    return content ? [{ categoryPath: path, serverUrl: this.#serverOf(origin), content }] : []
  }

  #responses(item: Value, place: string): ReturnType<typeof responsePart> {
    const saved = listOf(item.response).filter(isObject)
    const success = saved.find(({ code }) => typeof code === 'number' && code >= 200 && code < 300)
    return responsePart(
      success ? this.#noted(readText(textOf(success.body)), place) : NO_BODY,
      saved
        .filter((response) => response !== success)
        .map((response) => ({
          statusCode: Number.isInteger(response.code) ? Number(response.code) : null,
          title: textOf(response.name),
          description: '',
          body: readText(textOf(response.body)),
        })),
    )
  }

  #noted(body: Body, place: string): Body {
    warnOf(body, this.warnings, place)
    return body
  }
}
