import type { Id } from '../../../contract/api/common.ts'
import type { HeaderTemplate, HeaderTemplateBody } from '../../../contract/api/drafts.ts'
import { request } from '../http/request.ts'
import { write } from './write.ts'

export function listHeaderTemplates(workspaceId: Id): Promise<readonly HeaderTemplate[]> {
  return request(`/api/workspaces/${workspaceId}/header-templates`)
}

export function saveHeaderTemplate(
  workspaceId: Id,
  record: HeaderTemplateBody,
): Promise<HeaderTemplate> {
  return write('POST', `/api/workspaces/${workspaceId}/header-templates`, record)
}
