import type { HostedCalls } from '../contract/api/hosted.ts'
import type { CallName, RefusalOf } from '../contract/calls.ts'
import type { accountFailure } from './accounts/failures.ts'
import { googleRoutes } from './accounts/googleRoutes.ts'
import { accountRoutes } from './accounts/routes.ts'
import { activityRoutes } from './activities/routes.ts'
import type { failure } from './base/errors.ts'
import type { Route } from './base/route.ts'
import type { categoryFailure } from './categories/failures.ts'
import { categoryRoutes } from './categories/routes.ts'
import { contactRoutes } from './contact/routes.ts'
import { dashboardRoutes } from './dashboard/routes.ts'
import type { documentFailure } from './documents/failures.ts'
import type { DraftKind } from './documents/proposals.ts'
import { documentRoutes } from './documents/routes.ts'
import type { draftFailure } from './drafts/failures.ts'
import { draftRoutes } from './drafts/routes.ts'
import { endpointTestRoutes } from './endpointTests/routes.ts'
import type { gitFailure } from './git/failures.ts'
import { gitRoutes } from './git/routes.ts'
import { importRoutes } from './imports/routes.ts'
import { invitationRoutes } from './invitations/routes.ts'
import { linkRoutes } from './links/routes.ts'
import { notificationRoutes } from './notifications/routes.ts'
import { permissionRoutes } from './permissions/routes.ts'
import { publishedRoutes } from './published/routes.ts'
import { receivedRoutes } from './received/routes.ts'
import { shareRoutes } from './shares/routes.ts'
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

type Refused = ReturnType<
  | typeof failure
  | typeof accountFailure
  | typeof categoryFailure
  | typeof documentFailure
  | typeof gitFailure
  | (typeof draftFailure)[DraftKind]
>['code']

type None<Left extends never> = Left

/** An error here names calls of the contract that nothing answers. */
export type Unanswered = None<Exclude<CallName, keyof HostedCalls | (typeof all)[number]['name']>>

/** An error here names refusals that screens wait for and nothing here makes. A Git host may refuse access. */
export type Unmade = None<Exclude<RefusalOf<CallName>, Refused | 'GIT_PERMISSION_DENIED'>>
