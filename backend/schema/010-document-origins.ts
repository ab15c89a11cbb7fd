export default `
-- The API that an imported document describes, as its file names it. Null for what came from no file.
ALTER TABLE documents ADD COLUMN api_title TEXT;
ALTER TABLE documents ADD COLUMN api_server TEXT;
ALTER TABLE drafts ADD COLUMN api_title TEXT;
ALTER TABLE drafts ADD COLUMN api_server TEXT;
`
