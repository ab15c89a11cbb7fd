-- Deletes what is stored about one person. docs/operating.md says how to run it.
-- Expects a table `request` with one row: the column `email`.
PRAGMA foreign_keys = ON;
PRAGMA secure_delete = ON;
BEGIN IMMEDIATE;

-- Somebody who was only invited, or only wrote to us, has no account: then id and name are null.
CREATE TEMP TABLE person AS
  SELECT lower(trim(email)) AS email, accounts.id, display_name AS name, '탈퇴한 사용자' AS new_name
  FROM request LEFT JOIN accounts ON username = lower(trim(email));

-- Workspaces that nobody else is in go whole, with their documents, shares and links.
DELETE FROM workspaces
WHERE id IN (SELECT workspace_id FROM members WHERE user_id = (SELECT id FROM person))
  AND id NOT IN (SELECT workspace_id FROM members WHERE user_id <> (SELECT id FROM person));

-- Who leads a team is the team's decision: without another administrator nothing is deleted.
CREATE TEMP TABLE leaderless (id INTEGER CONSTRAINT a_team_needs_another_administrator CHECK (id IS NULL));
INSERT INTO leaderless
  SELECT workspace_id FROM members AS own
  WHERE user_id = (SELECT id FROM person) AND NOT EXISTS (
    SELECT 1 FROM members WHERE workspace_id = own.workspace_id AND role = 'ADMIN' AND id <> own.id);

DELETE FROM members WHERE user_id = (SELECT id FROM person);
UPDATE workspaces SET owner_user_id = (
    SELECT user_id FROM members WHERE workspace_id = workspaces.id AND role = 'ADMIN' ORDER BY id LIMIT 1)
WHERE owner_user_id = (SELECT id FROM person);

-- Copies of the name, only where the person acted: a namesake elsewhere keeps his.
CREATE TEMP TABLE acted AS
  SELECT DISTINCT workspace_id FROM activities WHERE actor_user_id = (SELECT id FROM person);
UPDATE document_versions SET published_by_name = new_name FROM person
WHERE published_by_name = name AND document_id IN (SELECT id FROM documents WHERE workspace_id IN acted);
UPDATE notifications SET message = new_name || substr(message, length(name) + 1) FROM person
WHERE instr(message, name || '님이 ') = 1
  AND source_document_id IN (SELECT id FROM documents WHERE workspace_id IN acted);
UPDATE activities SET draft_author_name = new_name FROM person
WHERE draft_author_name = name AND workspace_id IN acted;
UPDATE activities SET actor_name = new_name FROM person WHERE actor_user_id = person.id;
UPDATE activities SET title = new_name || substr(title, length(email) + 1) FROM person
WHERE kind = 'SHARED' AND instr(title, email || ' · ') = 1;

DELETE FROM sessions WHERE user_id = (SELECT id FROM person);
DELETE FROM known_networks WHERE user_id = (SELECT id FROM person);
DELETE FROM desktop_tokens WHERE user_id = (SELECT id FROM person);
DELETE FROM notifications WHERE user_id = (SELECT id FROM person);
DELETE FROM seen_publications WHERE user_id = (SELECT id FROM person);
DELETE FROM public_link_visits WHERE user_id = (SELECT id FROM person);
DELETE FROM email_codes WHERE email = (SELECT email FROM person);
DELETE FROM pending_signups WHERE email = (SELECT email FROM person);
DELETE FROM invitations WHERE email = (SELECT email FROM person);
DELETE FROM direct_shares WHERE target_email = (SELECT email FROM person);
DELETE FROM contact_inquiries WHERE lower(inquiry ->> 'email') = (SELECT email FROM person);

-- The row stays without anything of the person: a draft with no author would count as one from Git.
UPDATE accounts
SET username = 'deleted-' || accounts.id || '@deleted.invalid', display_name = new_name,
  password_hash = NULL, terms_agreed_at = NULL, privacy_agreed_at = NULL
FROM person WHERE accounts.id = person.id;

COMMIT;
