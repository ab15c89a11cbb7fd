export default `
-- The number in derived.ts for which everything was made anew last.
CREATE TABLE derived (number INTEGER NOT NULL) STRICT;
INSERT INTO derived VALUES (0);
`
