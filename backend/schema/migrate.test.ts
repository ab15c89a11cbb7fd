import { hash } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, onTestFinished, test } from 'vitest'
import { Database } from '../database/database.ts'
import { EARLIER_ROWS } from '../testing/earlierRows.ts'
import { createTestServer } from '../testing/server.ts'
import { migrate, runSteps, STEPS } from './migrate.ts'

// The SQL of steps that databases have run. Lines are only ever added.
const LANDED = {
  '001-people': '68d5705f8dc952176559b2cd492ed60cda8f7d62',
  '002-documents': 'a532397fde52c680d2d1d5136450b79d4520e01e',
  '003-sharing': '9e2fcf93d485f66b3061a29060a7804a25c0a74e',
  '005-git': 'f8e3fb85a89e13cca1c46fd46b2f708d124913cd',
  '006-git-order': 'aab09e377d1b6ae6bbf947615311f0c4bcea3cf3',
  '007-open-drafts': '68acaa6d14c7fbd2191106e7d6c71338152f3f72',
  '008-replaced-sections': '24585a4bacbde5e635e199c2cb790219d83a4d23',
  '010-document-origins': '0442a030e57e3f4d2db4149324abdf28c8898dc4',
  '011-derived-number': '18151fabd41677bcbad45cff0aeb5e9139841f1b',
  '012-category-fingerprints': '11520aaefdf802feef4297aa3584719b3d1ecb6d',
  '013-outsiders': 'f60d135ec662c157abb34afa314bf332310903e7',
  '014-link-requests': '066b32cc71df5fca38414b7f509466fc123db3c2',
  '015-draft-savers': '61b6146f9d32ab8c593b5898efaebac18a8268fb',
  '016-import-bases': '34a09d611e219e31032251ab73b30882bd29bd56',
  '017-activities-of-drafts': '7dcbef39046dcad74f3db722ee4e1d210620abc3',
  '018-file-addresses': 'fc25c173bfe46cd545c59cdb650b48e7202a2afa',
  '019-drafts-by-state': '9be33e999f5680a67a6eaed873b94878888cf693',
  '020-codes-by-network': '857f6a36efe4524859b826cc22cc37adb67c3df9',
  '021-drafts-by-result': 'f25da6f1aa6adc1011fa73910a89e12c9e3e491d',
  '022-first-files': '3801329aa6a7d23ed5000fe2d004196f27193586',
  '023-api-ids': '7e418331059e46e424c3a1c6c432dacc8f068bc0',
}

test('a step that has landed stays as it is', () => {
  expect(
    Object.fromEntries(Object.entries(STEPS).map(([name, step]) => [name, hash('sha1', step)])),
    'Databases never run a changed step again, and run a renamed one twice: put the change into a new one, and add its line here.',
  ).toEqual(LANDED)
})

test('a step that fails leaves nothing behind and is tried again; the others run once', () => {
  const database = openDatabase(':memory:')
  const table = { '021-notes': 'CREATE TABLE notes (text TEXT)' }
  const addNote = "INSERT INTO notes VALUES ('one');"
  expect(() => runSteps(database, { ...table, '022-note': `${addNote} broken off` })).toThrow(
    'syntax error',
  )
  runSteps(database, { ...table, '022-note': addNote })
  runSteps(database, { ...table, '022-note': addNote })
  expect(database.reader.count`SELECT count(*) FROM notes`).toBe(1)
  expect(() => runSteps(database, table)).toThrow('newer version')
})

test.each([
  ['021-notes', '021-marks'],
  ['021-marks', '021-notes'],
])('the branch without %s refuses its database, which gets %s after the merge', (own, other) => {
  const add = (name: string) => ({ [name]: `CREATE TABLE "${name}" (text TEXT)` })
  const database = openDatabase(':memory:')
  runSteps(database, add(own))
  expect(() => runSteps(database, add(other))).toThrow('newer version')
  runSteps(database, { ...add('021-notes'), ...add('021-marks') })
  expect(database.reader.count`SELECT count(*) FROM "021-notes", "021-marks"`).toBe(0)
})

const folder = mkdtempSync(join(tmpdir(), 'quorvane-schema-'))
afterAll(() => rmSync(folder, { recursive: true }))

function openDatabase(path: string) {
  const database = new Database(path)
  onTestFinished(() => database.close())
  return database
}

/** A database as a program with the steps up to this number had left it. */
function openEarlier(number: number) {
  const file = join(mkdtempSync(join(folder, 'data-')), 'quorvane.db')
  const database = openDatabase(file)
  const steps = Object.entries(STEPS).filter(([name]) => Number.parseInt(name, 10) <= number)
  runSteps(database, Object.fromEntries(steps))
  for (const [since, rows] of Object.entries(EARLIER_ROWS)) {
    if (Number(since) <= number) database.execute(rows)
  }
  return { file, database }
}

const WAITING = {
  id: 1,
  status: 'REVIEW_REQUESTED',
  changedSections: ['문서 제목'],
  replacedSections: [{ section: '문서 제목', versionNumber: 2 }],
}
const OWN_CHANGE = { changedSections: ['문서 제목'], replacedSections: [] }

/** What Anna reads, and since which number there is something to read. */
const READS: readonly (readonly [since: number, path: string, answer: object])[] = [
  [
    2,
    '/api/workspaces',
    [
      { name: '결제 팀', currentUserRole: 'ADMIN', brandingLogoDataUrl: null },
      { name: 'Anna', brandingLogoDataUrl: 'data:image/png;base64,iVBORw0KGgo=' },
    ],
  ],
  [2, '/api/workspaces/1/members', [{ displayName: 'Anna' }, { displayName: 'Ben' }]],
  [2, '/api/workspaces/1/categories', [{ name: '결제', documentCount: 2 }]],
  [
    2,
    '/api/workspaces/1/documents',
    [
      { title: '주문 목록', latestVersionNumber: 2, pendingReviewCount: 1 },
      { title: '시작', latestVersionNumber: null, pendingReviewCount: 0 },
    ],
  ],
  [2, '/api/documents/1', { title: '주문 목록', description: '모든 고객', endpoint: '/orders' }],
  [2, '/api/documents/2', { title: '시작', content: '<p>첫 호출</p>' }],
  [2, '/api/documents/1/versions/1', { title: '주문', description: '' }],
  [2, '/api/workspaces/1/documents/search?query=고객', [{ documentId: 1, matchedIn: 'CONTENT' }]],
  [2, '/api/workspaces/1/documents/search?query=호출', [{ documentId: 2, matchedIn: 'CONTENT' }]],
  [2, '/api/workspaces/1/review-drafts', [WAITING]],
  [
    2,
    '/api/drafts/1',
    { ...WAITING, title: '급한 주문', description: '모든 고객', reviewBaselineVersionId: 2 },
  ],
  [2, '/api/drafts/2', { ...OWN_CHANGE, isOpen: true, title: '급한 주문', description: '' }],
  [2, '/api/drafts/3', { ...OWN_CHANGE, isOpen: true, status: 'REJECTED' }],
  [
    2,
    '/api/workspaces/1/review-drafts/processed',
    {
      items: [
        { ...OWN_CHANGE, status: 'REJECTED', sourceDocumentId: 1 },
        { status: 'MERGED', sourceDocumentId: 9, changedSections: ['문서 설명'] },
        { ...OWN_CHANGE, status: 'MERGED', sourceDocumentId: 1 },
      ],
    },
  ],
  [2, '/api/drafts/4', { ...OWN_CHANGE, title: '급한 주문', reviewBaselineVersionId: 1 }],
  [
    2,
    '/api/category-drafts/6',
    { name: '카드', guideContent: '새 안내', changedSections: ['카테고리 이름'] },
  ],
  [2, '/api/notifications', { unreadCount: 1 }],
  [3, '/api/workspaces/1/shared-documents', [{ title: '주문', versionNumber: 1 }]],
  [3, '/api/received-shared-documents', [{ title: '주문', sharedByDisplayName: 'Ben' }]],
  [3, '/api/public-links/link/documents', [{ title: '주문' }]],
  [
    5,
    '/api/workspaces/1/git-automation',
    { connections: [{ repositoryPath: 'orders.git', latestJob: { status: 'DONE' } }] },
  ],
]

// No program ever had one step alone.
test.each(Object.keys(STEPS).slice(1))(
  'a filled database after step %s opens and reads as before',
  async (name) => {
    const number = Number.parseInt(name, 10)
    const { file, database } = openEarlier(number)
    database.execute('ANALYZE')
    const empty = database.reader.all<{ name: string }>`
      SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite_%'
        AND name NOT IN (SELECT tbl FROM sqlite_stat1)`
    expect(empty, 'Each table needs a row in `earlierRows.ts`.').toEqual([])

    const server = createTestServer({ database: file })
    onTestFinished(server.close)
    const anna = server.caller('quorvane_session=anna')
    for (const [since, path, answer] of READS) {
      if (since <= number) expect((await anna.get(path)).body, path).toMatchObject(answer)
    }
  },
)

test('what earlier imports added and proposed belongs to the API beside which it lies', () => {
  const { database } = openEarlier(21)
  database.execute(`
    INSERT INTO categories (id, workspace_id, name, sort_order) VALUES (2, 1, '다른 API', 1);
    WITH imported (moment, api, category_id, title, server) AS (VALUES
      ('first', 'FastAPI', 1, 'a', NULL), ('first', 'FastAPI', 1, 'b', NULL), ('first', 'FastAPI', 1, 'c', NULL),
      ('later', 'FastAPI', 1, 'd', NULL), ('later', 'FastAPI', 1, 'e', NULL), ('later', 'FastAPI', 2, 'f', NULL),
      ('other', 'FastAPI', 2, 'g', NULL), ('other', 'FastAPI', 2, 'h', NULL), ('named', 'Shop', 1, 'i', NULL),
      ('public', 'Shop', 1, 'k', 'https://shop.example'), ('public 2', 'Shop', 2, 'l', 'https://shop.example'),
      ('public 2', 'Shop', 2, 'm', NULL), ('public 3', 'Mall', 2, 'n', 'https://shop.example'),
      ('local', 'Shop', 1, 'o', 'http://localhost:80'), ('local 2', 'Shop', 1, 'p', 'http://localhost:80'))
    INSERT INTO documents (workspace_id, category_id, sort_order, created_at, updated_at, document_type, method,
      endpoint, title, fingerprint, search_text, api_title, api_server)
    SELECT 1, category_id, 9, moment, 'x', 'API', 'GET', '/', title, 'x', 'x', api, server FROM imported;
    INSERT INTO drafts (workspace_id, kind, author_user_id, status, category_id, created_at, updated_at, title,
      fingerprint, content, api_title, source_id)
    VALUES (1, 'DOCUMENT', 1, 'WORKING', 1, 'proposed', 'x', 'j', 'x', '{}', 'FastAPI', NULL),
      (1, 'DOCUMENT', 1, 'REJECTED', 1, 'changed', 'x', 'q', 'x', '{}', 'FastAPI', 1)`)
  runSteps(database, STEPS)
  expect(
    database.reader.all`
      SELECT api_id AS id, group_concat(title, ' ' ORDER BY title) AS titles
      FROM (SELECT api_id, api_title, title FROM documents
        UNION ALL SELECT api_id, api_title, title FROM drafts)
      WHERE api_title IS NOT NULL GROUP BY api_id`,
  ).toEqual([
    { id: 'changed', titles: 'q' },
    { id: 'first', titles: 'a b c d e f j' },
    { id: 'local', titles: 'o' },
    { id: 'local 2', titles: 'p' },
    { id: 'named', titles: 'i' },
    { id: 'other', titles: 'g h' },
    { id: 'public', titles: 'k l m' },
    { id: 'public 3', titles: 'n' },
  ])
})

test('what only code can make is made whole once, at the next start if it breaks off', () => {
  const { database } = openEarlier(2)
  const searchTexts = () =>
    database.reader.all<{ text: string }>`SELECT search_text AS text FROM documents`.map(
      ({ text }) => text,
    )
  runSteps(database, STEPS)
  database.execute(`
    CREATE TRIGGER break_off BEFORE UPDATE OF content ON drafts
    BEGIN SELECT raise(ABORT, 'broken off'); END`)
  expect(() => migrate(database)).toThrow('broken off')
  expect(searchTexts()).toEqual(['old', 'old'])

  database.execute('DROP TRIGGER break_off')
  migrate(database)
  expect(searchTexts()).toEqual([
    expect.stringContaining('모든 고객'),
    expect.stringContaining('첫 호출'),
  ])
  database.execute("UPDATE documents SET search_text = 'later'")
  migrate(database)
  expect(searchTexts()).toEqual(['later', 'later'])
})

test('texts that a newer version made are left alone', () => {
  const database = openDatabase(':memory:')
  migrate(database)
  database.execute('UPDATE derived SET number = number + 1')
  expect(() => migrate(database)).toThrow('newer version')
})
