export default `
CREATE TABLE known_networks (
  user_id INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
  network_hash TEXT NOT NULL,
  used_at TEXT NOT NULL,
  PRIMARY KEY (user_id, network_hash)
) STRICT, WITHOUT ROWID;
CREATE INDEX known_networks_used ON known_networks (used_at);

-- For an address, the browser of every visitor would call another server.
UPDATE workspaces SET branding_logo = NULL WHERE branding_logo NOT LIKE 'data:image/%';
`
