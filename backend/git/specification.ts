import { Failure } from '../base/errors.ts'
import { LARGEST_BODY } from '../http/body.ts'
import { type ImportedFile, toImportedFile } from '../imports/file.ts'
import { analyseOpenApi } from '../imports/openapi/analyse.ts'
import { operationKey } from '../imports/operationKeys.ts'
import { readJsonOrYaml } from '../imports/source.ts'
import { isObject, member } from '../imports/values.ts'
import { hasWarning } from '../imports/warnings.ts'
import { gitFailure } from './failures.ts'
import type { Repository } from './repositories.ts'

/** What an OpenAPI text says, each operation once. */
export type Specification = Pick<ImportedFile, 'serverUrl' | 'operations'>

export async function readSpecificationAt(
  repository: Repository,
  commitSha: string,
  path: string,
): Promise<Specification> {
  const file = (await repository.files(commitSha)).find((one) => one.path === path)
  if (!file) throw gitFailure('GIT_OPENAPI_FILE_UNAVAILABLE')
  const [size = 0] = await repository.sizes([file.objectId])
  if (size > LARGEST_BODY.large) throw gitFailure('FILE_TOO_LARGE')
  const [text = ''] = await repository.read([file.objectId])
  return readSpecification(text)
}

/** Stricter than an import, whose warnings somebody reads: here a part that is left out would be deleted. */
export function readSpecification(text: string, pathPrefix: string | null = null): Specification {
  const { serverUrl, operations, warnings } = analyse(text)
  if (hasWarning(warnings, 'outerReference')) throw gitFailure('OUTER_REFERENCE')
  if (hasWarning(warnings, 'tooLarge')) throw gitFailure('FILE_TOO_LARGE')
  const wanted = operations.filter(
    ({ content }) => pathPrefix === null || `${content.endpoint}/`.startsWith(`${pathPrefix}/`),
  )
  const byKey = new Map(wanted.map((operation) => [operationKey(operation.content), operation]))
  return { serverUrl, operations: [...byKey.values()] }
}

/** Nothing slow is left for the write, during which others wait. */
export function readyToStore(specification: Specification): Specification {
  for (const { stored } of specification.operations) stored()
  return specification
}

function analyse(text: string): ImportedFile {
  try {
    const root = readJsonOrYaml(text, (line) => gitFailure('UNREADABLE_LINE', line))
    if (isObject(member(root, 'paths'))) return toImportedFile(analyseOpenApi(root), '', true)
  } catch (error) {
    if (error instanceof Failure && error.code === 'GIT_OPENAPI_INVALID') throw error
    if (error instanceof Failure && error.code === 'TOO_LARGE') throw gitFailure('FILE_TOO_LARGE')
    if (error instanceof Failure && error.code === 'IMPORT_TOO_MANY') {
      throw new Failure(422, 'GIT_OPENAPI_INVALID', error.message)
    }
  }
  throw gitFailure('GIT_OPENAPI_INVALID')
}
