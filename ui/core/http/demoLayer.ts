import type { CurrentUser } from '../../../contract/api/account.ts'
import { isDemoLocation } from '../routes/locations.ts'
import type { ApiCall } from './apiCall.ts'

/** The back end inside the page that answers the web demo. */
export interface DemoLayer {
  /** Answers at once, or throws when the demo does not offer the route. */
  readonly routeDemoRequest: (path: string, call?: ApiCall) => DemoAnswer
  readonly createDemoUser: () => CurrentUser
}

export type DemoAnswer =
  { readonly handled: false } | { readonly handled: true; readonly payload?: unknown }

let demoLayer: DemoLayer | null = null

export function setDemoLayer(layer: DemoLayer | null): void {
  demoLayer = layer
}

export function hasDemoLayer(): boolean {
  return demoLayer !== null
}

export function routeDemoRequest(path: string, call?: ApiCall): DemoAnswer {
  return demoLayer?.routeDemoRequest(path, call) ?? { handled: false }
}

/** Whether the page is on the demo route. */
export function isDemo(): boolean {
  return typeof window !== 'undefined' && isDemoLocation(window.location)
}

export function createDemoUser(): CurrentUser {
  if (!demoLayer) throw new Error('The page has no demo layer')
  return demoLayer.createDemoUser()
}
