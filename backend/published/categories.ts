import type { Id } from '../../contract/api/common.ts'
import type { CategoryPreview } from '../../contract/api/published.ts'
import { categoryChain, guideTrail } from '../content/categories.ts'
import { inheritedSettings } from '../content/inheritance.ts'
import { list, type Reader } from '../database/database.ts'

/** What readers see of a category as it is now; all values are empty for an uncategorised document. */
export function previewCategory(database: Reader, categoryId: Id | null): CategoryPreview {
  const chain = categoryChain(database, categoryId)
  const { effectiveBaseUrl, effectiveHeaders } = inheritedSettings(chain)
  const categoryGuides = guideTrail(database, chain)
  return {
    categoryPath: chain.map(({ name }) => name),
    baseUrl: effectiveBaseUrl,
    categoryHeaders: effectiveHeaders,
    guideContent: categoryGuides.at(-1)?.guideContent ?? '',
    categoryGuides,
  }
}

/** Those in which a published document of the workspace lies. */
export function publishedCategories(database: Reader, workspaceId: Id): readonly (Id | null)[] {
  return database.all<{ id: Id | null }>`
    SELECT DISTINCT category_id AS id FROM published_documents
    WHERE workspace_id = ${workspaceId}`.map(({ id }) => id)
}

interface PathStep {
  readonly id: Id
  readonly name: string
  readonly baseUrl: string | null
}

/** Each of these categories with all above it, the root first, without the long texts that lists never show. */
export function readPaths(
  database: Reader,
  categoryIds: readonly (Id | null)[],
): ReadonlyMap<Id | null, readonly PathStep[]> {
  const ids = [...new Set(categoryIds)].filter((id) => id !== null)
  const paths = new Map<Id, PathStep[]>(ids.map((id) => [id, []]))
  const rows = database.all<PathStep & { readonly start: Id }>`
    WITH RECURSIVE above (start, id, distance) AS (
      SELECT value, value, 0 FROM json_each(${list(ids)})
      UNION ALL
      SELECT start, parent_id, distance + 1
      -- CROSS: else each step searches the subcategories of all workspaces.
      FROM above CROSS JOIN categories USING (id) WHERE parent_id IS NOT NULL
    )
    SELECT start, id, name, base_url AS baseUrl
    FROM above JOIN categories USING (id) ORDER BY start, distance DESC`
  for (const { start, ...step } of rows) paths.get(start)?.push(step)
  return paths
}

/** The category that a reader names by its path: one of those given, or one above them; null for no path. */
export function findByPath(
  database: Reader,
  categoryIds: readonly (Id | null)[],
  path: readonly string[],
  /** Which of several with this path; else the first. */
  wantedId?: Id,
): Id | null | undefined {
  if (path.length === 0) return null
  const paths = [...readPaths(database, categoryIds).values()]
  return paths
    .filter((steps) => path.every((name, index) => steps[index]?.name === name))
    .map((steps) => steps[path.length - 1]?.id)
    .find((id) => wantedId === undefined || id === wantedId)
}
