export default `
-- The colleague who saved the draft last; null after its author did.
ALTER TABLE drafts ADD COLUMN saved_by INTEGER REFERENCES accounts ON DELETE SET NULL;
`
