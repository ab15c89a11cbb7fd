import type { Id } from '../../../contract/api/common.ts'
import type {
  ExpectedImport,
  OpenApiImportBody,
  PostmanImportBody,
} from '../../../contract/api/imports.ts'
import { LARGEST_UPLOAD } from '../../../contract/constants.ts'
import { call } from '../http/call.ts'
import { bodyWithFile } from '../http/longBody.ts'
import { refusalOf } from '../http/refusalOf.ts'
import { translate } from '../language/translate.ts'

export async function previewOpenApiImport(
  workspaceId: Id,
  body: OpenApiImportBody,
  signal?: AbortSignal,
) {
  return call(
    'POST /api/workspaces/:workspaceId/imports/openapi/preview',
    { workspaceId, body },
    { signal, ...(await asFile(body)) },
  )
}

export async function commitOpenApiImport(
  workspaceId: Id,
  body: OpenApiImportBody & ExpectedImport,
) {
  return call(
    'POST /api/workspaces/:workspaceId/imports/openapi/commit',
    { workspaceId, body },
    await asFile(body),
  )
}

export async function previewPostmanImport(workspaceId: Id, body: PostmanImportBody) {
  return call(
    'POST /api/workspaces/:workspaceId/imports/postman/preview',
    { workspaceId, body },
    await asFile(body),
  )
}

export async function commitPostmanImport(
  workspaceId: Id,
  body: PostmanImportBody & ExpectedImport,
) {
  return call(
    'POST /api/workspaces/:workspaceId/imports/postman/commit',
    { workspaceId, body },
    await asFile(body),
  )
}

/** Anything else would be imported by now than the user has confirmed. */
export function isOtherImport(failure: unknown): boolean {
  return (
    refusalOf<'POST /api/workspaces/:workspaceId/imports/openapi/commit', boolean>(failure, {
      IMPORT_CHANGED: true,
    }) ?? false
  )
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

async function asFile(body: OpenApiImportBody | PostmanImportBody) {
  const written = await bodyWithFile(body)
  requireSendable(typeof written === 'string' ? written.length : written.size)
  return { written }
}
