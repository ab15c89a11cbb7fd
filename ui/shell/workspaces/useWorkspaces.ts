import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Workspace, WorkspaceCreateBody } from '../../../contract/api/workspaces.ts'
import { createWorkspace } from '../../core/api/workspaces.ts'
import { showAlert } from '../../core/dialogs/decisionQueue.ts'
import { errorText } from '../../core/errorText.ts'
import { isOwnDeletion } from '../../core/events/ownDeletions.ts'
import { isApiReadCancelled } from '../../core/http/apiError.ts'
import { translate } from '../../core/language/translate.ts'
import { NO_MESSAGE } from '../../core/message.ts'
import type { FrameOffer } from '../../core/screens/frameOffer.ts'
import { useActionChannel } from '../../core/state/useActionChannel.ts'
import { type Owned, useOwnedState } from '../../core/state/useOwnedState.ts'
import { useReadableState } from '../../core/state/useReadableState.ts'
import { pickDefaultWorkspace } from '../../core/workspaces/workspaceChoice.ts'
import { listOwnWorkspaces } from './listOwnWorkspaces.ts'
import { useWorkspaceSettings } from './useWorkspaceSettings.ts'
import {
  readActiveWorkspaceId,
  readDefaultWorkspaceId,
  writeActiveWorkspaceId,
  writeDefaultWorkspaceId,
} from './workspaceMemory.ts'
import {
  shownWorkspace,
  type WorkspaceSelection,
  withWorkspace,
  withWorkspaceList,
} from './workspaceSelection.ts'

const SHARE_DOMAIN_POLL_MS = 30_000
const NONE: readonly Workspace[] = []

/** The user's workspaces, the active one among them, and the actions that change the list. */
export function useWorkspaces(user: CurrentUser | null, hasUnsavedWork: () => boolean) {
  const userId = user?.id ?? null
  /** Null until the first list has arrived. */
  const selection = useOwnedState(
    useReadableState<Owned<WorkspaceSelection | null>>({ owner: null, value: null }),
    userId === null ? null : String(userId),
    null,
    () => null,
  )
  const { read, update } = selection
  const [isReading, setIsReading] = useState(true)
  /** Stays until a reading succeeds. */
  const [error, setError] = useState('')
  const [reloadCount, setReloadCount] = useState(0)
  const reload = useCallback(() => setReloadCount((count) => count + 1), [])

  const change = useCallback(
    (next: (current: WorkspaceSelection) => WorkspaceSelection) =>
      update((current) => current && next(current)),
    [update],
  )

  const reads = useRef({ begun: 0, shown: 0 })
  const readList = useCallback(
    async (signal?: AbortSignal) => {
      if (!user) return
      const own = reads.current
      own.begun += 1
      const number = own.begun
      const { workspaces, created } = await listOwnWorkspaces(user.id, signal)
      // The answer to a later read knows more.
      if (signal?.aborted || own !== reads.current || number < own.shown) return
      own.shown = number
      setError('')
      const former = read()
      update((current) => {
        const before = current ?? remembered(user, workspaces)
        const defaultId = created?.id ?? before.defaultId
        return withWorkspaceList({ ...before, defaultId }, workspaces, hasUnsavedWork())
      })
      tellLoss(former && shownWorkspace(former), read())
    },
    [user, read, update, hasUnsavedWork],
  )

  /** Without a sign, also of a failure, and without ending a read that is under way. */
  const recheck = useCallback(() => readList().catch(() => undefined), [readList])

  // biome-ignore lint/correctness/useExhaustiveDependencies: what was read for another user doesn't count
  useEffect(() => {
    reads.current = { begun: 0, shown: 0 }
  }, [userId])
  // biome-ignore lint/correctness/useExhaustiveDependencies: who signs in, perhaps again, starts without one
  useEffect(() => setError(''), [user])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a request to reload is a change
  useEffect(() => {
    const run = new AbortController()
    const { shown } = reads.current
    setIsReading(true)
    readList(run.signal)
      .catch((failure: unknown) => {
        if (run.signal.aborted || isApiReadCancelled(failure)) return
        // Another reading has brought the list meanwhile.
        if (reads.current.shown > shown) return
        setError(errorText(failure, translate('워크스페이스를 불러오지 못했습니다.')))
      })
      .finally(() => {
        if (!run.signal.aborted) setIsReading(false)
      })
    return () => run.abort()
  }, [readList, reloadCount])

  const workspaces = selection.value?.workspaces ?? NONE
  const activeId = selection.value?.activeId ?? null
  const defaultId = selection.value?.defaultId ?? null
  const hasList = selection.value !== null
  useEffect(() => {
    if (userId === null || !hasList) return
    writeActiveWorkspaceId(userId, activeId)
    writeDefaultWorkspaceId(userId, defaultId)
  }, [userId, hasList, activeId, defaultId])

  const awaitsShareDomain = workspaces.some(
    (workspace) => workspace.publicShareDomain && !workspace.publicShareDomainActive,
  )
  useEffect(() => {
    if (!awaitsShareDomain) return
    const timer = setInterval(() => void recheck(), SHARE_DOMAIN_POLL_MS)
    return () => clearInterval(timer)
  }, [awaitsShareDomain, recheck])

  /** Makes a workspace active. One that is not listed may have been joined just now: ask once. */
  const select = useCallback(
    async (workspaceId: number): Promise<boolean> => {
      const isListed = () => read()?.workspaces.some(({ id }) => id === workspaceId) === true
      if (!isListed()) await recheck()
      if (!isListed()) return false
      change((current) => ({ ...current, activeId: workspaceId, lost: null }))
      return true
    },
    [read, recheck, change],
  )

  const creation = useActionChannel<'create'>(userId)
  const create = (record: WorkspaceCreateBody): Promise<boolean> => {
    const run = async () => {
      const workspace = await createWorkspace(record)
      change((current) => withWorkspace(current, workspace))
      await select(workspace.id)
      return NO_MESSAGE
    }
    return creation.run('create', run, translate('워크스페이스를 생성하지 못했습니다.'))
  }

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

  const activeWorkspace = selection.value && shownWorkspace(selection.value)
  const names = useMemo(() => new Map(workspaces.map(({ id, name }) => [id, name])), [workspaces])
  const settings = useWorkspaceSettings(activeWorkspace?.id ?? null, (workspace) =>
    change((current) => withWorkspace(current, workspace)),
  )

  return {
    workspaces,
    activeWorkspace,
    /** The active one is no longer the user's, and stays only for the unsaved work in it. */
    isActiveLost: Boolean(selection.value?.lost),
    defaultWorkspaceId: defaultId,
    workspaceNameById: names,
    error,
    isReading,
    /** How far the first list is; without one the user may still have workspaces. */
    list: listProgress(hasList, error),
    creation,
    /** A demo user waits for the first workspace behind a page of its own. */
    shouldShowDemoBootScreen: user?.demoMode === true && isReading && activeWorkspace === null,
    settings,
    reload,
    recheck,
    select,
    create,
    drop,
    /** For whoever signs out: the next sign-in opens the default workspace, if there is one. */
    beginWithDefault: () => {
      if (userId !== null && defaultId !== null) writeActiveWorkspaceId(userId, defaultId)
    },
    setDefault: (workspaceId: number | null) =>
      change((current) => ({ ...current, defaultId: workspaceId })),
  }
}

function listProgress(hasList: boolean, error: string): FrameOffer['workspaceList'] {
  if (hasList) return 'known'
  return error ? 'failed' : 'awaited'
}

/** For a workspace that was open and went without its user's doing. */
function tellLoss(former: Workspace | null, now: WorkspaceSelection | null): void {
  const isOpen = former !== null && now !== null && shownWorkspace(now)?.id === former.id
  if (!former || isOpen || isOwnDeletion(`workspace:${former.id}`)) return
  void showAlert(
    translate('워크스페이스 "{0}"가 삭제되었거나 더 이상 멤버가 아닙니다.', { 0: former.name }),
  )
}

/** What was open last time; a demo user always begins in the demo's own workspace. */
function remembered(user: CurrentUser, workspaces: readonly Workspace[]): WorkspaceSelection {
  const demoId = user.demoMode ? (pickDefaultWorkspace(workspaces)?.id ?? null) : null
  return {
    workspaces,
    activeId: demoId ?? readActiveWorkspaceId(user.id),
    defaultId: demoId ?? readDefaultWorkspaceId(user.id),
    lost: null,
  }
}
