import type { Category } from '../../../../contract/api/categories.ts'
import type { Id } from '../../../../contract/api/common.ts'
import type {
  GitBranch,
  GitConnectRequest,
  GitConnectSource,
  GitDocumentSource,
  GitRepositoryAuthorization,
  GitSyncConnection,
  LocalAiProviderId,
} from '../../../../contract/api/git.ts'
import { compareInKorean } from '../../../core/display/koreanOrder.ts'
import { categoryPathNames } from '../../../model/categoryTree.ts'
import { isWorking, splitRepositoryPath } from '../connectionFacts.ts'
import type { GitErrorDescription } from './failures.ts'

export interface ConnectForm {
  readonly address: string
  /** With one, the panel shows its second step. */
  readonly repository: GitRepositoryAuthorization | null
  readonly preferredBranch: string | null
  /** Null until the user picks or types one; `branchNameOf` gives what holds. */
  readonly branchName: string | null
  readonly source: GitDocumentSource
  readonly openapiPath: string
  readonly sourcePath: string
  readonly apiPathPrefix: string
  readonly aiProvider: LocalAiProviderId
  readonly categoryMode: 'new' | 'existing'
  /** Null until the user types one; `categoryNameOf` gives what holds. */
  readonly categoryName: string | null
  readonly categoryId: Id | null
  readonly failure: GitErrorDescription | null
  /** Nothing came of the form: if the branch is connected by now, it is so with other settings. */
  readonly isRefused: boolean
  /** Whether somebody has gone on in the form since the failure. */
  readonly isEdited: boolean
}

export interface CategoryOption extends Category {
  readonly path: string
  /** Another branch writes to it. */
  readonly connected: boolean
}

export const CATEGORY_NAME_LIMIT = 120

export const EMPTY_FORM: ConnectForm = {
  address: '',
  repository: null,
  preferredBranch: null,
  branchName: null,
  source: 'OPENAPI',
  openapiPath: 'openapi.yaml',
  sourcePath: 'src',
  apiPathPrefix: '',
  aiProvider: 'codex',
  categoryMode: 'new',
  categoryName: null,
  categoryId: null,
  failure: null,
  isRefused: false,
  isEdited: false,
}

/** What the user has typed or picked. All else follows from the branch; so does again what is set to undefined. */
export type ConnectEdits = Partial<ConnectForm>

/** A failure goes with the edit that may mend it. */
export function changeForm(edits: ConnectEdits, edit: ConnectEdits): ConnectEdits {
  const mending = ['address', 'repository', 'branchName', 'source', edits.failure?.field]
  const mayMend = Object.keys(edit).some((key) => mending.includes(key))
  return { ...edits, ...(mayMend && { failure: null }), isEdited: !edit.failure, ...edit }
}

export function choiceOf(
  repository: GitRepositoryAuthorization,
  preferredBranch: string | null = null,
): ConnectEdits {
  return {
    repository,
    address: repository.repositoryUrl,
    preferredBranch,
    branchName: undefined,
    categoryMode: undefined,
    categoryName: undefined,
    categoryId: undefined,
  }
}

/** With which the panel opens for a connection that is set up again. */
export function choiceOfConnection(
  { repositoryPath, repositoryUrl, branchName }: GitSyncConnection,
  repositories: readonly GitRepositoryAuthorization[],
): ConnectEdits {
  const repository = repositories.find((one) => one.repositoryPath === repositoryPath)
  return repository
    ? choiceOf(repository, branchName)
    : { address: repositoryUrl ?? '', preferredBranch: branchName }
}

/** A branch that is set up again begins with what its connection had. */
export function formOf(
  edits: ConnectEdits,
  earlier: GitSyncConnection | undefined,
  savedProvider: LocalAiProviderId | null,
): ConnectForm {
  return {
    ...EMPTY_FORM,
    ...(savedProvider && { aiProvider: savedProvider }),
    ...(earlier && !isWorking(earlier) && formOfConnection(earlier)),
    ...Object.fromEntries(Object.entries(edits).filter(([, value]) => value !== undefined)),
  }
}

function formOfConnection(connection: GitSyncConnection): ConnectEdits {
  const { documentSource, openapiPath, sourcePath, apiPathPrefix, aiProvider } = connection
  return {
    source: documentSource ?? EMPTY_FORM.source,
    openapiPath: openapiPath ?? EMPTY_FORM.openapiPath,
    sourcePath: sourcePath ?? EMPTY_FORM.sourcePath,
    apiPathPrefix: apiPathPrefix ?? '',
    ...(aiProvider && { aiProvider }),
    ...(connection.categoryName && { categoryMode: 'existing', categoryId: connection.categoryId }),
  }
}

export function branchNameOf(edits: ConnectEdits, branches: readonly GitBranch[]): string {
  const usual = [edits.preferredBranch, 'main', 'master'].find((wanted) =>
    branches.some(({ name }) => name === wanted),
  )
  return edits.branchName ?? usual ?? branches[0]?.name ?? ''
}

export function categoryNameOf(form: ConnectForm, branchName: string): string {
  return (
    form.categoryName ?? defaultGitCategoryName(form.repository?.repositoryPath ?? '', branchName)
  )
}

function defaultGitCategoryName(repositoryPath: string, branchName: string): string {
  // The folder of a local repository ends so.
  const name = splitRepositoryPath(repositoryPath).name.replace(/(?<=.)\.git$/, '')
  return (branchName ? `${name} · ${branchName}` : name).slice(0, CATEGORY_NAME_LIMIT)
}

/** A branch that is set up again may go on in the category that it had. */
export function listCategoryOptions(
  categories: readonly Category[],
  connections: readonly GitSyncConnection[],
  own?: GitSyncConnection,
): CategoryOption[] {
  const others = connections.filter((one) => one !== own || isWorking(one))
  const connectedIds = new Set(others.map(({ categoryId }) => categoryId))
  return categories
    .map((category) => ({
      ...category,
      path: categoryPathNames(categories, category.id).join(' / '),
      connected: connectedIds.has(category.id),
    }))
    .sort((one, other) => compareInKorean(one.path, other.path))
}

/** Null while something is missing. */
export function toConnectRequest(
  form: ConnectForm,
  branchName: string,
  category: CategoryOption | undefined,
): GitConnectRequest | null {
  const source = sourceOf(form)
  const target = targetOf(form, branchName, category)
  if (!form.repository || !branchName.trim() || !source || !target) return null
  return {
    authorizationId: form.repository.id,
    branchName: branchName.trim(),
    ...source,
    ...target,
  }
}

function sourceOf(form: ConnectForm): GitConnectSource | null {
  if (form.source === 'OPENAPI') {
    const openapiPath = form.openapiPath.trim()
    return openapiPath ? { openapiPath } : null
  }
  const sourcePath = form.sourcePath.trim()
  if (!sourcePath) return null
  return {
    documentSource: form.source,
    sourcePath,
    aiProvider: form.aiProvider,
    apiPathPrefix: form.apiPathPrefix.trim() || undefined,
  }
}

function targetOf(form: ConnectForm, branchName: string, category: CategoryOption | undefined) {
  if (form.categoryMode === 'existing') {
    return category && !category.connected ? { targetCategoryId: category.id } : null
  }
  const categoryName = categoryNameOf(form, branchName).trim()
  return categoryName ? { categoryName } : null
}
