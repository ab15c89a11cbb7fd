import type { HostedCalls } from '../contract/api/hosted.ts'
import type { CallName, RefusalOf } from '../contract/calls.ts'
import type { accountFailure } from './accounts/failures.ts'
import { googleRoutes } from './accounts/googleRoutes.ts'
import { accountRoutes } from './accounts/routes.ts'
import { activityRoutes } from './activities/routes.ts'
import type { failure } from './base/errors.ts'
import type { categoryFailure } from './categories/failures.ts'
import { categoryRoutes } from './categories/routes.ts'
import { contactRoutes } from './contact/routes.ts'
import type { documentFailure } from './content/failures.ts'
import { dashboardRoutes } from './dashboard/routes.ts'
import type { DraftKind } from './documents/proposals.ts'
import { documentRoutes } from './documents/routes.ts'
import type { draftFailure } from './drafts/failures.ts'
import { draftRoutes } from './drafts/routes.ts'
import type { endpointTestFailure } from './endpointTests/failures.ts'
import { endpointTestRoutes } from './endpointTests/routes.ts'
import type { gitFailure } from './git/failures.ts'
import { gitRoutes } from './git/routes.ts'
import type { Route } from './http/route.ts'
import type { importFailure } from './imports/failures.ts'
import { importRoutes } from './imports/routes.ts'
import { invitationRoutes } from './invitations/routes.ts'
import type { linkFailure } from './links/failures.ts'
import { linkRoutes } from './links/routes.ts'
import { notificationRoutes } from './notifications/routes.ts'
import { permissionRoutes } from './permissions/routes.ts'
import type { publishedFailure } from './published/failures.ts'
import { publishedRoutes } from './published/routes.ts'
import { receivedRoutes } from './received/routes.ts'
import type { shareFailure } from './shares/failures.ts'
import { shareRoutes } from './shares/routes.ts'
import type { workspaceFailure } from './workspaces/failures.ts'
import { workspaceRoutes } from './workspaces/routes.ts'

const all = [
  ...accountRoutes,
  ...googleRoutes,
  ...workspaceRoutes,
  ...invitationRoutes,
  ...permissionRoutes,
  ...notificationRoutes,
  ...activityRoutes,
  ...dashboardRoutes,
  ...contactRoutes,
  ...categoryRoutes,
  ...documentRoutes,
  ...draftRoutes,
  ...importRoutes,
  ...publishedRoutes,
  ...shareRoutes,
  ...receivedRoutes,
  ...linkRoutes,
  ...endpointTestRoutes,
  ...gitRoutes,
]

/** Everything that can be asked below `/api/`. */
export const routes: readonly Route[] = all

/** The refusals of every family: a new one joins here. */
type Refused = ReturnType<
  | typeof failure
  | typeof accountFailure
  | typeof categoryFailure
  | typeof documentFailure
  | (typeof draftFailure)[DraftKind]
  | typeof endpointTestFailure
  | typeof gitFailure
  | typeof importFailure
  | typeof linkFailure
  | typeof publishedFailure
  | typeof shareFailure
  | typeof workspaceFailure
>['code']

/** The error of the type check names what is left, and the rule. */
type NoneLeft<Rule extends string, Left extends Rule> = Left

export type Unanswered = NoneLeft<
  'every call of the contract has its route',
  Exclude<CallName, keyof HostedCalls | (typeof all)[number]['name']>
>

/** A Git host may refuse access, which none can here. */
export type Unmade = NoneLeft<
  'every refusal that screens tell apart is made somewhere',
  Exclude<RefusalOf<CallName>, Refused | 'GIT_PERMISSION_DENIED'>
>
