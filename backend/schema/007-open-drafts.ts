export default `
-- What somebody still writes or waits for. Every other draft is history: the approved ones, and of each rejected
-- one a hidden copy as it was decided on, whatever its author makes of it later.
ALTER TABLE drafts ADD COLUMN is_open INTEGER AS (status <> 'MERGED' AND hidden = 0);

-- For those that were rejected before, with what they hold by now.
INSERT INTO drafts (workspace_id, kind, author_user_id, status, hidden, source_id, source_version_id,
  source_fingerprint, baseline_version_id, category_id, review_comment, rejection_reason, created_at, updated_at,
  document_type, method, endpoint, title, fingerprint, content)
SELECT workspace_id, kind, author_user_id, status, 1, source_id, source_version_id, source_fingerprint,
  source_version_id, category_id, review_comment, rejection_reason, created_at,
  coalesce((SELECT max(created_at) FROM activities WHERE draft_id = drafts.id AND kind = 'REVIEW_REJECTED'),
    updated_at),
  document_type, method, endpoint, title, fingerprint, content
FROM drafts WHERE status = 'REJECTED';
`
