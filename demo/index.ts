import type { DemoLayer } from '../contract/demo.ts'
import { createDemoUser } from './answers/workspace.ts'
import { routeDemoRequest } from './router.ts'
import { resetDemoStore } from './store.ts'

export const demoLayer: DemoLayer = { routeDemoRequest, createDemoUser, resetDemoStore }
