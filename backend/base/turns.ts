import { setImmediate } from 'node:timers/promises'
import { Queues } from './queues.ts'
import type { Incoming, Route } from './route.ts'
import { findSession } from './sessions.ts'

/**
 * Each caller begins one read in a round of the main thread. Whoever sends forty reads of a huge
 * document at once then keeps the others waiting for a few of them, not for all.
 */
export class ReadingTurns {
  readonly #queues = new Queues()

  inTurn(route: Route): Route {
    const answer = async (incoming: Incoming) => {
      await this.#wait(incoming)
      // Nobody would read the answer, or ever close a stream of events.
      return incoming.gone().aborted ? new Response(null, { status: 204 }) : route.answer(incoming)
    }
    return { ...route, answer }
  }

  #wait({ services, headers, address }: Incoming): Promise<void> {
    const now = services.clock().toISOString()
    const session = findSession(services.database.reader, headers.get('cookie'), now)
    return this.#queues.run(session ? `user ${session.user.id}` : address, () => setImmediate())
  }
}
