import type { Id } from '../../../contract/api/common.ts'
import type { HeaderTemplateBody } from '../../../contract/api/documents.ts'
import { call } from '../http/call.ts'

export function listHeaderTemplates(workspaceId: Id) {
  return call('GET /api/workspaces/:workspaceId/header-templates', { workspaceId })
}

export function saveHeaderTemplate(workspaceId: Id, body: HeaderTemplateBody) {
  return call('POST /api/workspaces/:workspaceId/header-templates', { workspaceId, body })
}
