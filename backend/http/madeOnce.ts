import type { Reader } from '../database/database.ts'
import { FEWEST_BYTES, type SharedJson, toJson } from './compression.ts'

const MOST_HELD_BYTES = 64 * 1024 * 1024

/** Everything that the answer may depend on: neither who asks, nor when. */
interface Asked<Parameters, Query> {
  readonly database: Reader
  readonly parameters: Parameters
  readonly query: Query
}

/** What its JSON tells apart. */
type Plain = Readonly<Record<string, string | number | boolean | null | undefined>>

/** Tells apart lists that are asked for with the same parameters. */
let lastList = 0

/**
 * For a long list that all who may read it see alike, in place of the function that answers: when somebody
 * saves, the windows of the whole team ask for it at once. One of them has it made, until anything is stored.
 */
export function madeOnce<
  Parameters extends Plain,
  Query extends Plain,
  List extends readonly object[] | Buffer,
>(make: (asked: Asked<Parameters, Query>) => List) {
  lastList += 1
  const list = lastList
  return ({
    database,
    parameters,
    query,
  }: Asked<Parameters, Query> & {
    /** Only a `GET`: what a write sees may still be undone. */
    readonly send?: never
  }): List | SharedJson => {
    const answers = answersOf.get(database) ?? new KeptAnswers(database)
    answersOf.set(database, answers)
    const key = JSON.stringify([list, parameters, query])
    return answers.read(key, () => toJson(make({ database, parameters, query })))
  }
}

/** By the connection that read them, which alone can tell whether they still hold. */
const answersOf = new WeakMap<Reader, KeptAnswers>()

class KeptAnswers {
  readonly #database: Reader
  readonly #answers = new Map<string, SharedJson>()
  #moment = 0

  constructor(database: Reader) {
    this.#database = database
  }

  read(key: string, make: () => SharedJson): SharedJson {
    if (this.#answers.has(key)) this.#forgetOlder()
    const known = this.#answers.get(key)
    if (known) return known
    const answer = make()
    // A short one is made as fast as it is found, and many of them would hold more than they count.
    if (answer.byteLength < FEWEST_BYTES) return answer
    this.#forgetOlder()
    this.#keep(key, answer)
    return answer
  }

  #forgetOlder() {
    // The one number grows when another connection has stored something, the other when this one has.
    const moment = this.#database
      .count`SELECT data_version + total_changes() FROM pragma_data_version`
    if (moment !== this.#moment) this.#answers.clear()
    this.#moment = moment
  }

  #keep(key: string, answer: SharedJson) {
    this.#answers.set(key, answer)
    let held = 0
    for (const { heldBytes } of this.#answers.values()) held += heldBytes
    for (const [oldest, { heldBytes }] of this.#answers) {
      if (held <= MOST_HELD_BYTES) break
      this.#answers.delete(oldest)
      held -= heldBytes
    }
  }
}
