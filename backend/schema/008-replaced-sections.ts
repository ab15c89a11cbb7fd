export default `
-- In which sections a draft takes the place of what a colleague changed officially, and in which version that was.
CREATE TABLE replaced_sections (
  draft_id INTEGER NOT NULL REFERENCES drafts ON DELETE CASCADE,
  section TEXT NOT NULL,
  version_number INTEGER NOT NULL,
  PRIMARY KEY (draft_id, section)
) STRICT, WITHOUT ROWID;
`
