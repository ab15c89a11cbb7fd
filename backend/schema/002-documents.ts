// Long columns stand last, so that lists never read them.
export default `
CREATE TABLE categories (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  parent_id INTEGER REFERENCES categories ON DELETE CASCADE,
  name TEXT NOT NULL,
  sort_order INTEGER NOT NULL,
  latest_version_number INTEGER NOT NULL DEFAULT 0,
  base_url TEXT,
  headers TEXT NOT NULL DEFAULT '[]',
  guide_content TEXT NOT NULL DEFAULT ''
) STRICT;
CREATE INDEX categories_workspace ON categories (workspace_id);
CREATE INDEX categories_parent ON categories (parent_id);

CREATE TABLE category_versions (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  category_id INTEGER NOT NULL REFERENCES categories ON DELETE CASCADE,
  version_number INTEGER NOT NULL,
  -- Whose save in several calls made it; null when it was made at once.
  saved_by INTEGER,
  created_at TEXT NOT NULL,
  parent_id INTEGER,
  sort_order INTEGER NOT NULL,
  name TEXT NOT NULL,
  base_url TEXT,
  headers TEXT NOT NULL,
  guide_content TEXT NOT NULL,
  UNIQUE (category_id, version_number)
) STRICT;

CREATE TABLE documents (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  category_id INTEGER REFERENCES categories ON DELETE CASCADE,
  sort_order INTEGER NOT NULL,
  latest_version_number INTEGER,
  published_version_number INTEGER,
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL,
  document_type TEXT NOT NULL,
  method TEXT,
  endpoint TEXT,
  title TEXT NOT NULL,
  fingerprint TEXT NOT NULL,
  search_text TEXT NOT NULL,
  -- What it began with, until the first save; then its latest version holds the content.
  content TEXT
) STRICT;
CREATE INDEX documents_workspace ON documents (workspace_id, category_id, sort_order);
CREATE INDEX documents_category ON documents (category_id);

CREATE TABLE document_versions (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  document_id INTEGER NOT NULL REFERENCES documents ON DELETE CASCADE,
  version_number INTEGER NOT NULL,
  category_id INTEGER,
  sort_order INTEGER NOT NULL,
  comment TEXT,
  created_at TEXT NOT NULL,
  -- Of the last time that it was published; kept when another version follows.
  published_at TEXT,
  published_by_name TEXT,
  document_type TEXT NOT NULL,
  method TEXT,
  endpoint TEXT,
  title TEXT NOT NULL,
  fingerprint TEXT NOT NULL,
  content TEXT NOT NULL,
  UNIQUE (document_id, version_number)
) STRICT;

-- Proposed changes of documents and of categories. The review history outlives what they changed.
CREATE TABLE drafts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  kind TEXT NOT NULL CHECK (kind IN ('DOCUMENT', 'CATEGORY')),
  -- Null for what Git sync changed by itself.
  author_user_id INTEGER REFERENCES accounts ON DELETE SET NULL,
  status TEXT NOT NULL DEFAULT 'WORKING',
  hidden INTEGER NOT NULL DEFAULT 0,
  -- The document or category; null for a new document.
  source_id INTEGER,
  source_version_id INTEGER,
  source_fingerprint TEXT,
  -- The version that was latest just before the merge.
  baseline_version_id INTEGER,
  -- What the draft was merged into; the document that a new one became, too.
  result_id INTEGER,
  -- Where a new document will lie.
  category_id INTEGER REFERENCES categories ON DELETE SET NULL,
  review_comment TEXT,
  rejection_reason TEXT,
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL,
  document_type TEXT,
  method TEXT,
  endpoint TEXT,
  title TEXT NOT NULL,
  fingerprint TEXT NOT NULL,
  content TEXT NOT NULL
) STRICT;
CREATE INDEX drafts_workspace ON drafts (workspace_id, kind, status);
CREATE INDEX drafts_source ON drafts (source_id, kind);
CREATE INDEX drafts_result ON drafts (result_id, kind);
CREATE INDEX drafts_author ON drafts (author_user_id);
CREATE INDEX drafts_category ON drafts (category_id);

CREATE TABLE header_templates (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  name TEXT NOT NULL,
  headers TEXT NOT NULL,
  updated_at TEXT NOT NULL,
  UNIQUE (workspace_id, name)
) STRICT;
`
