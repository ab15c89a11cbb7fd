export default `
-- Gives the connections of a workspace in the order of their ids, so that the summary sorts nothing.
CREATE INDEX git_connections_workspace ON git_connections (workspace_id);
`
