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
import { type Header, hasKey, withContentType } from '../headers.ts'
import { EMPTY_PARAMETER } from '../parameters.ts'
import { withSuccessCode } from '../remarks.ts'
import { isObject, listOf, objectOf, textOf, type Value } from '../values.ts'
import { Warnings } from '../warnings.ts'
import { queryParameter, readAddress, type Variables, variablesOf } from './address.ts'
import { credentialOf } from './authorization.ts'
import { readRequestBody, readText } from './bodies.ts'
import { activeRows, describe, withOptional, writtenDescription } from './rows.ts'
import { withoutSecret, withoutTextSecrets } from './secrets.ts'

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

  const reading = new Reading(variablesOf(root))
  const operations = found.flatMap((request) => reading.read(request))
  const [, version = null] = /\/v(\d[\d.]*)\//.exec(textOf(root.info.schema)) ?? []
  return {
    detectedFormat: 'Postman Collection',
    documentTitle: textOf(root.info.name),
    version,
    serverUrl: commonServer(operations),
    categories,
    operations,
    warnings: reading.warnings,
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
  readonly #variables: Variables

  constructor(variables: Variables) {
    this.#variables = variables
  }

  read({ path, auth, item, request }: FoundRequest): ImportedOperation[] {
    const { serverUrl, endpoint, pathParameters, queryParameters } = readAddress(
      request.url,
      this.#variables,
    )
    const name = textOf(request.method).toUpperCase() || 'GET'
    const place = `${name} ${endpoint}`
    const method = HTTP_METHODS.find((known) => known === name)
    if (!method) {
      this.warnings.add('method', place)
      return []
    }
    const credential = credentialOf(isObject(request.auth) ? request.auth : auth)
    const headers = activeRows(request.header).map(readHeader)
    if (credential?.place === 'header' && !hasKey(headers, credential.name)) {
      headers.push({ keyName: credential.name, valueExample: credential.value, description: '' })
    }
    const query =
      credential?.place === 'query' && !hasKey(queryParameters, credential.name)
        ? [{ ...EMPTY_PARAMETER, keyName: credential.name, exampleValue: credential.value }]
        : []
    const body = this.#noted(readRequestBody(request.body), place)
    const answers = answersTo(item)
    const responses = this.#responses(answers, place)
    const hasBody = responses.responseFields.length > 0 || responses.responseBodyRaw !== ''
    const said = describe(request) || describe(item)
    const content = fitted({
      title: withoutTextSecrets(textOf(item.name)) || place,
      description: hasBody ? withSuccessCode(said, textOf(successesOf(answers)[0]?.code)) : said,
      documentType: 'API',
      content: '',
      method,
      endpoint,
      pathParameters,
      queryParameters: numbered(
        withOptional([...queryParameters, ...query], objectOf(request.url).query, queryParameter),
      ),
      headers: withContentType(withOptional(headers, request.header, readHeader), body),
      ...requestPart(body),
      ...responses,
    })
    if (!content) this.warnings.add('tooLarge', place)
    return content ? [{ categoryPath: path, serverUrl, content }] : []
  }

  #responses(answers: readonly Value[], place: string): ReturnType<typeof responsePart> {
    const [success, further] = successesOf(answers)
    if (further) this.warnings.add('furtherSuccess', place)
    return responsePart(
      success ? this.#noted(readText(textOf(success.body)), place) : NO_BODY,
      answers
        .filter((response) => !isSuccess(response))
        .map((response) => ({
          statusCode: Number.isInteger(response.code) ? Number(response.code) : null,
          title: withoutTextSecrets(textOf(response.name)),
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

function readHeader(row: Value): Header {
  const keyName = textOf(row.key)
  const valueExample = withoutSecret(keyName, textOf(row.value))
  return { keyName, valueExample, description: describe(row) }
}

/** Some are only saved requests. Who types the one answer may leave its code open. */
function answersTo({ response }: Value): readonly Value[] {
  const saved = listOf(response).filter(isObject)
  const answers = saved.filter(({ code, body }) => code || body)
  const [only, another] = answers
  return only && !another && !only.code && !only.status ? [{ ...only, code: 200 }] : answers
}

/** The first one is shown, so one that has a body comes before those without. */
function successesOf(answers: readonly Value[]): readonly Value[] {
  return answers.filter(isSuccess).toSorted((one, other) => Number(!one.body) - Number(!other.body))
}

const isSuccess = ({ code }: Value) => typeof code === 'number' && code >= 200 && code < 300
