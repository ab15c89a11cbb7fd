export default `
-- The first draft of a new document has no source, but makes room for later ones all the same.
DROP INDEX drafts_listed;
CREATE INDEX drafts_listed ON drafts (workspace_id, kind, result_id, updated_at, author_user_id)
  WHERE status = 'MERGED' AND hidden = 0;
`
