import type { Services } from '../base/services.ts'
import type { Reader } from '../database/database.ts'
import { inWorkspace, type Membership, member } from '../http/access.ts'
import { route } from '../http/route.ts'
import { commitOpenApi, commitPostman } from './commit.ts'
import { compareFile } from './compare.ts'
import { expectedImport, previewToConfirm } from './confirmation.ts'
import { type ImportBody, type ImportFormat, openApiBody, postmanBody, readImport } from './file.ts'

/** Those who may not write directly get drafts. */
const importer = inWorkspace('WORKER')

export const importRoutes = [
  route('POST /api/workspaces/:workspaceId/imports/openapi/preview', member, {
    long: 'IMPORT',
    largeBody: true,
    body: openApiBody,
    answer: (call) => preview(call, 'OPENAPI'),
  }),
  route('POST /api/workspaces/:workspaceId/imports/openapi/commit', importer, {
    long: 'IMPORT',
    largeBody: true,
    body: openApiBody.and(expectedImport),
    prepare: (call) => readToStore(call, 'OPENAPI'),
    run: commitOpenApi,
  }),
  route('POST /api/workspaces/:workspaceId/imports/postman/preview', member, {
    long: 'IMPORT',
    largeBody: true,
    body: postmanBody,
    answer: (call) => preview(call, 'POSTMAN'),
  }),
  route('POST /api/workspaces/:workspaceId/imports/postman/commit', importer, {
    long: 'IMPORT',
    largeBody: true,
    body: postmanBody.and(expectedImport),
    prepare: (call) => readToStore(call, 'POSTMAN'),
    run: commitPostman,
  }),
]

interface Call extends Pick<Membership, 'user' | 'member' | 'workspace'> {
  readonly services: Services
  readonly database: Reader
  readonly body: ImportBody
}

function read({ services, body }: Call, format: ImportFormat) {
  return readImport(format, body, services.outside.privateAddresses)
}

/** Nothing slow is left for the write, during which others wait. */
async function readToStore(call: Call, format: ImportFormat) {
  const file = await read(call, format)
  for (const { stored } of file.operations) stored()
  // What they leave in other files is worked out from what is stored.
  if (file.operations.some(({ unread }) => unread?.parts.size)) {
    await call.services.database.read((database) => compareFile(database, call, file, format))
  }
  return file
}

async function preview(call: Call, format: ImportFormat) {
  const file = await read(call, format)
  return call.services.database.read((database) =>
    previewToConfirm(file, compareFile(database, call, file, format)),
  )
}
