import type { Id, Time } from '../../contract/api/common.ts'
import type { LiveStreamEvents } from '../../contract/api/notifications.ts'
import type { Reader, Usage, Writer } from '../database/database.ts'
import type { Mail } from './mail.ts'
import type { Sending, WorkspaceEventName } from './sendings.ts'
import type { Services } from './services.ts'

/** What rules need to change something: they run inside the transaction of one request. */
export interface Change {
  readonly database: Writer
  /** When its turn came: whatever is stored later bears a later time. */
  readonly now: Time
  readonly send: Outgoing
}

/** One transaction. What it wants to send leaves when it is stored. */
export async function changeData<Result>(
  services: Services,
  work: (change: Change) => Result,
  usage?: Usage,
  answer?: (result: Result) => Promise<Response>,
): Promise<Result> {
  const { result, send } = await transact(services, work, usage, answer)
  services.send(send.sendings)
  return result
}

/** One transaction, and what it wants to send. `answer` is for a caller who waits for nothing else. */
export function transact<Result>(
  { database, clock, beforeStored }: Services,
  work: (change: Change) => Result,
  usage?: Usage,
  answer?: (result: Result) => Promise<Response>,
): Promise<{ readonly result: Result; readonly send: Outgoing }> {
  let send: Outgoing
  const stored = database.write(
    (writer) => {
      send = new Outgoing(writer)
      return work({ database: writer, now: clock().toISOString(), send })
    },
    usage,
    beforeStored && (async (result) => beforeStored(send.sendings, await answer?.(result))),
  )
  return stored.then((result) => ({ result, send }))
}

/** Collects what goes out. The main process sends it, and only once the transaction is stored. */
export class Outgoing {
  readonly #database: Reader
  /** By what they say, so that equal ones leave once. */
  readonly #events = new Map<string, Sending>()
  readonly #notifiedIds = new Set<Id>()
  readonly #others: Sending[] = []

  constructor(database: Reader) {
    this.#database = database
  }

  /** To all members that the workspace has now. */
  toTeam<Name extends WorkspaceEventName>(name: Name, data: LiveStreamEvents[Name]) {
    this.toUsers(teamOf(this.#database, data.workspaceId), name, data)
  }

  toUsers<Name extends WorkspaceEventName>(
    userIds: readonly Id[],
    name: Name,
    data: LiveStreamEvents[Name],
  ) {
    this.add([{ kind: 'EVENT', userIds, name, data }])
  }

  /** The present list of notifications; also the sign that something received has changed. */
  notifications(userIds: readonly Id[]) {
    this.add([{ kind: 'NOTIFICATIONS', userIds: new Set(userIds) }])
  }

  /** To whoever runs the service; without an address, the terminal names a file in its place. */
  mailToOperator(mail: Omit<Mail, 'to'>) {
    this.add([{ kind: 'OPERATOR_MAIL', mail }])
  }

  /** Closes the event stream of a window. */
  sessionEnded(sessionId: string) {
    this.add([{ kind: 'SESSION_ENDED', sessionId }])
  }

  /** Closes those of all windows that the user has open. */
  userSignedOut(userId: Id) {
    this.add([{ kind: 'USER_SIGNED_OUT', userId }])
  }

  jobWaits() {
    this.add([{ kind: 'JOB_WAITS' }])
  }

  /** Also what a further transaction wants to send. */
  add(sendings: readonly Sending[]) {
    for (const sending of sendings) {
      if (sending.kind === 'EVENT') this.#events.set(JSON.stringify(sending), sending)
      else if (sending.kind !== 'NOTIFICATIONS') this.#others.push(sending)
      else for (const userId of sending.userIds) this.#notifiedIds.add(userId)
    }
  }

  /** In the order in which it leaves. */
  get sendings(): readonly Sending[] {
    const userIds = this.#notifiedIds
    const notifications: Sending[] = userIds.size > 0 ? [{ kind: 'NOTIFICATIONS', userIds }] : []
    return [...this.#events.values(), ...notifications, ...this.#others]
  }
}

export function teamOf(database: Reader, workspaceId: Id): Id[] {
  return database.all<{ user_id: Id }>`
    SELECT user_id FROM members WHERE workspace_id = ${workspaceId} ORDER BY id`.map(
    (row) => row.user_id,
  )
}
