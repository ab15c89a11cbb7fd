export default `
-- What the last file or push said of a document, or of the document that a draft proposes. The next one changes only
-- what it says differently.
CREATE TABLE import_bases (
  id INTEGER PRIMARY KEY,
  document_id INTEGER UNIQUE REFERENCES documents ON DELETE CASCADE,
  draft_id INTEGER UNIQUE REFERENCES drafts ON DELETE CASCADE,
  -- The number of the rules by which the file was read; 0 where nobody knows.
  reading INTEGER NOT NULL,
  -- The version of the document that says the same. Where there is none, the content stands here.
  version_id INTEGER,
  fingerprint TEXT NOT NULL,
  content TEXT,
  CHECK ((document_id IS NULL) <> (draft_id IS NULL)),
  CHECK ((version_id IS NULL) <> (content IS NULL))
) STRICT;

-- Until now a document became what the file said: with the import itself, with a push, or when a draft was approved
-- that an import had proposed.
INSERT INTO import_bases (document_id, reading, version_id, fingerprint)
SELECT document_id, 0, max(id), fingerprint FROM document_versions
WHERE comment = 'OpenAPI 가져오기' OR comment GLOB 'Git 자동 승인 · *' OR id IN (
  SELECT approved.id FROM drafts JOIN document_versions AS approved ON approved.document_id = result_id
    AND approved.version_number = 1 + coalesce(
      (SELECT version_number FROM document_versions WHERE document_versions.id = baseline_version_id), 0)
  WHERE kind = 'DOCUMENT' AND status = 'MERGED' AND (api_title IS NOT NULL OR api_server IS NOT NULL))
GROUP BY document_id;
`
