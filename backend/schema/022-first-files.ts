export default `
-- When the first file, push or analysis of an API came. Without title and public server, nothing else tells it from
-- others.
ALTER TABLE documents ADD COLUMN api_since TEXT;
ALTER TABLE drafts ADD COLUMN api_since TEXT;

UPDATE drafts SET api_since = created_at
WHERE source_id IS NULL AND (api_title IS NOT NULL OR api_server IS NOT NULL
  OR EXISTS (SELECT 1 FROM import_bases WHERE draft_id = drafts.id));
-- Proposals of one file were approved one after the other.
UPDATE documents SET api_since = coalesce((SELECT created_at FROM drafts
  WHERE result_id = documents.id AND kind = 'DOCUMENT' AND source_id IS NULL), created_at)
WHERE api_title IS NOT NULL OR api_server IS NOT NULL
  OR EXISTS (SELECT 1 FROM import_bases WHERE document_id = documents.id);

-- What a later file added belongs to the API beside which most of it lies.
CREATE TABLE later_files AS
WITH RECURSIVE sources (category_id, source_id, address) AS (
  SELECT id, id, coalesce(base_url, file_base_url) FROM categories WHERE parent_id IS NULL
  UNION ALL
  SELECT id, iif(base_url IS NULL AND address IS NOT NULL, source_id, id), coalesce(base_url, address, file_base_url)
  FROM categories JOIN sources ON parent_id = category_id
), described AS (
  SELECT workspace_id, api_title, api_since, category_id FROM documents WHERE api_server IS NULL
  UNION ALL
  SELECT workspace_id, api_title, api_since, category_id FROM drafts
  WHERE api_server IS NULL AND is_open AND category_id IS NOT NULL
), counted AS (
  SELECT workspace_id, coalesce(api_title, '') AS api, api_since AS moment, source_id, count(*) AS size
  FROM described LEFT JOIN sources USING (category_id)
  WHERE api_since IS NOT NULL GROUP BY workspace_id, api, moment, source_id
), files AS (
  SELECT *, max(size) FROM counted GROUP BY workspace_id, api, moment
), apis AS (
  SELECT api, source_id, moment AS since, max(size) FROM counted GROUP BY api, source_id
)
SELECT workspace_id, api, moment, since FROM files JOIN apis USING (api, source_id) WHERE since <> moment;
-- Which may itself be what a later file added.
UPDATE later_files SET since = earlier.since FROM later_files AS earlier
WHERE earlier.workspace_id = later_files.workspace_id AND earlier.api = later_files.api
  AND earlier.moment = later_files.since;

UPDATE documents SET api_since = since FROM later_files AS file
WHERE documents.workspace_id = file.workspace_id AND coalesce(api_title, '') = api AND api_since = moment;
UPDATE drafts SET api_since = since FROM later_files AS file
WHERE drafts.workspace_id = file.workspace_id AND coalesce(api_title, '') = api AND api_since = moment;
DROP TABLE later_files;
`
