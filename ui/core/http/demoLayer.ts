import type { CurrentUser } from '../../../contract/api/account.ts'
import type { AnswerOf, CallName } from '../../../contract/calls.ts'
import type { DemoLayer, DemoRefusal, DemoRouteResult } from '../../../contract/demo.ts'
import { isDemoLocation } from '../../../contract/routes/locations.ts'
import { desktopBridge } from '../desktop.ts'
import type { TypedCall } from './apiCall.ts'
import { createApiError } from './apiError.ts'

/** A built-in link has three words and eight digits; the others a visitor of the demo created. */
const DEMO_TOKEN = /^(?:(?:[a-z]+-){3}\d{8}|demo-order-[a-z0-9-]+)$/

let demoLoader: (() => Promise<DemoLayer>) | null = null
let demoLayer: DemoLayer | null = null

export function setDemoLoader(loader: typeof demoLoader): void {
  demoLoader = loader
}

export function setDemoLayer(layer: DemoLayer | null): void {
  demoLayer = layer
}

/** Fails when the demo's file can't be loaded. The desktop application never has a demo. */
export async function loadDemoLayer(): Promise<void> {
  if (demoLayer || !demoLoader || desktopBridge()?.isDesktop) return
  setDemoLayer(await demoLoader())
}

/** Only the demo knows whether it is really one of its links. */
export function mayBeDemoLink(sent: object): boolean {
  return 'token' in sent && DEMO_TOKEN.test(String(sent.token))
}

/** Answers at once, or throws an `ApiError` when the demo refuses. */
export function routeDemoRequest<Name extends CallName>({
  name,
  sent,
  path,
}: TypedCall<Name>): DemoRouteResult<AnswerOf<Name>> {
  try {
    return demoLayer?.routeDemoRequest(name, sent, isDemo()) ?? { handled: false }
  } catch (error) {
    throw isRefusal(error) ? createApiError(error.message, error.status, path, error.code) : error
  }
}

/** Whether the page is on the demo route. */
export function isDemo(): boolean {
  return typeof window !== 'undefined' && isDemoLocation(window.location)
}

export function createDemoUser(): CurrentUser {
  if (!demoLayer) throw new Error('The page has no demo layer')
  return demoLayer.createDemoUser()
}

export function resetDemoStore(): void {
  demoLayer?.resetDemoStore()
}

function isRefusal(error: unknown): error is DemoRefusal {
  return error instanceof Error && 'status' in error
}
