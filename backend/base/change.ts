import type { Id, Time } from '../../contract/api/common.ts'
import type { LiveStreamEvents } from '../../contract/api/notifications.ts'
import type { Reader, Usage, Writer } from './database.ts'
import type { Mail } from './mail.ts'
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
): Promise<Result> {
  const { result, send } = await transact(services, work, usage)
  send.leave(services)
  return result
}

/** One transaction, and what it wants to send. */
export function transact<Result>(
  { database, clock }: Services,
  work: (change: Change) => Result,
  usage?: Usage,
): Promise<{ readonly result: Result; readonly send: Outgoing }> {
  let send: Outgoing
  const stored = database.write((writer) => {
    send = new Outgoing(writer)
    return work({ database: writer, now: clock().toISOString(), send })
  }, usage)
  return stored.then((result) => ({ result, send }))
}

type Sending = (services: Services) => void | Promise<void>

type WorkspaceEventName = Exclude<keyof LiveStreamEvents, 'notifications' | 'heartbeat'>

/** Collects what goes out; it leaves only after the transaction was stored. */
export class Outgoing {
  readonly #database: Reader
  /** By what they say, so that equal ones leave once. */
  readonly #events = new Map<string, Sending>()
  readonly #notifiedIds = new Set<Id>()
  readonly #waiting: Sending[] = []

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
    this.#events.set(JSON.stringify([name, data, userIds]), ({ hub }) =>
      hub.send(userIds, name, data),
    )
  }

  /** The present list of notifications; also the sign that something received has changed. */
  notifications(userIds: readonly Id[]) {
    for (const userId of userIds) this.#notifiedIds.add(userId)
  }

  /** A mail whose failure changes nothing; where the answer tells of it, send it in `finish`. */
  mail(mail: Mail) {
    this.#waiting.push(({ mailer }) => mailer.send(mail))
  }

  /** To whoever runs the service; without an address, the terminal names a file in its place. */
  mailToOperator(mail: Omit<Mail, 'to'>) {
    this.#waiting.push(async ({ mailer, keepMail, log, outside: { contactAddress } }) => {
      if (contactAddress !== null) return await mailer.send({ to: contactAddress, ...mail })
      log(`Mail for the operator: ${await keepMail({ to: 'operator', ...mail })}`)
    })
  }

  after(work: Sending) {
    this.#waiting.push(work)
  }

  /** Adds what a further transaction wants to send. */
  takeOver(other: Outgoing) {
    for (const [key, event] of other.#events) this.#events.set(key, event)
    this.notifications([...other.#notifiedIds])
    this.#waiting.push(...other.#waiting)
  }

  /** The answer does not wait for mails. */
  leave(services: Services) {
    const notify: Sending = ({ hub }) => {
      if (this.#notifiedIds.size > 0) hub.sendNotifications(this.#notifiedIds)
    }
    for (const work of [...this.#events.values(), notify, ...this.#waiting]) {
      Promise.resolve()
        .then(() => work(services))
        .catch((error) => services.log('Not sent', error))
    }
  }
}

export function teamOf(database: Reader, workspaceId: Id): Id[] {
  return database.all<{ user_id: Id }>`
    SELECT user_id FROM members WHERE workspace_id = ${workspaceId} ORDER BY id`.map(
    (row) => row.user_id,
  )
}
