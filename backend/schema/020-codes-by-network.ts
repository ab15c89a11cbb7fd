export default `
-- Whoever asks for a code elsewhere takes none from the owner of the address. They live for minutes: none is kept.
DROP TABLE email_codes;
CREATE TABLE email_codes (
  email TEXT NOT NULL,
  purpose TEXT NOT NULL,
  network_hash TEXT NOT NULL,
  code_hash TEXT NOT NULL,
  expires_at TEXT NOT NULL,
  PRIMARY KEY (email, purpose, network_hash)
) STRICT, WITHOUT ROWID;
`
