import { googleRoutes } from './accounts/googleRoutes.ts'
import { accountRoutes } from './accounts/routes.ts'
import { activityRoutes } from './activities/routes.ts'
import type { Route } from './base/route.ts'
import { categoryRoutes } from './categories/routes.ts'
import { contactRoutes } from './contact/routes.ts'
import { dashboardRoutes } from './dashboard/routes.ts'
import { documentRoutes } from './documents/routes.ts'
import { draftRoutes } from './drafts/routes.ts'
import { endpointTestRoutes } from './endpointTests/routes.ts'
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

/** Everything that can be asked below `/api/`. */
export const routes: readonly Route[] = [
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
