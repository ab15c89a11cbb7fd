export default `
-- The address that a file or push gave a category, empty when it had none. While it is still the category's own, the
-- next one may change it.
ALTER TABLE categories ADD COLUMN file_base_url TEXT;

-- Until now only files and pushes gave one to a category that they made. Documents keep the server of the last file.
WITH RECURSIVE above (category_id, server) AS (
  SELECT category_id, api_server FROM documents WHERE api_title IS NOT NULL OR api_server IS NOT NULL
  UNION
  SELECT parent_id, server FROM above JOIN categories ON categories.id = category_id
)
UPDATE categories SET file_base_url = base_url
WHERE EXISTS (SELECT 1 FROM git_connections WHERE category_id = categories.id)
  OR EXISTS (
    SELECT 1 FROM above WHERE category_id = categories.id AND base_url IN (server, (
      SELECT first.base_url FROM category_versions AS first
      WHERE first.category_id = categories.id AND version_number = 1)));
`
