import { useCallback, useEffect, useMemo, useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type {
  Workspace,
  WorkspaceCreateBody,
  WorkspaceSettingsBody,
} from '../../../contract/api/workspaces.ts'
import {
  createWorkspace,
  listWorkspaces,
  resendPublicShareDomainRequest,
  updateWorkspaceSettings,
} from '../../core/api/workspaces.ts'
import { errorText } from '../../core/errorText.ts'
import { isApiReadCancelled } from '../../core/http/apiError.ts'
import { translate } from '../../core/language/translate.ts'
import { muted } from '../../core/message.ts'
import { pickDefaultWorkspace } from '../../core/workspaces/workspaceChoice.ts'
import { useReadableState } from '../useReadableState.ts'
import { listOwnWorkspaces } from './listOwnWorkspaces.ts'
import { useActionChannel } from './useActionChannel.ts'
import {
  readActiveWorkspaceId,
  readDefaultWorkspaceId,
  writeActiveWorkspaceId,
  writeDefaultWorkspaceId,
} from './workspaceMemory.ts'
import {
  NO_WORKSPACES,
  type WorkspaceSelection,
  withWorkspace,
  withWorkspaceList,
} from './workspaceSelection.ts'

const SHARE_DOMAIN_POLL_MS = 30_000

export type Workspaces = ReturnType<typeof useWorkspaces>

interface UserSelection extends WorkspaceSelection {
  /** Whose list it is; nobody's until the first one has arrived. */
  readonly userId: number | null
}

/** The user's workspaces, the active one among them, and the actions that change the list. */
export function useWorkspaces(user: CurrentUser | null) {
  const userId = user?.id ?? null
  const selection = useReadableState<UserSelection>({ ...NO_WORKSPACES, userId: null })
  const { read, update } = selection
  const [isLoading, setIsLoading] = useState(true)
  const [error, setError] = useState('')
  const [reloadCount, setReloadCount] = useState(0)
  const reload = useCallback(() => setReloadCount((count) => count + 1), [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a request to reload is a change
  useEffect(() => {
    setError('')
    if (!user) {
      setIsLoading(false)
      return
    }
    const run = new AbortController()
    setIsLoading(true)
    listOwnWorkspaces(user.id, run.signal)
      .then((list) => {
        if (run.signal.aborted) return
        update((current) => ({
          userId: user.id,
          ...withWorkspaceList(current.userId === user.id ? current : remembered(user, list), list),
        }))
      })
      .catch((failure: unknown) => {
        if (run.signal.aborted || isApiReadCancelled(failure)) return
        setError(errorText(failure, translate('워크스페이스를 불러오지 못했습니다.')))
      })
      .finally(() => {
        if (!run.signal.aborted) setIsLoading(false)
      })
    return () => run.abort()
  }, [user, reloadCount, update])

  // Another user's list is never shown, not even until the own one arrives.
  const own = selection.value.userId === userId ? selection.value : NO_WORKSPACES
  const { activeId, defaultId, workspaces } = own
  const hasOwnList = userId !== null && own !== NO_WORKSPACES
  useEffect(() => {
    if (!hasOwnList) return
    writeActiveWorkspaceId(userId, activeId)
    writeDefaultWorkspaceId(userId, defaultId)
  }, [hasOwnList, userId, activeId, defaultId])

  /** Changes the list of this user; what arrives after another one signed in is dropped. */
  const change = useCallback(
    (next: (current: WorkspaceSelection) => WorkspaceSelection) =>
      update((current) =>
        current.userId === userId ? { userId: current.userId, ...next(current) } : current,
      ),
    [update, userId],
  )

  const awaitsShareDomain = workspaces.some(
    (workspace) => workspace.publicShareDomain && !workspace.publicShareDomainActive,
  )
  useEffect(() => {
    if (!awaitsShareDomain) return
    const timer = setInterval(() => {
      listWorkspaces()
        .then((list) => change((current) => withWorkspaceList(current, list)))
        .catch(() => {
          // The next round asks again.
        })
    }, SHARE_DOMAIN_POLL_MS)
    return () => clearInterval(timer)
  }, [awaitsShareDomain, change])

  /** Makes a workspace active. One that is not listed may have been joined just now: ask once. */
  const select = useCallback(
    async (workspaceId: number): Promise<boolean> => {
      if (userId !== null && read().userId !== userId) {
        // The first list is still on its way and opens what is remembered.
        writeActiveWorkspaceId(userId, workspaceId)
        return true
      }
      const isListed = () => read().workspaces.some(({ id }) => id === workspaceId)
      if (!isListed()) {
        const list = await listWorkspaces().catch(() => null)
        if (list) change((current) => withWorkspaceList(current, list))
      }
      if (!isListed()) return false
      change((current) => ({ ...current, activeId: workspaceId }))
      return true
    },
    [userId, read, change],
  )

  /** The user has left the workspace; the list follows at once and is then read again. */
  const drop = (workspaceId: number) => {
    change((current) =>
      withWorkspaceList(
        current,
        current.workspaces.filter(({ id }) => id !== workspaceId),
      ),
    )
    reload()
  }

  const activeWorkspace = workspaces.find(({ id }) => id === activeId) ?? null
  const names = useMemo(() => new Map(workspaces.map(({ id, name }) => [id, name])), [workspaces])
  const settings = useSettingsActions(activeWorkspace?.id ?? null, (workspace) =>
    change((current) => ({
      ...current,
      workspaces: withWorkspace(current.workspaces, workspace),
    })),
  )
  const creation = useCreation(setError, (workspace) =>
    change((current) =>
      withWorkspaceList(current, withWorkspace(current.workspaces, workspace), workspace.id),
    ),
  )

  return {
    workspaces,
    activeWorkspace,
    defaultWorkspaceId: defaultId,
    workspaceNameById: names,
    error,
    isLoading,
    /** A demo user waits for the first workspace behind a page of its own. */
    shouldShowDemoBootScreen: Boolean(user?.demoMode) && isLoading && activeWorkspace === null,
    reload,
    drop,
    select,
    setDefault: (workspaceId: number | null) =>
      change((current) => ({ ...current, defaultId: workspaceId })),
    ...creation,
    ...settings,
  }
}

function useCreation(setError: (text: string) => void, onCreated: (workspace: Workspace) => void) {
  const [isCreating, setIsCreating] = useState(false)
  const create = async (record: WorkspaceCreateBody): Promise<boolean> => {
    setIsCreating(true)
    setError('')
    try {
      onCreated(await createWorkspace(record))
      return true
    } catch (failure) {
      setError(errorText(failure, translate('워크스페이스를 생성하지 못했습니다.')))
      return false
    } finally {
      setIsCreating(false)
    }
  }
  return { isCreating, create }
}

function useSettingsActions(workspaceId: number | null, onSaved: (workspace: Workspace) => void) {
  const channel = useActionChannel<'save' | 'resend'>(workspaceId)
  return {
    isSavingSettings: channel.running === 'save',
    isResendingDomainRequest: channel.running === 'resend',
    settingsMessage: channel.message,
    saveSettings: async (settings: WorkspaceSettingsBody) => {
      if (workspaceId === null) return false
      return channel.run(
        'save',
        async () => {
          onSaved(await updateWorkspaceSettings(workspaceId, settings))
          return muted(translate('워크스페이스 설정을 저장했습니다.'))
        },
        translate('워크스페이스 설정을 저장하지 못했습니다.'),
      )
    },
    resendDomainRequest: async () => {
      if (workspaceId === null) return false
      return channel.run(
        'resend',
        async () => {
          onSaved(await resendPublicShareDomainRequest(workspaceId))
          return muted(translate('운영자 메일 재발송을 요청했습니다.'))
        },
        translate('운영자 메일 재발송을 요청하지 못했습니다.'),
      )
    },
  }
}

/** What was open last time; a demo user always begins in the demo's own workspace. */
function remembered(user: CurrentUser, workspaces: readonly Workspace[]): WorkspaceSelection {
  const demoId = user.demoMode ? (pickDefaultWorkspace(workspaces)?.id ?? null) : null
  return {
    workspaces,
    activeId: demoId ?? readActiveWorkspaceId(user.id),
    defaultId: demoId ?? readDefaultWorkspaceId(user.id),
  }
}
