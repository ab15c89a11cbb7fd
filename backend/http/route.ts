import { type ZodType, z } from 'zod'
import type { Time } from '../../contract/api/common.ts'
import type { AnswerOf, CallName, PathPartsOf, StandingFor } from '../../contract/calls.ts'
import { type Change, changeData } from '../base/change.ts'
import type { Departure } from '../base/departures.ts'
import { Failure } from '../base/errors.ts'
import { type InPortions, portionsFor } from '../base/portions.ts'
import type { MainServices, Services, Surroundings } from '../base/services.ts'
import { findSession, type Session } from '../base/sessions.ts'
import type { Caller } from '../base/turns.ts'
import type { Reader, Usage } from '../database/database.ts'
import type { Access } from './access.ts'
import { refuse } from './answer.ts'
import { type CallBody, LARGEST_BODY } from './body.ts'
import { customerOf } from './callerAddress.ts'
import { jsonResponse, type SharedJson, toJson } from './compression.ts'
import { checked } from './input.ts'
import { parseJson } from './json.ts'
import type { NoQuery, QuerySchemas, QueryValues, Reading, WithoutInput } from './sent.ts'

/** What every step of a route can use; `Grant` comes from the access rule. */
export type Call<Name extends CallName, Grant, Body, Query, Reached = Services> = Grant & {
  readonly parameters: PathPartsOf<Name>
  readonly body: Body
  readonly query: Query
  readonly now: Time
  readonly request: Incoming
  readonly services: Reached
  /** Headers of the answer, for cookies. */
  readonly reply: Headers
}

/** Reads see what is stored; writes are a `Change` in one transaction. */
type Working<Name extends CallName> = Name extends `GET ${string}`
  ? { readonly database: Reader }
  : Change

/** A transaction waits for nothing: limits and mails have their place before or after it. */
type RunCall<Name extends CallName, Grant, Body, Query> = Call<
  Name,
  Grant,
  Body,
  Query,
  Surroundings
> &
  Working<Name>

type Steps<Name extends CallName, Grant, Body, Query, Prepared, Result> = Place &
  (
    | InOneStep<Name, Grant, Body, Query, Prepared, Result>
    | InPortionsStep<Name, Grant, Body, Query>
    | OutsideStep<Name, Grant, Body, Query>
  )

interface Place {
  /**
   * Thousands of rows, or an import, which may compute for a minute: others don't wait for it. Large bodies and
   * documents need no such word. `BODY`: all else is waiting for another server.
   */
  readonly long?: true | 'IMPORT' | 'BODY'
  /** Documents, guides or files arrive here. */
  readonly largeBody?: true
}

type ReadingCall<Name extends CallName, Grant, Body, Query> = Call<Name, Grant, Body, Query> & {
  readonly database: Reader
}

interface InOneStep<Name extends CallName, Grant, Body, Query, Prepared, Result> {
  /** Slow work that comes before: hashing, fetching, asking whether a limit is reached. */
  readonly prepare?: (call: ReadingCall<Name, Grant, Body, Query>) => Promise<Prepared>
  /**
   * Everything that is read and written, at one moment. `undefined` answers "done" without a body. A failure
   * that is thrown undoes everything; one that is returned keeps it, such as the count of wrong tries.
   * A `Buffer` is sent as JSON that is written already.
   */
  readonly run: (call: RunCall<Name, Grant, Body, Query>, prepared: Prepared) => Result
}

/** For more than others can wait for. The caller's right is asked again for each portion. */
interface InPortionsStep<Name extends CallName, Grant, Body, Query> {
  readonly runInPortions: (
    call: ReadingCall<Name, Grant, Body, Query>,
    inPortions: InPortions<Grant>,
  ) => Promise<Outcome<Name>>
}

/** For what stores nothing, and waits for others. */
interface OutsideStep<Name extends CallName, Grant, Body, Query> {
  readonly answer: (call: ReadingCall<Name, Grant, Body, Query>) => Promise<Outcome<Name>>
}

/** What comes after storing and still decides the answer, such as a mail; without it `run` answers. */
type Finish<Name extends CallName, Grant, Body, Query, Result> = (
  result: Result,
  call: Call<Name, Grant, Body, Query> & FinishingCall,
) => Promise<Outcome<Name>>

export interface FinishingCall {
  /** A further transaction. */
  readonly change: <Value>(work: (change: Change) => Value) => Promise<Value>
}

type Outcome<Name extends CallName> = AnswerOf<Name> | Buffer | SharedJson | Response | Failure

export interface Route<Name extends CallName = CallName> {
  readonly name: Name
  readonly method: string
  readonly path: string
  readonly least: Access<never, unknown>['least']
  readonly long: boolean | 'IMPORT' | 'BODY'
  /** In bytes. */
  readonly largestBody: number
  /** How many are stored of what a call is about. */
  readonly weigh: (incoming: Incoming) => number
  /** What it reads of body and query; the rights test looks for ids in them. */
  readonly schemas: readonly ZodType[]
  /** Refuses a caller who may not call it at all. */
  readonly admit: (incoming: Incoming) => Promise<Session | undefined>
  /** What the sent bytes say, when that is what the route takes. */
  readonly readBody: (sent: readonly Uint8Array[]) => unknown
  readonly answer: (incoming: Incoming) => Promise<Response>
}

export interface Incoming {
  readonly services: Services
  readonly headers: Headers
  readonly url: URL
  readonly parameters: Readonly<Record<string, string>>
  readonly body: CallBody
  /** What it says, when another process has read it. */
  readonly bodyValue?: unknown
  /** The network address of the caller, for a log. */
  readonly address: string
  /** The same for all addresses that one caller may have: limits count by it. */
  readonly network: string
  /** The main process has admitted the caller already. */
  readonly isAdmitted?: true
  /** Much is read for it. */
  readonly isLarge?: boolean
  /** What no other process has. */
  readonly main?: Pick<MainServices, 'hub' | 'renewals'>
  /** Tells when nobody waits for the answer any longer. */
  readonly gone: () => AbortSignal
  /** When the answer has left, for work that nobody should wait for. */
  readonly answered: () => Departure
  readonly usage: Usage
}

/** One call of the REST interface with the rule who may make it. */
export function route<
  const Name extends CallName,
  Grant,
  Body = undefined,
  Input = undefined,
  Schemas extends QuerySchemas = NoQuery,
  Prepared = undefined,
>(
  name: Name,
  access: Access<PathPartsOf<Name>, Grant, StandingFor<Name>>,
  handling:
    | (Reading<Name, Body, Input, Schemas> &
        Steps<Name, Grant, Body, QueryValues<Schemas>, Prepared, Outcome<Name>>)
    | WithoutInput<Name, (call: RunCall<Name, Grant, undefined, NoQuery>) => Outcome<Name>>,
): Route<Name>
export function route<
  const Name extends CallName,
  Grant,
  Body = undefined,
  Input = undefined,
  Schemas extends QuerySchemas = NoQuery,
  Prepared = undefined,
  Result = undefined,
>(
  name: Name,
  access: Access<PathPartsOf<Name>, Grant, StandingFor<Name>>,
  steps: Reading<Name, Body, Input, Schemas> &
    Steps<Name, Grant, Body, QueryValues<Schemas>, Prepared, Result>,
  finish: Finish<Name, Grant, Body, QueryValues<Schemas>, Result>,
): Route<Name>
export function route<Name extends CallName, Grant, Body, Query, Prepared, Result>(
  name: Name,
  access: Access<PathPartsOf<Name>, Grant>,
  handling:
    | (Steps<Name, Grant, Body, Query, Prepared, Result> & {
        readonly body?: ZodType<Body>
        readonly query?: QuerySchemas
      })
    | InOneStep<Name, Grant, Body, Query, Prepared, Result>['run'],
  finish?: Finish<Name, Grant, Body, Query, Result>,
): Route<Name> {
  const given = typeof handling === 'function' ? { run: handling } : handling
  // Strict: what an older backend doesn't know of must not be left undone without a word.
  const steps = { ...given, query: z.strictObject(given.query ?? {}), finish }
  const [method = '', path = ''] = name.split(' ')
  const largestBody = largestBodyOf(access.least, steps.largeBody ?? false)
  return {
    name,
    method,
    path,
    least: access.least,
    long: steps.long ?? false,
    largestBody,
    weigh: ({ services, parameters, url }) =>
      access.weigh?.(services.database.reader, readParameters(parameters) as PathPartsOf<Name>, {
        query: url.searchParams,
        isWrite: method !== 'GET',
      }) ?? 0,
    schemas: steps.body ? [steps.body, steps.query] : [steps.query],
    admit: async (incoming) => (await admit(access, incoming)).session,
    readBody: (sent) => readBody(steps.body, sent),
    answer: (incoming) => answer({ method, largestBody }, access, steps, incoming),
  }
}

/** With the schemas, and with what comes after. */
type AllSteps<Name extends CallName, Grant, Body, Query, Prepared, Result> = Steps<
  Name,
  Grant,
  Body,
  Query,
  Prepared,
  Result
> & {
  readonly body?: ZodType<Body> | undefined
  readonly query: ZodType
  readonly finish: Finish<Name, Grant, Body, Query, Result> | undefined
}

function largestBodyOf(least: Route['least'], takesLarge: boolean): number {
  if (least === 'ANYONE') return LARGEST_BODY.forAnyone
  return takesLarge ? LARGEST_BODY.large : LARGEST_BODY.usual
}

/** A reading call has its turn until its answer is written, a writing one until all is stored. */
async function answer<Name extends CallName, Grant, Body, Query, Prepared, Result>(
  route: Pick<Route, 'method' | 'largestBody'>,
  access: Access<PathPartsOf<Name>, Grant>,
  steps: AllSteps<Name, Grant, Body, Query, Prepared, Result>,
  incoming: Incoming,
): Promise<Response> {
  const { services, body, gone } = incoming
  const { turns } = services
  const caller = callerOf(incoming)
  if (route.method === 'GET') {
    // Not after its turn, or all that wait for one check of a password would be answered at once.
    if (access.prove) await admit(access, incoming)
    const read = async (requireRoom: (bytes: number) => void) => {
      // Nobody would read the answer, or ever close a stream of events.
      if (gone().aborted) return new Response(null, { status: 204 })
      const admitted = { ...incoming, isAdmitted: true } as const
      const finish = await perform(route, access, steps, admitted, caller, requireRoom)
      return finish()
    }
    return turns.read(caller, read, incoming.isLarge)
  }
  const isForAnyone = route.largestBody === LARGEST_BODY.forAnyone
  // Many share an address, and one of them may send slowly.
  if (isForAnyone) await body.read(route.largestBody)
  const write = () => perform(route, access, steps, incoming, caller)
  // What another process has read lies in the memory already, and must not pile up there behind a slow write.
  const finish = await (incoming.bodyValue === undefined
    ? turns.write(caller, write, isForAnyone)
    : write())
  return finish()
}

/** Everything up to storing. Answers what remains, for which the caller's next write need not wait. */
async function perform<Name extends CallName, Grant, Body, Query, Prepared, Result>(
  { method, largestBody }: Pick<Route, 'method' | 'largestBody'>,
  access: Access<PathPartsOf<Name>, Grant>,
  steps: AllSteps<Name, Grant, Body, Query, Prepared, Result>,
  incoming: Incoming,
  caller: Caller,
  /** Gives up a call that may be repeated. */
  requireRoom = (_bytes: number) => {},
): Promise<() => Promise<Response>> {
  const { services, usage } = incoming
  const { database, turns } = services
  const isRead = method === 'GET'
  // Refused before the body is read, which may be large.
  const { now, parameters, session, grant, admitAgain } = await admit(access, incoming)
  const reply = new Headers()
  const cookie = session && incoming.main?.renewals.renewWhenDue(session, incoming, now)
  if (cookie) reply.append('Set-Cookie', cookie)
  const sent = isRead ? [] : await incoming.body.read(largestBody)
  if (!isRead) await turns.waitForRound()
  const call = {
    parameters,
    body: (incoming.bodyValue ?? readBody(steps.body, sent)) as Body,
    query: readQuery(steps.query, incoming.url) as Query,
    now,
    request: incoming,
    services,
    reply,
  }
  const readingCall = { ...grant, ...call, database: database.reader }
  const answerWith = (answered: unknown) => respond(answered, incoming, caller, reply, requireRoom)
  if ('answer' in steps) return async () => answerWith(await steps.answer(readingCall))
  if ('runInPortions' in steps) {
    const inPortions = portionsFor(services, (writer) => admitAgain(writer).grant, usage)
    const stored = await steps.runInPortions(readingCall, inPortions)
    return () => answerWith(stored)
  }

  const { run, prepare, finish } = steps
  const prepared = (await prepare?.(readingCall)) as Prepared
  const runWith = (granted: Grant, working: { readonly database: Reader } | Change) =>
    run({ ...granted, ...call, ...working } as RunCall<Name, Grant, Body, Query>, prepared)
  const change = <Value>(work: (change: Change) => Value) => changeData(services, work, usage)
  const finishWith = async (result: Result) =>
    answerWith(finish ? await finish(result, { ...grant, ...call, change }) : result)
  let answered: Promise<Response> | undefined
  const answerOnce = (result: Result) => (answered ??= finishWith(result))
  const result = isRead
    ? database.read((reader) => runWith(grant, { database: reader }), usage)
    : await changeData(
        services,
        // Asked again: the right may have gone while the body arrived.
        (change) => runWith(admitAgain(change.database).grant, change),
        usage,
        finish ? undefined : answerOnce,
      )
  return () => answerOnce(result)
}

function readBody<Body>(schema: ZodType<Body> | undefined, sent: readonly Uint8Array[]) {
  return schema && checked(schema, parseJson(sent))
}

/** People without a session may share theirs with their whole office. */
const AT_ONCE_FROM_CUSTOMER = 8

/** The same for all sessions of one user. */
export function callerOf(incoming: Incoming): Caller {
  const { services, headers, network } = incoming
  const { database, clock } = services
  const session = findSession(database.reader, headers.get('cookie'), clock().toISOString())
  return session
    ? { name: `user ${session.user.id}`, atOnce: 1 }
    : { name: customerOf(network), atOnce: AT_ONCE_FROM_CUSTOMER }
}

async function admit<Name extends CallName, Grant>(
  access: Access<PathPartsOf<Name>, Grant>,
  incoming: Incoming,
) {
  const { services, headers, usage } = incoming
  const now = services.clock().toISOString()
  const parameters = readParameters(incoming.parameters) as PathPartsOf<Name>
  const admitBy = (database: Reader) => {
    const session = findSession(database, headers.get('cookie'), now)
    return { session, grant: access.admit({ database, session }, parameters) }
  }
  const { session, grant } = services.database.read(admitBy, usage)
  if (!incoming.isAdmitted) await access.prove?.({ ...grant, request: incoming, services, now })
  return { now, parameters, session, grant, admitAgain: admitBy }
}

function readParameters(texts: Readonly<Record<string, string>>) {
  return Object.fromEntries(
    Object.entries(texts).map(([name, text]) => [name, name.endsWith('Id') ? Number(text) : text]),
  )
}

/** A value that is repeated arrives as a list. */
function readQuery(schema: ZodType, url: URL) {
  const names = new Set(url.searchParams.keys())
  return checked(
    schema,
    Object.fromEntries(
      [...names].map((name) => {
        const values = url.searchParams.getAll(name)
        return [name, values.length > 1 ? values : values[0]]
      }),
    ),
  )
}

async function respond(
  answered: unknown,
  incoming: Incoming,
  caller: Caller,
  headers: Headers,
  requireRoom: (bytes: number) => void,
): Promise<Response> {
  if (answered instanceof Failure) return refuse(answered)
  if (answered instanceof Response) {
    for (const [name, value] of headers) answered.headers.append(name, value)
    return answered
  }
  if (answered === undefined) return new Response(null, { status: 204, headers })
  const json = toJson(answered)
  requireRoom(json.byteLength)
  void incoming.services.turns.carry(caller, json.byteLength, incoming.answered())
  return jsonResponse(json, incoming.headers, headers)
}
