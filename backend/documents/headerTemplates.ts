import type { Id } from '../../contract/api/common.ts'
import type { HeaderTemplate } from '../../contract/api/drafts.ts'
import type { HeaderRowBody } from '../../contract/api/rows.ts'
import type { Change } from '../base/change.ts'
import type { Reader } from '../base/database.ts'
import { requireName } from '../base/input.ts'
import { headersWithIds } from './content.ts'
import { documentFailure } from './failures.ts'

/** The last saved one comes first. */
export function listHeaderTemplates(database: Reader, workspaceId: Id): HeaderTemplate[] {
  return database.all<TemplateRow>`
    SELECT id, name, headers, updated_at AS updatedAt FROM header_templates
    WHERE workspace_id = ${workspaceId} ORDER BY updated_at DESC, id DESC`.map(toTemplate)
}

/** A name that is there already gets the new rows. */
export function saveHeaderTemplate(
  { database, now }: Change,
  workspaceId: Id,
  sent: { readonly name: string; readonly headers: readonly HeaderRowBody[] },
): HeaderTemplate {
  if (sent.name.trim() === '') throw documentFailure('TEMPLATE_NAME_REQUIRED')
  if (sent.headers.length === 0) throw documentFailure('TEMPLATE_EMPTY')
  const name = requireName(sent.name)
  database.run`
    INSERT INTO header_templates (workspace_id, name, headers, updated_at)
    VALUES (${workspaceId}, ${name}, ${JSON.stringify(sent.headers)}, ${now})
    ON CONFLICT (workspace_id, name) DO UPDATE SET
      headers = excluded.headers, updated_at = excluded.updated_at`
  return toTemplate(database.only<TemplateRow>`
    SELECT id, name, headers, updated_at AS updatedAt FROM header_templates
    WHERE workspace_id = ${workspaceId} AND name = ${name}`)
}

type TemplateRow = Omit<HeaderTemplate, 'headers'> & { readonly headers: string }

function toTemplate(row: TemplateRow): HeaderTemplate {
  return { ...row, headers: headersWithIds(JSON.parse(row.headers), 300_000) }
}
