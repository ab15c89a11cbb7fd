import { z } from 'zod'
import { inWorkspace, member } from '../base/access.ts'
import { route } from '../base/route.ts'
import type { Services } from '../base/services.ts'
import { categoryName } from './analysis.ts'
import { commitOpenApi, commitPostman } from './commit.ts'
import { compareOperations, previewOf } from './compare.ts'
import { download } from './download.ts'
import { importFailure } from './failures.ts'

const text = z
  .string()
  .nullish()
  .transform((sent) => sent?.trim() ?? '')
const uncategorizedCategoryName = text.transform((name) => categoryName(name) || '미분류')

const openApiBody = z.object({ content: text, sourceUrl: text, uncategorizedCategoryName })
const postmanBody = z.object({ content: text, uncategorizedCategoryName })

/** Those who may not write directly get drafts. */
const importer = inWorkspace('WORKER')

export const importRoutes = [
  route('POST /api/workspaces/:workspaceId/imports/openapi/preview', member, {
    body: openApiBody,
    prepare: ({ services, body }) => prepareOpenApi(services, body, false),
    run: ({ database, workspace, body }, prepared) => {
      const name = body.uncategorizedCategoryName
      return previewOf(prepared, compareOperations(database, workspace.id, prepared, name), true)
    },
  }),
  route('POST /api/workspaces/:workspaceId/imports/openapi/commit', importer, {
    body: openApiBody,
    prepare: ({ services, body }) => prepareOpenApi(services, body, true),
    run: (call, prepared) => commitOpenApi(call, prepared, call.body.uncategorizedCategoryName),
  }),
  route('POST /api/workspaces/:workspaceId/imports/postman/preview', member, {
    body: postmanBody,
    prepare: ({ services, body }) => preparePostman(services, body, false),
    run: ({ database, workspace, body }, prepared) => {
      const name = body.uncategorizedCategoryName
      return previewOf(prepared, compareOperations(database, workspace.id, prepared, name), false)
    },
  }),
  route('POST /api/workspaces/:workspaceId/imports/postman/commit', importer, {
    body: postmanBody,
    prepare: ({ services, body }) => preparePostman(services, body, true),
    run: (call, prepared) => commitPostman(call, prepared, call.body.uncategorizedCategoryName),
  }),
]

async function prepareOpenApi(
  { prepareImport, outside }: Services,
  { content, sourceUrl }: z.infer<typeof openApiBody>,
  withContents: boolean,
) {
  if (content === '' && sourceUrl === '') throw importFailure('OPENAPI_EMPTY')
  const text = content || (await download(sourceUrl, outside.privateAddresses))
  return prepareImport({ format: 'OPENAPI', text, withContents })
}

function preparePostman(
  { prepareImport }: Services,
  { content }: z.infer<typeof postmanBody>,
  withContents: boolean,
) {
  if (content === '') throw importFailure('POSTMAN_EMPTY')
  return prepareImport({ format: 'POSTMAN', text: content, withContents })
}
