const DAY = `'2026-03-01T09:00:00.000Z'`
const NEXT_DAY = `'2026-03-02T07:00:00.000Z'`
const LATER = `'2026-04-01T09:00:00.000Z'`

/**
 * Rows as the programs of earlier numbers wrote them, for the test that opens their databases: one holds those of its
 * own number and of all before it. A step with a new table brings a row for it. Fingerprints and search texts of
 * documents are of a kind that no program knows any longer.
 */
export const EARLIER_ROWS: Readonly<Record<number, string>> = {
  2: `
-- Anna leads a team with Ben, and is signed in with the token "anna".
INSERT INTO accounts (username, display_name, created_at)
VALUES ('anna@example.com', 'Anna', ${DAY}), ('ben@example.com', 'Ben', ${DAY});
INSERT INTO sessions VALUES ('VVebVXiW0M4XZMR_7WRPmzX1i61iBnSvI_NW2A7QxQM', 1, ${NEXT_DAY}, ${LATER});
-- Left out since 20, where the table is another.
INSERT OR IGNORE INTO email_codes (email, purpose, code_hash, expires_at) VALUES ('cleo@example.com', 'SIGN_UP', 'x', ${LATER});
INSERT INTO pending_signups VALUES ('x', 'cleo@example.com', 'Cleo', ${LATER});
INSERT INTO desktop_tokens (token_hash, user_id, expires_at) VALUES ('x', 2, ${LATER});
INSERT INTO workspaces (name, scope, owner_user_id, created_at, branding_logo)
VALUES
  ('결제 팀', 'TEAM', 1, ${DAY}, 'https://elsewhere.example/logo.png'),
  ('Anna', 'PERSONAL', 1, ${DAY}, 'data:image/png;base64,iVBORw0KGgo=');
INSERT INTO members (workspace_id, user_id, role, joined_at)
VALUES (1, 1, 'ADMIN', ${DAY}), (1, 2, 'WORKER', ${DAY}), (2, 1, 'ADMIN', ${DAY});
INSERT INTO integration_roles VALUES (1, 'EDITOR', 1, 0);
INSERT INTO invitations (workspace_id, email, role, token, created_at, expires_at)
VALUES (1, 'cleo@example.com', 'VIEWER', 'x', ${DAY}, ${LATER});
INSERT INTO activities (workspace_id, kind, title, message, actor_name, created_at)
VALUES (1, 'DRAFT_STARTED', '주문', '', 'Ben', ${DAY});
INSERT INTO contact_inquiries (inquiry, created_at) VALUES ('{}', ${DAY});
INSERT INTO homepage_visits (visit, created_at) VALUES ('{}', ${DAY});
INSERT INTO header_templates (workspace_id, name, headers, updated_at) VALUES (1, '인증', '[]', ${DAY});

INSERT INTO categories (workspace_id, name, sort_order, latest_version_number, guide_content)
VALUES (1, '결제', 0, 2, '새 안내');
INSERT INTO category_versions (category_id, version_number, created_at, sort_order, name, headers, guide_content)
VALUES (1, 1, ${DAY}, 0, '결제', '[]', '안내'), (1, 2, ${NEXT_DAY}, 0, '결제', '[]', '새 안내');
INSERT INTO grants (member_id, category_id, can_edit, can_review, can_publish) VALUES (2, 1, 1, 0, 0);

-- One document has two versions, the other was never saved.
INSERT INTO documents (workspace_id, category_id, sort_order, latest_version_number, created_at, updated_at,
  document_type, method, endpoint, title, fingerprint, search_text, content)
VALUES
  (1, 1, 0, 2, ${DAY}, ${NEXT_DAY}, 'API', 'GET', '/orders', '주문 목록', 'old', 'old', NULL),
  (1, 1, 1, NULL, ${DAY}, ${DAY}, 'TEXT', NULL, NULL, '시작', 'old', 'old',
    '{"title":"시작","documentType":"TEXT","content":"<p>첫 호출</p>"}');
INSERT INTO document_versions (document_id, version_number, sort_order, created_at, document_type, method, endpoint,
  title, fingerprint, content)
VALUES
  (1, 1, 0, ${DAY}, 'API', 'GET', '/orders', '주문', 'old', '{"title":"주문","endpoint":"/orders"}'),
  (1, 2, 0, ${NEXT_DAY}, 'API', 'GET', '/orders', '주문 목록', 'old',
    '{"title":"주문 목록","description":"모든 고객","endpoint":"/orders"}');
INSERT INTO notifications (user_id, subject, type, title, message, source_document_id, version_number, published_at,
  created_at)
VALUES (1, 'x', 'DOCUMENT_APPROVED', '주문', '', 1, 1, ${DAY}, ${DAY});

-- Ben's change of the first version, in every state that it can be in.
INSERT INTO drafts (workspace_id, kind, author_user_id, status, source_id, source_version_id, source_fingerprint,
  baseline_version_id, review_comment, created_at, updated_at, document_type, method, endpoint, title, fingerprint,
  content)
SELECT 1, 'DOCUMENT', 2, value, 1, 1, 'old', iif(value = 'MERGED', 1, NULL), '', ${DAY}, ${DAY}, 'API', 'GET',
  '/orders', '급한 주문', 'old', '{"title":"급한 주문","endpoint":"/orders"}'
FROM json_each('["REVIEW_REQUESTED","WORKING","REJECTED","MERGED"]');
-- A decision on a document that was deleted since, and a category that is to get another name.
INSERT INTO drafts (workspace_id, kind, author_user_id, status, hidden, source_id, source_version_id,
  source_fingerprint, baseline_version_id, review_comment, created_at, updated_at, title, fingerprint, content)
VALUES
  (1, 'DOCUMENT', 2, 'MERGED', 1, 9, 9, 'title old', 9, '', ${DAY}, ${DAY}, '환불', 'title new', '{"title":"환불"}'),
  (1, 'CATEGORY', 2, 'REVIEW_REQUESTED', 0, 1, 1, 'keYcAFeSIBYP K-iMpCQsdugl l9Fw4VUO7kr8 oehpN-BrMVM1', NULL, '',
    ${DAY}, ${DAY}, '카드', 'iLHM51ob4SUG K-iMpCQsdugl l9Fw4VUO7kr8 oehpN-BrMVM1',
    '{"name":"카드","baseUrl":null,"headers":[],"guideContent":"안내"}');`,

  3: `
UPDATE documents SET published_version_number = 1 WHERE id = 1;
UPDATE document_versions SET published_at = ${DAY}, published_by_name = 'Anna' WHERE id = 1;
INSERT INTO published_documents (workspace_id, document_id, version_id, category_id) VALUES (1, 1, 1, 1);
INSERT INTO seen_publications VALUES (1, 2, ${DAY});
INSERT INTO direct_shares (request, published_document_id, source_type, target_email, status, shared_by, shared_at)
VALUES ('x', 1, 'DOCUMENT', 'anna@example.com', 'ACCEPTED', 2, ${DAY});
INSERT INTO public_links (workspace_id, token, label, target_type, created_by, created_at)
VALUES (1, 'link', '주문', 'DOCUMENT', 1, ${DAY});
INSERT INTO public_link_documents VALUES (1, 0, 1);
INSERT INTO public_link_visits (link_id, target_label, visited_at) VALUES (1, '주문', ${DAY});`,

  5: `
INSERT INTO git_repositories (provider, path) VALUES ('LOCAL', 'orders.git');
INSERT INTO git_connections (workspace_id, repository_id, branch_name, document_source, path, category_id)
VALUES (1, 1, 'main', 'OPENAPI', 'openapi.json', 1);
INSERT INTO git_jobs (connection_id, commit_sha, status, created_at, finished_at)
VALUES (1, 'abc', 'DONE', ${DAY}, ${DAY});
INSERT INTO git_documents VALUES (1, 1, 2);`,

  // From here on, the rejected draft has its copy in the history.
  7: `
INSERT INTO drafts (workspace_id, kind, author_user_id, status, hidden, source_id, source_version_id,
  source_fingerprint, baseline_version_id, review_comment, created_at, updated_at, document_type, method, endpoint,
  title, fingerprint, content)
SELECT workspace_id, kind, author_user_id, status, 1, source_id, source_version_id, source_fingerprint, 1,
  review_comment, created_at, updated_at, document_type, method, endpoint, title, fingerprint, content
FROM drafts WHERE status = 'REJECTED';`,

  // From here on, what waits lies on the latest version, whose title it replaces.
  8: `
INSERT INTO replaced_sections VALUES (1, '문서 제목', 2);
UPDATE drafts SET source_version_id = 2, updated_at = '2026-03-01T09:00:00.001Z',
  content = '{"title":"급한 주문","description":"모든 고객","endpoint":"/orders"}'
WHERE id = 1;
UPDATE drafts SET source_version_id = 2, updated_at = '2026-03-01T09:00:00.001Z',
  source_fingerprint = replace(source_fingerprint, 'oehpN-BrMVM1', 'DWd5F6v3SdUa'),
  fingerprint = replace(fingerprint, 'oehpN-BrMVM1', 'DWd5F6v3SdUa'), content = replace(content, '안내', '새 안내')
WHERE id = 6;`,

  // From here on, no logo is an address.
  13: `
UPDATE workspaces SET branding_logo = NULL WHERE id = 1;
INSERT INTO known_networks VALUES (1, 'x', ${NEXT_DAY});`,

  16: `
INSERT INTO import_bases (document_id, reading, version_id, fingerprint) VALUES (1, 1, 1, 'old');
INSERT INTO import_bases (draft_id, reading, fingerprint, content)
VALUES (2, 1, 'old', '{"title":"주문","endpoint":"/orders"}');`,

  20: `
INSERT INTO email_codes VALUES ('cleo@example.com', 'SIGN_UP', 'x', 'x', ${LATER});`,
}
