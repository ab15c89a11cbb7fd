export default `
-- The draft that an activity is about, also where it changes a category, which the log can't name. It tells who may
-- know of it.
ALTER TABLE activities ADD COLUMN about_draft_id INTEGER;
UPDATE activities SET about_draft_id = draft_id;
`
