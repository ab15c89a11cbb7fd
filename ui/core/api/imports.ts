import type { Id } from '../../../contract/api/common.ts'
import type {
  ImportPreview,
  OpenApiCommitResult,
  OpenApiImportBody,
  PostmanCommitResult,
  PostmanImportBody,
} from '../../../contract/api/imports.ts'
import { LARGEST_UPLOAD } from '../../../contract/constants.ts'
import { bodyWithFile } from '../http/longBody.ts'
import { request } from '../http/request.ts'
import { translate } from '../language/translate.ts'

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

const MEGABYTE = 1024 * 1024

/** The backend would refuse a longer source, but only once it has arrived. */
export function requireSendable(bytes: number): void {
  if (bytes <= LARGEST_UPLOAD) return
  throw new Error(
    translate('원본의 크기가 {0}MB로, 한 번에 보낼 수 있는 {1}MB를 넘습니다.', {
      0: Math.ceil(bytes / MEGABYTE),
      1: LARGEST_UPLOAD / MEGABYTE,
    }),
  )
}

async function sendFile<Answer>(
  path: string,
  record: OpenApiImportBody | PostmanImportBody,
  signal?: AbortSignal,
): Promise<Answer> {
  const body = await bodyWithFile(record)
  requireSendable(typeof body === 'string' ? body.length : body.size)
  // The dialog says what is being analysed or written.
  return request<Answer>(path, { method: 'POST', body, signal, progress: 'own' })
}
