export default `
-- All documents of an API have the same. The moment of its first file is as good as any other.
ALTER TABLE documents RENAME COLUMN api_since TO api_id;
ALTER TABLE drafts RENAME COLUMN api_since TO api_id;
UPDATE documents SET api_id = created_at WHERE api_id IS NULL AND coalesce(api_title, api_server) IS NOT NULL;
UPDATE drafts SET api_id = created_at WHERE api_id IS NULL AND coalesce(api_title, api_server) IS NOT NULL;

-- Until now, title and public server told what later files had added to an API.
CREATE TABLE later_files AS
WITH described AS (
  SELECT workspace_id, api_title, api_server, api_id FROM documents
  UNION
  SELECT workspace_id, api_title, api_server, api_id FROM drafts WHERE is_open
), named AS (
  SELECT *, substr(api_server, instr(api_server, '://') + 3) || '/' AS address FROM described
), apis AS (
  SELECT *, min(api_id) OVER (PARTITION BY workspace_id, api_title, api_server) AS first_id FROM named
  WHERE substr(address, 1, instr(address, '/')) GLOB '*.[a-zA-Z]*' AND address NOT GLOB '*.local[/:h]*'
)
SELECT workspace_id, api_id AS later_id, min(first_id) AS first_id FROM apis
WHERE first_id < api_id GROUP BY workspace_id, api_id;
CREATE UNIQUE INDEX later_file ON later_files (workspace_id, later_id);

UPDATE documents SET api_id = first_id FROM later_files AS file
WHERE documents.workspace_id = file.workspace_id AND api_id = later_id;
UPDATE drafts SET api_id = first_id FROM later_files AS file
WHERE drafts.workspace_id = file.workspace_id AND api_id = later_id;
DROP TABLE later_files;
`
