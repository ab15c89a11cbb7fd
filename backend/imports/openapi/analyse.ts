import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import { HTTP_METHODS } from '../../../contract/api/rows.ts'
import { Failure } from '../../base/errors.ts'
import {
  type Analysis,
  categoryName,
  fitted,
  type ImportedCategory,
  type ImportedOperation,
  MOST_OPERATIONS,
  SizeLimit,
} from '../analysis.ts'
import { importFailure } from '../failures.ts'
import { MOST_FIELDS } from '../fields.ts'
import type { Identified } from '../operationKeys.ts'
import { tidyPath } from '../parameters.ts'
import { isObject, listOf, objectOf, textOf, type Value } from '../values.ts'
import { Warnings } from '../warnings.ts'
import { type FoundOperation, OperationReader, placeOf } from './operation.ts'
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
    warnings: reading.warnings.texts(),
  }
}

function formatOf(root: Value): string {
  const openapi = textOf(root.openapi)
  if (/^3(\.|$)/.test(openapi)) return `OpenAPI ${openapi}`
  if (/^2(\.0)?$/.test(textOf(root.swagger))) return 'Swagger 2.0'
  throw importFailure('NOT_OPENAPI')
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

  constructor(root: Value, rowLimits: readonly number[]) {
    this.#root = root
    this.#references = new References(root, () => this.warnings.add('outerReference', this.#place))
    this.#schemas = rowLimits.map((mostRows) => new Schemas(this.#references, mostRows))
  }

  find(): FoundOperation[] {
    // Some files of OpenAPI 3.0 have them already, under the name of an extension.
    const { webhooks, 'x-webhooks': earlier } = this.#root
    for (const name of Object.keys({ ...objectOf(earlier), ...objectOf(webhooks) })) {
      this.warnings.add('webhook', name)
    }
    return Object.entries(objectOf(this.#root.paths)).flatMap(([path, entry]) => {
      if (!path.startsWith('/')) return []
      this.#place = path
      if (this.#references.leadsOut(entry)) this.unreadPaths.push(tidyPath(path))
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
    this.#place = placeOf(found)
    const tag = categoryName(textOf(listOf(found.operation.tags)[0]))
    const serverUrl = serverOfOperation(found.operation, found.item) ?? serverOfFile(this.#root)
    for (const schemas of this.#schemas) {
      const outerBefore = this.#references.outerCount
      const described = this.#content(found, schemas)
      this.#size.count(described)
      const content = fitted(described)
      if (!content) continue
      const operation = { categoryPath: tag ? [tag] : [], serverUrl, content }
      if (this.#references.outerCount === outerBefore) return [operation]
      const contentAfter = (last: DocumentBodyInput) =>
        fitted(this.#content(found, schemas, last)) ?? content
      return [{ ...operation, contentAfter }]
    }
    this.warnings.add('tooLarge', this.#place)
    return []
  }

  #content(found: FoundOperation, schemas: Schemas, last?: DocumentBodyInput): DocumentBodyInput {
    const file = { root: this.#root, references: this.#references, warnings: this.warnings }
    return new OperationReader(found, { ...file, schemas }, last).read()
  }
}
