import type { Id } from '../../contract/api/common.ts'
import type { LiveStreamEvents } from '../../contract/api/notifications.ts'
import type { Mail } from './mail.ts'
import type { MainServices } from './services.ts'

export type WorkspaceEventName = Exclude<keyof LiveStreamEvents, 'notifications' | 'heartbeat'>

/** What leaves once a transaction is stored: plain data, since another process may have written it. */
export type Sending =
  | {
      readonly kind: 'EVENT'
      readonly userIds: readonly Id[]
      readonly name: WorkspaceEventName
      readonly data: LiveStreamEvents[WorkspaceEventName]
    }
  | { readonly kind: 'NOTIFICATIONS'; readonly userIds: ReadonlySet<Id> }
  | { readonly kind: 'OPERATOR_MAIL'; readonly mail: Omit<Mail, 'to'> }
  | { readonly kind: 'SESSION_ENDED'; readonly sessionId: string }
  | { readonly kind: 'USER_SIGNED_OUT'; readonly userId: Id }
  | { readonly kind: 'JOB_WAITS' }

/** Nobody waits for it, and what fails keeps nothing else from leaving. */
export function sendAll(services: MainServices, sendings: readonly Sending[]) {
  for (const sending of sendings) {
    Promise.resolve()
      .then(() => send(services, sending))
      .catch((error) => services.log('Not sent', error))
  }
}

function send(services: MainServices, sending: Sending): void | Promise<void> {
  const { hub, jobs } = services
  switch (sending.kind) {
    case 'EVENT':
      return hub.send(sending.userIds, sending.name, sending.data)
    case 'NOTIFICATIONS':
      return hub.sendNotifications(sending.userIds)
    case 'OPERATOR_MAIL':
      return mailOperator(services, sending.mail)
    case 'SESSION_ENDED':
      return hub.endSession(sending.sessionId)
    case 'USER_SIGNED_OUT':
      return hub.endUser(sending.userId)
    case 'JOB_WAITS':
      return jobs.wake()
  }
}

async function mailOperator(
  { mailer, keepMail, log, outside: { contactAddress } }: MainServices,
  mail: Omit<Mail, 'to'>,
) {
  if (contactAddress !== null) return mailer.send({ to: contactAddress, ...mail })
  log(`Mail for the operator: ${await keepMail({ to: 'operator', ...mail })}`)
}
