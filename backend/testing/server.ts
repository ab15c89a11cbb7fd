import { Readable } from 'node:stream'
import { expect } from 'vitest'
import type { Id } from '../../contract/api/common.ts'
import type { WorkspaceRole } from '../../contract/api/workspaces.ts'
import { type Change, changeData } from '../base/change.ts'
import type { Mail } from '../base/mail.ts'
import { createSession } from '../base/sessions.ts'
import type { Writer } from '../database/database.ts'
import { createServer, type ServerOptions } from '../server.ts'

type TestOptions = Partial<Omit<ServerOptions, 'outside'>> & {
  readonly outside?: Partial<ServerOptions['outside']>
}

/**
 * A backend in memory whose clock, mails and people the test holds. A fault of its own ends the test at the next
 * call; one that is caused on purpose is announced with `expectFault`.
 */
export function createTestServer({ outside, ...options }: TestOptions = {}) {
  let now = new Date('2026-03-02T09:00:00.000Z')
  let elapsed = 0
  const mails: Mail[] = []
  const faults: Error[] = []
  let expected: Error[] | null = null
  const server = createServer({
    database: ':memory:',
    site: null,
    listening: { host: '127.0.0.1', port: 8080 },
    url: 'http://127.0.0.1:8080',
    trustedProxy: null,
    mailer: { delivers: false, send: async (mail) => void mails.push(mail) },
    keepMail: async (mail) => `outbox/${mails.push(mail)}.json`,
    clock: () => now,
    steadyClock: () => elapsed,
    limits: false,
    googleSignIn: null,
    outside: { contactAddress: null, privateAddresses: false, gitRepositories: null, ...outside },
    longCalls: null,
    log: (line, error) => {
      if (error !== undefined) (expected ?? faults).push(faultOf(line, error))
    },
    ...options,
  })
  const { database } = server.services
  database.execute(DISTINCT_IDS)

  const request = async (...call: Parameters<typeof server.request>) => {
    const response = await server.request(...call)
    const [fault] = faults.splice(0)
    if (fault) throw fault
    return response
  }

  /** For a fault that the test causes on purpose: it must be logged, and the answer comes all the same. */
  async function expectFault<Answer>(message: string, cause: () => Promise<Answer>) {
    const found: Error[] = []
    expected = found
    try {
      const answer = await cause()
      expect(found.map(String)).toEqual([expect.stringContaining(message)])
      return answer
    } finally {
      expected = null
    }
  }

  /** A signed-in person, ready to call: `await anna.get('/api/auth/me')`. */
  async function person(name: string) {
    const { id, cookie } = await database.write((writer) => {
      const id = addAccount(writer, name)
      return { id, cookie: createSession(writer, id, now.toISOString(), false).split(';')[0] ?? '' }
    })
    return { id, cookie, ...caller(cookie) }
  }

  /** Calls with a cookie, or signed out; from an IP address where that matters. Answers status, body and headers. */
  function caller(cookie?: string, address?: string) {
    const call = async (method: string, path: string, body?: unknown) => {
      const sent = body === undefined ? null : JSON.stringify(body)
      const size = sent === null ? 0 : Buffer.byteLength(sent)
      const headers = { 'content-length': String(size), ...(cookie && { cookie }) }
      const connection = address ? { incoming: incomingFrom(address, sent) } : undefined
      const response = await request(path, { method, headers, body: sent }, connection)
      const text = isStream(response) ? '' : await response.text()
      return {
        status: response.status,
        // biome-ignore lint/suspicious/noExplicitAny: a test compares the body with what it expects.
        body: (text && isJson(response) ? JSON.parse(text) : text) as any,
        headers: response.headers,
      }
    }
    return {
      call,
      get: (path: string) => call('GET', path),
      post: (path: string, body?: unknown) => call('POST', path, body),
      put: (path: string, body?: unknown) => call('PUT', path, body),
      patch: (path: string, body?: unknown) => call('PATCH', path, body),
      delete: (path: string) => call('DELETE', path),
    }
  }

  return {
    ...server,
    request,
    expectFault,
    database,
    mails,
    change: <Result>(work: (change: Change) => Result) => changeData(server.services, work),
    person,
    signedOut: caller(),
    caller,
    /** A team workspace with these members, the first of whom owns it. */
    team: (members: Readonly<Record<Id, WorkspaceRole>>) =>
      database.write((writer) => addTeam(writer, members)),
    wait: (milliseconds: number) => {
      now = new Date(now.getTime() + milliseconds)
      elapsed += milliseconds
    },
    /** As a person does it: no time passes. */
    setClockBack: (milliseconds: number) => {
      now = new Date(now.getTime() - milliseconds)
    },
  }
}

/**
 * Most tables count from a thousand of their own: else no test would notice one id in the place of another. Documents,
 * categories and all of Git begin at one, as many tests expect.
 */
const DISTINCT_IDS = `
  -- Steps of the schema that copied an empty table have left a zero.
  DELETE FROM sqlite_sequence WHERE seq = 0;
  INSERT INTO sqlite_sequence (name, seq)
  SELECT name, 1000 * row_number() OVER (ORDER BY name) FROM sqlite_schema
  WHERE sql LIKE '%AUTOINCREMENT%' AND name NOT IN (SELECT name FROM sqlite_sequence)
    AND name NOT IN ('documents', 'categories') AND name NOT LIKE 'git_%'`

export type TestServer = ReturnType<typeof createTestServer>

const LONG_AGO = '2026-01-01T00:00:00.000Z'

function addAccount(database: Writer, name: string): Id {
  return database.insert`
    INSERT INTO accounts (username, display_name, created_at)
    VALUES (${`${name}@example.com`}, ${name}, ${LONG_AGO})`
}

function addTeam(database: Writer, members: Readonly<Record<Id, WorkspaceRole>>): Id {
  const people = Object.entries(members)
  const workspaceId = database.insert`
    INSERT INTO workspaces (name, scope, owner_user_id, created_at)
    VALUES ('팀', 'TEAM', ${Number(people[0]?.[0])}, ${LONG_AGO})`
  for (const [userId, role] of people) {
    database.run`
      INSERT INTO members (workspace_id, user_id, role, joined_at)
      VALUES (${workspaceId}, ${Number(userId)}, ${role}, ${LONG_AGO})`
  }
  return workspaceId
}

/** Without them, the failing test shows the query itself. */
const QUERY_FRAMES = /\n +at .*\/base\/database\.ts.*/g

function faultOf(line: string, error: unknown): Error {
  const fault = new Error(`${line}: ${error}`)
  if (error instanceof Error && error.stack) fault.stack = error.stack.replace(QUERY_FRAMES, '')
  return fault
}

function incomingFrom(remoteAddress: string, sent: string | null) {
  const body = Readable.from(sent === null ? [] : [Buffer.from(sent)])
  return Object.assign(body, { socket: { remoteAddress } })
}

function isStream(response: Response): boolean {
  return response.headers.get('content-type') === 'text/event-stream'
}

function isJson(response: Response): boolean {
  return response.headers.get('content-type')?.startsWith('application/json') ?? false
}
