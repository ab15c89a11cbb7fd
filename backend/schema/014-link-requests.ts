export default `
-- With which its maker asked for a link, and asks again when no answer came.
ALTER TABLE public_links ADD COLUMN request_key TEXT;
CREATE UNIQUE INDEX public_links_request ON public_links (workspace_id, created_by, request_key);
`
