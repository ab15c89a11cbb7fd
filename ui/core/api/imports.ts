import type { Id } from '../../../contract/api/common.ts'
import type {
  ImportPreview,
  OpenApiCommitResult,
  OpenApiImportBody,
  PostmanCommitResult,
  PostmanImportBody,
} from '../../../contract/api/imports.ts'
import { write } from './write.ts'

/** The dialog says what is being analysed or written. */
const progress = 'own'

export function previewOpenApiImport(
  workspaceId: Id,
  record: OpenApiImportBody,
  signal?: AbortSignal,
): Promise<ImportPreview> {
  return write('POST', `/api/workspaces/${workspaceId}/imports/openapi/preview`, record, {
    signal,
    progress,
  })
}

export function commitOpenApiImport(
  workspaceId: Id,
  record: OpenApiImportBody,
): Promise<OpenApiCommitResult> {
  return write('POST', `/api/workspaces/${workspaceId}/imports/openapi/commit`, record, {
    progress,
  })
}

export function previewPostmanImport(
  workspaceId: Id,
  record: PostmanImportBody,
): Promise<ImportPreview> {
  return write('POST', `/api/workspaces/${workspaceId}/imports/postman/preview`, record, {
    progress,
  })
}

export function commitPostmanImport(
  workspaceId: Id,
  record: PostmanImportBody,
): Promise<PostmanCommitResult> {
  return write('POST', `/api/workspaces/${workspaceId}/imports/postman/commit`, record, {
    progress,
  })
}
