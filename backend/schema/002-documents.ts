// Rights and the dashboard read these columns; the documents family adds its own.
export default `
CREATE TABLE categories (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  parent_id INTEGER REFERENCES categories ON DELETE CASCADE,
  name TEXT NOT NULL,
  sort_order INTEGER NOT NULL
) STRICT;
CREATE INDEX categories_workspace ON categories (workspace_id);
CREATE INDEX categories_parent ON categories (parent_id);

CREATE TABLE documents (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  workspace_id INTEGER NOT NULL REFERENCES workspaces ON DELETE CASCADE,
  category_id INTEGER REFERENCES categories ON DELETE CASCADE,
  title TEXT NOT NULL,
  latest_version_number INTEGER,
  published_version_number INTEGER,
  sort_order INTEGER NOT NULL
) STRICT;
CREATE INDEX documents_workspace ON documents (workspace_id, category_id);
CREATE INDEX documents_category ON documents (category_id);
`
