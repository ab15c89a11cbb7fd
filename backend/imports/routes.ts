import { inWorkspace, type Membership, member } from '../base/access.ts'
import type { Reader } from '../base/database.ts'
import { type Incoming, route } from '../base/route.ts'
import { commitOpenApi, commitPostman } from './commit.ts'
import { compareOperations, previewOf } from './compare.ts'
import type { ImportSource, PreparedImport } from './prepare.ts'

/** Those who may not write directly get drafts. */
const importer = inWorkspace('WORKER')

export const importRoutes = [
  route('POST /api/workspaces/:workspaceId/imports/openapi/preview', member, {
    prepare: ({ request }) => prepare(request, 'OPENAPI', false),
    run: (call, prepared) => preview(call, prepared, true),
  }),
  route('POST /api/workspaces/:workspaceId/imports/openapi/commit', importer, {
    prepare: ({ request }) => prepare(request, 'OPENAPI', true),
    run: commitOpenApi,
  }),
  route('POST /api/workspaces/:workspaceId/imports/postman/preview', member, {
    prepare: ({ request }) => prepare(request, 'POSTMAN', false),
    run: (call, prepared) => preview(call, prepared, false),
  }),
  route('POST /api/workspaces/:workspaceId/imports/postman/commit', importer, {
    prepare: ({ request }) => prepare(request, 'POSTMAN', true),
    run: commitPostman,
  }),
]

/** The body may hold a whole file, so it is not even parsed here. */
async function prepare(
  { services, readBytes }: Incoming,
  format: ImportSource['format'],
  withContents: boolean,
): Promise<PreparedImport> {
  const { privateAddresses } = services.outside
  return services.prepareImport({ format, body: await readBytes(), withContents, privateAddresses })
}

function preview(
  { database, workspace }: { readonly database: Reader } & Pick<Membership, 'workspace'>,
  prepared: PreparedImport,
  updatesDuplicates: boolean,
) {
  const compared = compareOperations(database, workspace.id, prepared)
  return previewOf(prepared, compared, updatesDuplicates)
}
