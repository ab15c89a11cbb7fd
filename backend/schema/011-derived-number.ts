export default `
-- The number of the code that last made all derived data anew.
CREATE TABLE derived (number INTEGER NOT NULL) STRICT;
INSERT INTO derived VALUES (0);
`
