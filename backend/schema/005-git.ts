// Neither sources nor specifications are kept: only where they lie and which commit was read.
export default `
-- What may be connected. The server's own repositories are the same for every workspace.
CREATE TABLE git_repositories (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  provider TEXT NOT NULL,
  -- Its name below the folder of the repositories.
  path TEXT NOT NULL,
  -- 0 while it is not in that folder; its connections wait for it to come back.
  listed INTEGER NOT NULL DEFAULT 1,
  UNIQUE (provider, path)
) STRICT;

CREATE TABLE git_connections (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  repository_id INTEGER NOT NULL REFERENCES git_repositories,
  branch_name TEXT NOT NULL,
  document_source TEXT NOT NULL CHECK (document_source IN ('OPENAPI', 'AI_CODE')),
  -- The OpenAPI file, or the folder of the sources.
  path TEXT NOT NULL,
  api_path_prefix TEXT,
  ai_provider TEXT,
  category_id INTEGER UNIQUE REFERENCES categories ON DELETE SET NULL,
  -- Until the first commit makes the category. Without either, the category was deleted.
  planned_category_name TEXT,
  automated INTEGER NOT NULL DEFAULT 1,
  -- The last commit that was applied.
  head_commit_sha TEXT,
  UNIQUE (workspace_id, repository_id, branch_name)
) STRICT;

CREATE TABLE git_jobs (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  connection_id INTEGER NOT NULL REFERENCES git_connections ON DELETE CASCADE,
  commit_sha TEXT NOT NULL,
  status TEXT NOT NULL,
  -- Null where the status says it all.
  message TEXT,
  created_at TEXT NOT NULL,
  finished_at TEXT
) STRICT;
CREATE INDEX git_jobs_connection ON git_jobs (connection_id);
CREATE INDEX git_jobs_open ON git_jobs (id) WHERE finished_at IS NULL;

-- Which connection made a document. With more versions than it wrote, somebody else has changed it.
CREATE TABLE git_documents (
  document_id INTEGER PRIMARY KEY REFERENCES documents ON DELETE CASCADE,
  connection_id INTEGER NOT NULL REFERENCES git_connections ON DELETE CASCADE,
  version_count INTEGER NOT NULL
) STRICT;
CREATE INDEX git_documents_connection ON git_documents (connection_id);
`
