import type { Id } from '../../../../contract/api/common.ts'
import { hasSameMembers } from '../../../core/hasSameMembers.ts'
import type { EndpointRequestRecord, RequestEdit } from './records.ts'
import { createSecretKeeper } from './secrets.ts'
import { storedRequestsOf } from './storedRequests.ts'

export type RequestStore = Awaited<ReturnType<typeof openRequestStore>>

interface RequestState {
  /** The one that was added last comes first. */
  readonly requests: readonly EndpointRequestRecord[]
  readonly selectedId: string | null
  /** False after a write that was refused. */
  readonly isSaved: boolean
  /** Ids of requests with a secret that can't be encrypted, and so goes with the window. */
  readonly losingSecrets: readonly string[]
}

const TYPING_PAUSE_MS = 400

/** The one owner of a workspace's requests and of the selection. It saves them when typing pauses. */
export async function openRequestStore(userId: Id, workspaceId: Id) {
  const storage = storedRequestsOf(workspaceId)
  const secrets = createSecretKeeper(userId, workspaceId)
  const opened = await secrets.open(storage.readList())
  const { losingSecrets } = await secrets.sealAll(opened)
  const storedId = storage.readSelection()
  const listeners = new Set<() => void>()
  let state: RequestState = {
    requests: opened,
    selectedId: opened.some(({ id }) => id === storedId) ? storedId : null,
    isSaved: true,
    losingSecrets,
  }
  /** At first, too: what reading has put right is written back. */
  let needsWrite = true
  let pause: ReturnType<typeof setTimeout> | undefined

  return { read: () => state, subscribe, select, add, change, remove, flush }

  function subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  }

  /** An id that the list does not hold changes nothing, and answers false. */
  function select(id: string): boolean {
    if (!has(id)) return false
    setSelection(id)
    return true
  }

  /** Selects the request; one that the list holds already stays as it is. */
  function add(request: EndpointRequestRecord): void {
    if (!has(request.id)) setRequests([request, ...state.requests])
    setSelection(request.id)
  }

  function change(id: string, edit: RequestEdit): void {
    const updatedAt = new Date().toISOString()
    setRequests(
      state.requests.map((one) => (one.id === id ? { ...one, ...edit(one), updatedAt } : one)),
    )
  }

  function remove(id: string): void {
    setRequests(state.requests.filter((one) => one.id !== id))
    if (state.selectedId === id) setSelection(state.requests[0]?.id ?? null)
  }

  /** Writes at once what is not saved yet. */
  function flush(): void {
    clearTimeout(pause)
    pause = undefined
    if (!needsWrite) return
    const isSaved = storage.writeList(secrets.toStored(state.requests))
    storage.writeSelection(state.selectedId)
    needsWrite = !isSaved
    if (isSaved !== state.isSaved) publish({ isSaved })
    void writeAfter(sealAll())
  }

  async function sealAll(): Promise<boolean> {
    const { hasSealed, losingSecrets } = await secrets.sealAll(state.requests)
    if (!hasSameMembers(losingSecrets, state.losingSecrets)) publish({ losingSecrets })
    return hasSealed
  }

  /** The write before has gone out without what was being sealed. */
  async function writeAfter(sealing: Promise<boolean>): Promise<void> {
    const hasSealed = await sealing
    if (!hasSealed || pause !== undefined) return
    needsWrite = true
    flush()
  }

  function setRequests(requests: RequestState['requests']): void {
    publish({ requests })
    needsWrite = true
    clearTimeout(pause)
    pause = setTimeout(flush, TYPING_PAUSE_MS)
    void writeAfter(secrets.sealRows(requests))
  }

  function setSelection(selectedId: string | null): void {
    storage.writeSelection(selectedId)
    publish({ selectedId })
  }

  function has(id: string): boolean {
    return state.requests.some((one) => one.id === id)
  }

  function publish(changes: Partial<RequestState>): void {
    state = { ...state, ...changes }
    for (const listener of listeners) listener()
  }
}
