import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { createWorkspace } from './rules.ts'

/** A place to try things out, where nothing can leave. */
export function createSampleWorkspace(change: Change, ownerId: Id) {
  createWorkspace(change, ownerId, { name: '샘플 워크스페이스', scope: 'PERSONAL', sample: true })
}
