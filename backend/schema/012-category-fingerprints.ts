export default `
-- What tells versions apart. The index holds all that is read of the many between two others: a row may have 20 MB.
ALTER TABLE category_versions ADD COLUMN fingerprint TEXT NOT NULL DEFAULT '';
CREATE INDEX category_versions_fingerprint ON category_versions (category_id, version_number, fingerprint);
`
