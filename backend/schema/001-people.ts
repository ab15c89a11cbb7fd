export default `
CREATE TABLE accounts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  username TEXT NOT NULL UNIQUE,
  display_name TEXT NOT NULL,
  password_hash TEXT,
  terms_agreed_at TEXT,
  privacy_agreed_at TEXT,
  created_at TEXT NOT NULL
) STRICT;

CREATE TABLE sessions (
  token_hash TEXT PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  renewed_at TEXT NOT NULL,
  expires_at TEXT NOT NULL
) STRICT, WITHOUT ROWID;
CREATE INDEX sessions_user ON sessions (user_id);

CREATE TABLE email_codes (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  email TEXT NOT NULL,
  purpose TEXT NOT NULL,
  code_hash TEXT NOT NULL,
  wrong_tries INTEGER NOT NULL DEFAULT 0,
  expires_at TEXT NOT NULL,
  UNIQUE (email, purpose)
) STRICT;

CREATE TABLE pending_signups (
  token_hash TEXT PRIMARY KEY,
  email TEXT NOT NULL,
  display_name TEXT NOT NULL,
  expires_at TEXT NOT NULL
) STRICT, WITHOUT ROWID;

-- A window that waits under a request id gets a second token for the same sign-in; the first one used counts.
CREATE TABLE desktop_tokens (
  token_hash TEXT PRIMARY KEY,
  user_id INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  request_hash TEXT UNIQUE,
  second_token_hash TEXT UNIQUE,
  expires_at TEXT NOT NULL
) STRICT, WITHOUT ROWID;

CREATE TABLE workspaces (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  name TEXT NOT NULL,
  scope TEXT NOT NULL CHECK (scope IN ('PERSONAL', 'TEAM')),
  sample INTEGER NOT NULL DEFAULT 0,
  owner_user_id INTEGER REFERENCES accounts ON DELETE SET NULL,
  xml_enabled INTEGER NOT NULL DEFAULT 0,
  branding_name TEXT,
  branding_logo TEXT,
  hide_branding INTEGER NOT NULL DEFAULT 0,
  share_domain TEXT,
  share_domain_active INTEGER NOT NULL DEFAULT 0,
  share_domain_requested_at TEXT,
  share_domain_activated_at TEXT,
  created_at TEXT NOT NULL
) STRICT;

CREATE TABLE members (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  user_id INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  role TEXT NOT NULL CHECK (role IN ('VIEWER', 'WORKER', 'EDITOR', 'ADMIN')),
  ai INTEGER NOT NULL DEFAULT 0,
  git INTEGER NOT NULL DEFAULT 0,
  joined_at TEXT NOT NULL,
  UNIQUE (workspace_id, user_id)
) STRICT;
CREATE INDEX members_user ON members (user_id);

CREATE TABLE integration_roles (
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  role TEXT NOT NULL,
  ai INTEGER NOT NULL,
  git INTEGER NOT NULL,
  PRIMARY KEY (workspace_id, role)
) STRICT, WITHOUT ROWID;

CREATE TABLE grants (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  member_id INTEGER NOT NULL REFERENCES members ON DELETE CASCADE,
  category_id INTEGER REFERENCES categories ON DELETE CASCADE,
  document_id INTEGER REFERENCES documents ON DELETE CASCADE,
  can_edit INTEGER NOT NULL,
  can_review INTEGER NOT NULL,
  can_publish INTEGER NOT NULL,
  UNIQUE (member_id, category_id),
  UNIQUE (member_id, document_id),
  CHECK ((category_id IS NULL) <> (document_id IS NULL))
) STRICT;
CREATE INDEX grants_category ON grants (category_id);
CREATE INDEX grants_document ON grants (document_id);

CREATE TABLE invitations (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  email TEXT NOT NULL,
  role TEXT NOT NULL,
  status TEXT NOT NULL DEFAULT 'PENDING',
  token TEXT NOT NULL UNIQUE,
  invited_by INTEGER REFERENCES accounts ON DELETE SET NULL,
  mail_sent INTEGER NOT NULL DEFAULT 0,
  mail_status TEXT,
  created_at TEXT NOT NULL,
  expires_at TEXT NOT NULL
) STRICT;
CREATE INDEX invitations_workspace ON invitations (workspace_id);
CREATE INDEX invitations_email ON invitations (email);

-- A newer notification about the same subject takes the place of the older one.
CREATE TABLE notifications (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user_id INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  subject TEXT NOT NULL,
  type TEXT NOT NULL,
  title TEXT NOT NULL,
  message TEXT NOT NULL,
  target_workspace_id INTEGER REFERENCES workspaces ON DELETE CASCADE,
  source_document_id INTEGER NOT NULL REFERENCES documents ON DELETE CASCADE,
  published_document_id INTEGER,
  version_number INTEGER NOT NULL,
  published_at TEXT NOT NULL,
  created_at TEXT NOT NULL,
  read_at TEXT,
  UNIQUE (user_id, subject)
) STRICT;
CREATE INDEX notifications_subject ON notifications (subject);
CREATE INDEX notifications_workspace ON notifications (target_workspace_id);
CREATE INDEX notifications_document ON notifications (source_document_id);
CREATE INDEX notifications_unread ON notifications (user_id, published_at) WHERE read_at IS NULL;

-- No reference to documents, versions and drafts: the log outlives them.
CREATE TABLE activities (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  kind TEXT NOT NULL,
  title TEXT NOT NULL,
  message TEXT NOT NULL,
  document_id INTEGER,
  version_id INTEGER,
  draft_id INTEGER,
  actor_user_id INTEGER REFERENCES accounts ON DELETE SET NULL,
  actor_role TEXT,
  actor_name TEXT NOT NULL,
  draft_author_name TEXT,
  created_at TEXT NOT NULL
) STRICT;
CREATE INDEX activities_workspace ON activities (workspace_id, id);
CREATE INDEX activities_draft ON activities (draft_id);
CREATE INDEX activities_actor ON activities (actor_user_id);

CREATE TABLE contact_inquiries (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  inquiry TEXT NOT NULL,
  created_at TEXT NOT NULL
) STRICT;

CREATE TABLE homepage_visits (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  visit TEXT NOT NULL,
  created_at TEXT NOT NULL
) STRICT;
`
