import type { Id } from '../../../contract/api/common.ts'
import type {
  ImportPreview,
  OpenApiCommitResult,
  OpenApiImportBody,
  PostmanCommitResult,
  PostmanImportBody,
} from '../../../contract/api/imports.ts'
import { bodyWithFile } from '../http/longBody.ts'
import { request } from '../http/request.ts'

export function previewOpenApiImport(
  workspaceId: Id,
  record: OpenApiImportBody,
  signal?: AbortSignal,
): Promise<ImportPreview> {
  return sendFile(`/api/workspaces/${workspaceId}/imports/openapi/preview`, record, signal)
}

export function commitOpenApiImport(
  workspaceId: Id,
  record: OpenApiImportBody,
): Promise<OpenApiCommitResult> {
  return sendFile(`/api/workspaces/${workspaceId}/imports/openapi/commit`, record)
}

export function previewPostmanImport(
  workspaceId: Id,
  record: PostmanImportBody,
): Promise<ImportPreview> {
  return sendFile(`/api/workspaces/${workspaceId}/imports/postman/preview`, record)
}

export function commitPostmanImport(
  workspaceId: Id,
  record: PostmanImportBody,
): Promise<PostmanCommitResult> {
  return sendFile(`/api/workspaces/${workspaceId}/imports/postman/commit`, record)
}

async function sendFile<Answer>(
  path: string,
  record: OpenApiImportBody | PostmanImportBody,
  signal?: AbortSignal,
): Promise<Answer> {
  const body = await bodyWithFile(record)
  // The dialog says what is being analysed or written.
  return request<Answer>(path, { method: 'POST', body, signal, progress: 'own' })
}
