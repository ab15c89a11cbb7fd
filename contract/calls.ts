import type { AccountCalls } from './api/account.ts'
import type { CategoryCalls } from './api/categories.ts'
import type { Id } from './api/common.ts'
import type { ActivityCalls, DashboardCalls } from './api/dashboard.ts'
import type { DocumentCalls } from './api/documents.ts'
import type { DraftCalls } from './api/drafts.ts'
import type { EndpointTestCalls } from './api/endpointTest.ts'
import type { GitCalls } from './api/git.ts'
import type { HostedCalls } from './api/hosted.ts'
import type { ImportCalls } from './api/imports.ts'
import type { LinkCalls } from './api/links.ts'
import type { NotificationCalls } from './api/notifications.ts'
import type { PermissionCalls } from './api/permissions.ts'
import type { PublishedCalls } from './api/published.ts'
import type { ReceivedCalls, ShareCalls } from './api/shares.ts'
import type { ContactCalls } from './api/site.ts'
import type { InvitationCalls, WorkspaceCalls, WorkspaceRole } from './api/workspaces.ts'

/**
 * Every call of the REST interface by its name: who may make it, the query and body that it takes, what it
 * answers, and the refusals that a screen tells apart. All others are a sentence to show. What the interface always
 * sends is required, also where the backend has a default: a member with a wrong name would go unnoticed otherwise.
 */
export interface Calls
  extends AccountCalls,
    CategoryCalls,
    DashboardCalls,
    ActivityCalls,
    DocumentCalls,
    DraftCalls,
    EndpointTestCalls,
    GitCalls,
    ImportCalls,
    LinkCalls,
    NotificationCalls,
    PermissionCalls,
    PublishedCalls,
    ShareCalls,
    ReceivedCalls,
    ContactCalls,
    WorkspaceCalls,
    InvitationCalls,
    HostedCalls {}

export type CallName = keyof Calls

/** The least that a caller must be. Grants on documents and categories may stand in for a role. */
export type Standing = 'ANYONE' | 'USER' | WorkspaceRole

type Part<Name extends CallName, Key extends string, None> = Name extends CallName
  ? Calls[Name] extends Readonly<Record<Key, infer Value>>
    ? Value
    : None
  : never

export type StandingFor<Name extends CallName> = Calls[Name]['for']
export type QueryOf<Name extends CallName> = Part<Name, 'query', undefined>
export type BodyOf<Name extends CallName> = Part<Name, 'body', undefined>
export type AnswerOf<Name extends CallName> = Part<Name, 'answer', void>
export type RefusalOf<Name extends CallName> = Part<Name, 'refusals', never>

/** The named parts of the path: `:documentId` is an id, any other a text. */
export type PathPartsOf<Path extends string> = Path extends `${infer Piece}/${infer Rest}`
  ? PathPart<Piece> & PathPartsOf<Rest>
  : PathPart<Path>
type PathPart<Piece extends string> = Piece extends `:${infer Name}`
  ? Readonly<Record<Name, Name extends `${string}Id` ? Id : string>>
  : unknown

/** All that a caller hands over. */
export type Sent<Name extends CallName> = object &
  PathPartsOf<Name> &
  (QueryOf<Name> extends undefined
    ? unknown
    : Partial<QueryOf<Name>> extends QueryOf<Name>
      ? { readonly query?: QueryOf<Name> }
      : { readonly query: QueryOf<Name> }) &
  (BodyOf<Name> extends undefined ? unknown : { readonly body: BodyOf<Name> })

export type CallNameFor<Least extends Standing> = {
  [Name in CallName]: StandingFor<Name> extends Least ? Name : never
}[CallName]
