import { useMemo, useReducer } from 'react'
import type { Category } from '../../../../contract/api/categories.ts'
import type { GitBranch, GitSyncConnection } from '../../../../contract/api/git.ts'
import { listCategories } from '../../../core/api/categories.ts'
import { getGitAutomationBranches } from '../../../core/api/git.ts'
import { useLoaded } from '../../../core/state/useLoaded.ts'
import { useLocalAiProvider } from '../../agent/providerStore.ts'
import { useLocalAiTools } from '../../agent/useLocalAiTools.ts'
import { isConnectionOf } from '../connectionFacts.ts'
import type { GitPage } from '../useGitPage.ts'
import { describeGitError } from './failures.ts'
import {
  branchNameOf,
  type ConnectForm,
  changeForm,
  EMPTY_FORM,
  listCategoryOptions,
  toConnectRequest,
} from './form.ts'

export type ConnectState = ReturnType<typeof useConnectForm>

/** What the parts of the panel get. */
export interface PanelProps {
  readonly page: GitPage
  readonly state: ConnectState
}

const NOTHING: readonly never[] = []

/** The form of the connect panel, with all that is read for it and follows from it. */
export function useConnectForm(
  { workspaceId }: GitPage,
  connections: readonly GitSyncConnection[],
  filled: Partial<ConnectForm>,
) {
  const savedProvider = useLocalAiProvider()
  const [form, change] = useReducer(changeForm, {
    ...EMPTY_FORM,
    aiProvider: savedProvider ?? EMPTY_FORM.aiProvider,
    ...filled,
  })
  const fail = (failure: unknown) => change({ failure: describeGitError(failure) })
  const { repository } = form

  const branches = useLoaded<readonly GitBranch[]>(
    repository && String(repository.id),
    async (signal) => {
      try {
        return repository
          ? (await getGitAutomationBranches(workspaceId, repository.id)).branches
          : []
      } catch (failure) {
        if (!signal.aborted) fail(failure)
        return []
      }
    },
    NOTHING,
  )
  const categories = useLoaded<readonly Category[]>(
    String(workspaceId),
    (signal) => listCategories(workspaceId, { signal }),
    NOTHING,
  )
  const aiTools = useLocalAiTools(false)

  const branchName = branchNameOf(form, branches.value)
  const earlier = repository
    ? connections.find(isConnectionOf(repository.repositoryPath, branchName.trim()))
    : undefined
  const categoryOptions = useMemo(
    () => listCategoryOptions(categories.value, connections, earlier),
    [categories.value, connections, earlier],
  )
  const category = categoryOptions.find(({ id }) => id === form.categoryId)
  const isAiReady = aiTools.agent?.id === form.aiProvider
  const mayConnect = form.source === 'OPENAPI' || isAiReady

  return {
    form,
    change,
    fail,
    connections,
    branches,
    branchName,
    earlier,
    categories,
    categoryOptions,
    category,
    aiTools,
    isAiReady,
    request: mayConnect ? toConnectRequest(form, branchName, category) : null,
  }
}
