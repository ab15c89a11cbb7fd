import type { Id, Time } from '../../contract/api/common.ts'
import type { LiveStreamEvents } from '../../contract/api/notifications.ts'
import type { Usage, Writer } from './database.ts'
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
  let send: Outgoing | undefined
  const result = await services.database.write((database) => {
    send = new Outgoing(database)
    return work({ database, now: services.clock().toISOString(), send })
  }, usage)
  send?.leave(services)
  return result
}

type WorkspaceEventName = Exclude<keyof LiveStreamEvents, 'notifications' | 'heartbeat'>

/** Collects what goes out; it leaves only after the transaction was stored. */
export class Outgoing {
  readonly #database: Writer
  readonly #waiting: ((services: Services) => void | Promise<void>)[] = []

  constructor(database: Writer) {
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
    this.#waiting.push(({ hub }) => hub.send(userIds, name, data))
  }

  /** The present list of notifications; also the sign that something received has changed. */
  notifications(userIds: readonly Id[]) {
    this.#waiting.push(({ hub }) => hub.sendNotifications(new Set(userIds)))
  }

  /** A mail whose failure changes nothing; where the answer tells of it, send it in `finish`. */
  mail(mail: Mail) {
    this.#waiting.push(({ mailer }) => mailer.send(mail))
  }

  /** To whoever runs the service, if an address is set. */
  mailToOperator(mail: Omit<Mail, 'to'>) {
    this.#waiting.push(({ mailer, outside: { contactAddress } }) =>
      contactAddress === null ? undefined : mailer.send({ to: contactAddress, ...mail }),
    )
  }

  after(work: (services: Services) => void | Promise<void>) {
    this.#waiting.push(work)
  }

  /** The answer does not wait for mails. */
  leave(services: Services) {
    for (const work of this.#waiting) {
      Promise.resolve()
        .then(() => work(services))
        .catch((error) => services.log(`Not sent: ${error}`))
    }
  }
}

export function teamOf(database: Writer, workspaceId: Id): Id[] {
  return database.all<{ user_id: Id }>`
    SELECT user_id FROM members WHERE workspace_id = ${workspaceId} ORDER BY id`.map(
    (row) => row.user_id,
  )
}
