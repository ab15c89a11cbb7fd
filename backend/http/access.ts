import type { Id, Time } from '../../contract/api/common.ts'
import type { WorkspaceRole, WorkspaceScope } from '../../contract/api/workspaces.ts'
import type { Standing } from '../../contract/calls.ts'
import { BASE_ROLES, isAtLeast } from '../../contract/rights.ts'
import { type Failure, failure } from '../base/errors.ts'
import { Rights } from '../base/rights.ts'
import type { Services } from '../base/services.ts'
import type { Account, Session } from '../base/sessions.ts'
import type { Reader } from '../database/database.ts'
import { type Touch, weighCategory, weighDocument } from '../database/weights.ts'
import type { Incoming } from './route.ts'

/** Who may call a route. `Needs` are the ids its path must have, `Grant` is what the handler gets to know. */
export interface Access<Needs, Grant, Least extends Standing = Standing> {
  /** The least that a caller must be. The rights test asks every route as each kind of caller. */
  readonly least: Least
  readonly admit: (caller: Caller, parameters: Needs) => Grant
  /** What takes time to check, such as a password. It is asked once, by the main process. */
  readonly prove?: (entry: Grant & Entry) => Promise<void>
  /**
   * How many bytes are stored of what the call is about. With those that it brings they decide whether the main
   * process answers it, for which everybody else waits.
   */
  readonly weigh?: Weigh<Needs>
}

type Weigh<Needs> = (
  database: Reader,
  parameters: Needs,
  call: { readonly query: URLSearchParams; readonly isWrite: boolean },
) => number

export interface Entry {
  readonly request: Incoming
  readonly services: Services
  readonly now: Time
}

export interface Caller {
  readonly database: Reader
  readonly session: Session | undefined
}

export const anyone: Access<unknown, { session: Session | undefined }, 'ANYONE'> = {
  least: 'ANYONE',
  admit: ({ session }) => ({ session }),
}

export interface SignedIn {
  readonly session: Session
  readonly user: Account
}

export const user: Access<unknown, SignedIn, 'USER'> = { least: 'USER', admit: requireSession }

/** What a handler knows about the caller in a workspace. */
export interface Membership extends SignedIn, Place {}

interface Place {
  readonly workspace: WorkspaceIdentity
  readonly member: { readonly id: Id; readonly role: WorkspaceRole }
  readonly rights: Rights
}

export interface WorkspaceIdentity {
  readonly id: Id
  readonly name: string
  readonly scope: WorkspaceScope
  /** Sharing, receiving and invitations are off. */
  readonly sample: boolean
}

/**
 * Access to things of one kind that lie in a workspace. The path names the thing (`:documentId`), the
 * handler gets it (`document`), and whoever is not a member is refused before anything else is told.
 */
export function accessTo<Name extends string, Found extends { readonly workspaceId: Id }>(
  name: Name,
  find: (database: Reader, id: Id) => Found | undefined,
  /** How many bytes of it a call touches. */
  weigh: (database: Reader, id: Id, touch: Touch) => number,
  missing: () => Failure,
) {
  type Grant = Membership & Readonly<Record<Name, Found>>
  return <const Least extends WorkspaceRole>(
    least: Least,
    refusal: () => Failure = refusalFor(least),
    allows: (grant: Grant) => boolean = (grant) => isAtLeast(grant.member.role, least),
  ): Access<Readonly<Record<`${Name}Id`, Id>>, Grant, Least> => ({
    least,
    weigh: (database, parameters, { isWrite }) =>
      weigh(database, parameters[`${name}Id`], { versionId: namedVersion(parameters), isWrite }),
    admit: (caller, parameters) => {
      const signedIn = requireSession(caller)
      const found = find(caller.database, parameters[`${name}Id`])
      const workspaceId = namedWorkspace(parameters) ?? found?.workspaceId
      if (workspaceId === undefined) throw missing()
      const membership = requireMembership(caller.database, workspaceId, signedIn)
      if (found?.workspaceId !== workspaceId) throw missing()
      const grant = { ...membership, [name]: found } as Grant
      if (!allows(grant)) throw refusal()
      return grant
    },
  })
}

/** Some paths name the workspace before the thing, which then has to lie there. */
function namedWorkspace(parameters: { readonly workspaceId?: Id }): Id | undefined {
  return parameters.workspaceId
}

function namedVersion(parameters: { readonly versionId?: Id }): Id | null {
  return parameters.versionId ?? null
}

/** The same access for a call that touches something else than the thing that its path names, such as a list. */
export function weighed<Needs, Grant, Least extends Standing, Name extends string, Value>(
  access: Access<Needs, Grant, Least>,
  name: Name,
  weigh: (database: Reader, value: Value) => number,
): Access<Needs & Readonly<Record<Name, Value>>, Grant, Least> {
  return { ...access, weigh: (database, parameters) => weigh(database, parameters[name]) }
}

/** For things of a few kilobytes. */
export const isSmall = () => 0

/** Access to a workspace itself, or to what its path names by other means. */
export function inWorkspace<const Least extends WorkspaceRole>(
  least: Least,
  refusal: () => Failure = refusalFor(least),
  allows: (grant: Membership) => boolean = (grant) => isAtLeast(grant.member.role, least),
): Access<{ readonly workspaceId: Id }, Membership, Least> {
  return {
    least,
    admit: (caller, { workspaceId }) => {
      const grant = requireMembership(caller.database, workspaceId, requireSession(caller))
      if (!allows(grant)) throw refusal()
      return grant
    },
  }
}

export const member = inWorkspace('VIEWER')
export const admin = inWorkspace('ADMIN')

const ALWAYS = { read: 'VIEWER', administer: 'ADMIN' } as const
const DOCUMENT_ROLES = { ...ALWAYS, ...BASE_ROLES.DOCUMENT }
const CATEGORY_ROLES = { ...ALWAYS, ...BASE_ROLES.CATEGORY }

export interface DocumentPlace {
  readonly id: Id
  readonly workspaceId: Id
  readonly categoryId: Id | null
}

const documentAccess = accessTo(
  'document',
  (database, id) => database.one<DocumentPlace>`
    SELECT id, workspace_id AS workspaceId, category_id AS categoryId
    FROM documents WHERE id = ${id}`,
  weighDocument,
  () => failure('DOCUMENT_NOT_FOUND'),
)

/** For routes with `:documentId`: `onDocument('publish', () => documentFailure('PUBLISH_FORBIDDEN'))`. */
export function onDocument<const May extends keyof typeof DOCUMENT_ROLES>(
  may: May,
  refusal?: () => Failure,
) {
  const least: (typeof DOCUMENT_ROLES)[May] = DOCUMENT_ROLES[may]
  if (may === 'read' || may === 'administer') return documentAccess(least, refusal)
  return documentAccess(least, refusal, ({ rights, document }) => rights.onDocument(may, document))
}

const categoryAccess = accessTo(
  'category',
  (database, id) => database.one<{ readonly id: Id; readonly workspaceId: Id }>`
    SELECT id, workspace_id AS workspaceId FROM categories WHERE id = ${id}`,
  weighCategory,
  () => failure('CATEGORY_NOT_FOUND'),
)

/** For routes with `:categoryId`. */
export function onCategory<const May extends keyof typeof CATEGORY_ROLES>(
  may: May,
  refusal?: () => Failure,
) {
  const least: (typeof CATEGORY_ROLES)[May] = CATEGORY_ROLES[may]
  if (may === 'read' || may === 'administer') return categoryAccess(least, refusal)
  return categoryAccess(least, refusal, ({ rights, category }) =>
    rights.onCategory(may, category.id),
  )
}

interface MembershipRow {
  id: Id
  name: string
  scope: WorkspaceScope
  sample: number
  member_id: Id | null
  role: WorkspaceRole
}

/** For workspaces that a body or query names; a path is checked by the route's own access. */
export function requireMembership<Person extends { readonly user: Account }>(
  database: Reader,
  workspaceId: Id,
  person: Person,
): Person & Place {
  const row = database.one<MembershipRow>`
    SELECT workspaces.id, name, scope, sample, members.id AS member_id, role
    FROM workspaces LEFT JOIN members
      ON members.workspace_id = workspaces.id AND members.user_id = ${person.user.id}
    WHERE workspaces.id = ${workspaceId}`
  if (!row) throw failure('WORKSPACE_NOT_FOUND')
  if (row.member_id === null) throw failure('NOT_MEMBER')
  return {
    ...person,
    workspace: { id: row.id, name: row.name, scope: row.scope, sample: row.sample === 1 },
    member: { id: row.member_id, role: row.role },
    rights: new Rights(database, row.member_id, row.role),
  }
}

function requireSession({ session }: Caller): SignedIn {
  if (!session) throw failure('AUTH_REQUIRED')
  return { session, user: session.user }
}

function refusalFor(least: WorkspaceRole): () => Failure {
  return () => failure(least === 'ADMIN' ? 'ADMIN_ONLY' : 'FORBIDDEN')
}
