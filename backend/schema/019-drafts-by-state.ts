export default `
-- Approved drafts become thousands, while each save lets every window ask for those that are written or wait.
CREATE INDEX drafts_open ON drafts (workspace_id, kind, status) WHERE is_open;
CREATE INDEX drafts_open_source ON drafts (source_id, kind, status) WHERE is_open;
CREATE INDEX drafts_listed ON drafts (workspace_id, kind, coalesce(source_id, -id), updated_at, author_user_id)
  WHERE status = 'MERGED' AND hidden = 0;
`
