import { setImmediate as letOthersRun } from 'node:timers/promises'
import type { Reader, Usage } from '../database/database.ts'
import { type Change, Outgoing, transact } from './change.ts'
import { Failure } from './errors.ts'
import type { Services } from './services.ts'

/** With the time that storing takes, others wait about 50 ms. */
const WORK_MS = 30

/**
 * Works through a long list in many transactions, between which others write. `work` gets items until
 * its time is spent and has to take them all. What it sends leaves once, after the last portion.
 */
export type InPortions<Grant> = <Item, Result>(
  items: readonly Item[],
  work: (change: Change & Grant, portion: Iterable<Item>) => Result,
) => Promise<Portions<Result>>

interface Portions<Result> {
  /** One for each portion that was stored. */
  readonly results: readonly Result[]
  /** Why the rest was left undone: the caller lost the right on the way. */
  readonly refusal: Failure | null
}

export function portionsFor<Grant>(
  services: Services,
  admit: (database: Reader) => Grant,
  usage: Usage,
): InPortions<Grant> {
  return async <Item, Result>(
    items: readonly Item[],
    work: (change: Change & Grant, portion: Iterable<Item>) => Result,
  ) => {
    const left = items.toReversed()
    const results: Result[] = []
    const outgoing = new Outgoing(services.database.reader)
    try {
      while (left.length > 0) {
        const { result, send } = await transact(
          services,
          (change) => work({ ...admit(change.database), ...change }, takePortion(left)),
          usage,
        )
        results.push(result)
        outgoing.add(send.sendings)
        await letOthersRun()
      }
      return { results, refusal: null }
    } catch (error) {
      if (error instanceof Failure && results.length > 0) return { results, refusal: error }
      throw error
    } finally {
      services.send(outgoing.sendings)
    }
  }
}

function* takePortion<Item>(left: Item[]): Iterable<Item> {
  const end = performance.now() + WORK_MS
  do yield left.pop() as Item
  while (left.length > 0 && performance.now() < end)
}
