import { useMemo, useReducer } from 'react'
import type { Category } from '../../../../contract/api/categories.ts'
import type { GitBranch, GitSyncConnection } from '../../../../contract/api/git.ts'
import { listCategories } from '../../../core/api/categories.ts'
import { getGitAutomationBranches } from '../../../core/api/git.ts'
import { useWorkspaceNews } from '../../../core/events/useWorkspaceNews.ts'
import { isPassingFailure } from '../../../core/http/apiError.ts'
import { useLingering } from '../../../core/state/useLingering.ts'
import { useLoaded } from '../../../core/state/useLoaded.ts'
import { useLocalAiProvider } from '../../agent/providerStore.ts'
import { useLocalAiTools } from '../../agent/useLocalAiTools.ts'
import { isConnectionOf, isWorking } from '../connectionFacts.ts'
import type { GitPage } from '../useGitPage.ts'
import { describeGitError } from './failures.ts'
import {
  branchNameOf,
  type ConnectEdits,
  changeForm,
  formOf,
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
  { workspaceId, isRunning }: GitPage,
  latestConnections: readonly GitSyncConnection[],
  filled: ConnectEdits,
) {
  const savedProvider = useLocalAiProvider()
  const [edits, change] = useReducer(changeForm, filled)
  const fail = (failure: unknown) =>
    change({ failure: describeGitError(failure), isRefused: !isPassingFailure(failure) })
  const { repository = null } = edits
  // What is being connected stays as it was sent.
  const connections = useLingering(latestConnections, isRunning('connect'))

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
  useWorkspaceNews('workflow', categories.reload)
  const aiTools = useLocalAiTools(false)

  const connectionOf = (name: string) =>
    connections.find(isConnectionOf(repository?.repositoryPath ?? '', name.trim()))
  const isConnected = (name: string) => {
    const connection = connectionOf(name)
    return connection !== undefined && isWorking(connection)
  }
  const usualBranch = branchNameOf(edits, branches.value)
  // Never another one by itself: a colleague may connect this one while the form is being filled in.
  const branchName = edits.branchName ?? (isConnected(usualBranch) ? '' : usualBranch)
  const earlier = connectionOf(branchName)
  const form = formOf(edits, earlier, savedProvider)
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
    branches,
    isConnected,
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
