export default `
-- What readers see of a document. Its id stays when another version is published.
CREATE TABLE published_documents (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  document_id INTEGER NOT NULL UNIQUE REFERENCES documents ON DELETE CASCADE,
  version_id INTEGER NOT NULL UNIQUE REFERENCES document_versions ON DELETE CASCADE,
  -- Where the document lay when it was published.
  category_id INTEGER REFERENCES categories ON DELETE SET NULL
) STRICT;
CREATE INDEX published_documents_workspace ON published_documents (workspace_id);
CREATE INDEX published_documents_category ON published_documents (category_id);

CREATE TABLE seen_publications (
  published_document_id INTEGER NOT NULL REFERENCES published_documents ON DELETE CASCADE,
  user_id INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  seen_at TEXT NOT NULL,
  PRIMARY KEY (published_document_id, user_id)
) STRICT, WITHOUT ROWID;

CREATE TABLE direct_shares (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  -- The same for all documents that were shared at once.
  request TEXT NOT NULL,
  published_document_id INTEGER NOT NULL REFERENCES published_documents ON DELETE CASCADE,
  source_type TEXT NOT NULL CHECK (source_type IN ('DOCUMENT', 'CATEGORY')),
  -- Whoever has this address now or will have it.
  target_email TEXT,
  target_workspace_id INTEGER REFERENCES workspaces ON DELETE CASCADE,
  status TEXT NOT NULL DEFAULT 'PENDING' CHECK (status IN ('PENDING', 'ACCEPTED', 'DECLINED')),
  shared_by INTEGER REFERENCES accounts ON DELETE SET NULL,
  shared_at TEXT NOT NULL,
  answered_at TEXT,
  declined_version_id INTEGER,
  CHECK ((target_email IS NULL) <> (target_workspace_id IS NULL))
) STRICT;
CREATE INDEX direct_shares_document ON direct_shares (published_document_id);
CREATE INDEX direct_shares_request ON direct_shares (request);
CREATE INDEX direct_shares_email ON direct_shares (target_email, status);
CREATE INDEX direct_shares_workspace ON direct_shares (target_workspace_id, status);

CREATE TABLE public_links (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  token TEXT NOT NULL UNIQUE,
  label TEXT NOT NULL,
  target_type TEXT NOT NULL CHECK (target_type IN ('DOCUMENT', 'CATEGORY')),
  password_hash TEXT,
  created_by INTEGER REFERENCES accounts ON DELETE SET NULL,
  created_at TEXT NOT NULL,
  expires_at TEXT,
  revoked_at TEXT
) STRICT;
CREATE INDEX public_links_workspace ON public_links (workspace_id);

CREATE TABLE public_link_documents (
  link_id INTEGER NOT NULL REFERENCES public_links ON DELETE CASCADE,
  position INTEGER NOT NULL,
  published_document_id INTEGER NOT NULL REFERENCES published_documents ON DELETE CASCADE,
  PRIMARY KEY (link_id, position)
) STRICT, WITHOUT ROWID;
CREATE INDEX public_link_documents_document ON public_link_documents (published_document_id);

CREATE TABLE public_link_visits (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  link_id INTEGER NOT NULL REFERENCES public_links ON DELETE CASCADE,
  -- Null for the link itself. No reference: the log outlives its documents.
  published_document_id INTEGER,
  target_label TEXT NOT NULL,
  user_id INTEGER REFERENCES accounts ON DELETE SET NULL,
  client_ip TEXT,
  user_agent TEXT,
  visited_at TEXT NOT NULL
) STRICT;
CREATE INDEX public_link_visits_link ON public_link_visits (link_id, visited_at);
`
