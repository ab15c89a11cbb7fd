import { Failure } from '../base/errors.ts'
import { LARGEST_BODY } from '../http/body.ts'
import { type ImportedFile, toImportedFile } from '../imports/file.ts'
import { analyseOpenApi, findOperations } from '../imports/openapi/analyse.ts'
import { type Identified, operationKey } from '../imports/operationKeys.ts'
import { readJsonOrYaml } from '../imports/source.ts'
import { isObject, member } from '../imports/values.ts'
import { gitFailure } from './failures.ts'
import type { Repository, TreeFile } from './repositories.ts'

/** What an OpenAPI text says, each operation once. */
export interface Specification extends Pick<ImportedFile, 'origin' | 'serverUrl' | 'operations'> {
  readonly text: string
}

/** Of which no more is known than what callers send. */
export interface DescribedOperation {
  readonly content: Identified
}

export async function readSpecificationAt(
  repository: Repository,
  commitSha: string,
  path: string,
): Promise<Specification> {
  const file = await findFile(repository, commitSha, path)
  if (!file) throw gitFailure('GIT_OPENAPI_FILE_UNAVAILABLE')
  const [size = 0] = await repository.sizes([file.objectId])
  if (size > LARGEST_BODY.large) throw gitFailure('FILE_TOO_LARGE')
  const [text = ''] = await repository.read([file.objectId])
  return readSpecification(text, false)
}

/** Null when the branch was rewritten and Git has thrown the commit away, or when that lacks the file. */
export async function readEarlierText(
  repository: Repository,
  commitSha: string,
  path: string,
): Promise<string | null> {
  const file = (await repository.has(commitSha)) && (await findFile(repository, commitSha, path))
  const [text = null] = file ? await repository.read([file.objectId]) : []
  return text
}

/** Nothing when the earlier text can't be read any more. */
export function findEarlierOperations(
  earlierText: string,
  { text, operations }: Specification,
): readonly DescribedOperation[] {
  if (earlierText === text) return operations
  // What is known of the new text shows whether the outline says enough.
  const isEnough = findInOutline(text)?.length === operations.length
  return (isEnough && findInOutline(earlierText)) || findDescribed(earlierText) || []
}

function findDescribed(text: string): readonly DescribedOperation[] | null {
  try {
    // Texts with repeated keys are refused today, but earlier versions applied them.
    const root = readJsonOrYaml(text, { allowsRepeatedKeys: true })
    return findOperations(root).map((content) => ({ content }))
  } catch {
    return null
  }
}

/** Nearly all of the time that a large YAML file takes goes into the lines below its methods. */
function findInOutline(text: string): readonly DescribedOperation[] | null {
  const [, indentation] = /^( +)(?:get|post|put|patch|delete):/m.exec(text) ?? []
  if (indentation === undefined) return null
  return findDescribed(text.replace(new RegExp(`^${indentation} .*\\n?`, 'gm'), ''))
}

async function findFile(
  repository: Repository,
  commitSha: string,
  path: string,
): Promise<TreeFile | undefined> {
  return (await repository.files(commitSha)).find((file) => file.path === path)
}

/** What an analysis says of the team's own code, as far as it was asked for. */
export function readAnalysedCode(text: string, pathPrefix: string | null): Specification {
  const specification = readSpecification(text, true)
  if (pathPrefix === null) return specification
  const operations = specification.operations.filter(({ content }) =>
    `${content.endpoint}/`.startsWith(`${pathPrefix}/`),
  )
  return { ...specification, operations }
}

/** Stricter than an import, whose warnings somebody reads: here a part that is left out would be deleted. */
function readSpecification(text: string, isOwnCode: boolean): Specification {
  const { origin, serverUrl, operations, warnings } = analyse(text, isOwnCode)
  const kinds = warnings.kinds()
  if (kinds.includes('outerReference')) throw gitFailure('OUTER_REFERENCE')
  if (kinds.includes('tooLarge')) throw gitFailure('FILE_TOO_LARGE')
  const byKey = new Map(operations.map((operation) => [operationKey(operation.content), operation]))
  return { text, origin, serverUrl, operations: [...byKey.values()] }
}

/** Nothing slow is left for the write, during which others wait. */
export function readyToStore(specification: Specification): Specification {
  for (const { stored } of specification.operations) stored()
  return specification
}

function analyse(text: string, isOwnCode: boolean): ImportedFile {
  try {
    const root = readJsonOrYaml(text, { refusal: gitFailure })
    if (isObject(member(root, 'paths'))) return toImportedFile(analyseOpenApi(root), '', isOwnCode)
  } catch (error) {
    if (error instanceof Failure && error.code === 'GIT_OPENAPI_INVALID') throw error
    if (error instanceof Failure && error.code === 'TOO_LARGE') throw gitFailure('FILE_TOO_LARGE')
    if (error instanceof Failure && error.code === 'IMPORT_TOO_MANY') {
      throw new Failure(422, 'GIT_OPENAPI_INVALID', error.message)
    }
  }
  throw gitFailure('GIT_OPENAPI_INVALID')
}
