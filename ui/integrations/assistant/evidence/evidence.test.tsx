import { afterEach, expect, it, vi } from 'vitest'
import type { DocumentVersionDetail } from '../../../../contract/api/documents.ts'
import { aWorkspace } from '../../../core/testing/records.ts'
import { stubBackend } from '../../../core/testing/stubBackend.ts'
import { aField, aHeader, aParameter, aVersion } from '../../../editors/sheet/sampleVersions.ts'
import { matchDocumentInMessage } from '../documentNames.ts'
import { buildInvestigation, type InvestigationRequest } from './investigation.ts'
import { maskSecretsForAi } from './mask.ts'
import { trimToBudget } from './trim.ts'

afterEach(() => vi.unstubAllGlobals())

// Answers are cached by address: each test has its own workspace and document.
let id = 100

/** Asks about a workspace whose first document, "주문 조회", has these versions. */
async function investigate(
  request: Partial<InvestigationRequest>,
  { versions = [] as DocumentVersionDetail[], events = [] as object[], more = {} } = {},
) {
  id += 10
  const path = `GET /api/documents/${id}`
  stubBackend({
    [`GET /api/workspaces/${id}/activities`]: events.map((event) => ({
      ...{ documentId: id, versionId: null, draftId: null },
      ...event,
    })),
    [path]: versions.at(-1) ?? aVersion(1),
    [`${path}/versions`]: versions,
    ...Object.fromEntries(versions.map((one) => [`${path}/versions/${one.id}`, one])),
    ...more,
  })
  const whole: Omit<InvestigationRequest, 'asked'> = {
    workspace: aWorkspace(id, { currentUserRole: 'ADMIN' }),
    activeMenu: 'dashboard',
    availableMenus: [],
    screenContext: null,
    message: '주문 조회',
    documents: [
      { id, title: '주문 조회' },
      { id: 1, title: '결제 승인' },
    ],
    previousQuestions: [],
    ...request,
  }
  const asked = await matchDocumentInMessage(whole.message, whole.documents)
  return buildInvestigation({ ...whole, asked })
}

const numbered = (count: number, values: Partial<DocumentVersionDetail> = {}) =>
  Array.from({ length: count }, (_, index) => aVersion(index + 1, values))

it('tells what each version changed and who brought it about, without a secret', async () => {
  const first = aVersion(1, {
    queryParameters: [aParameter('page'), aParameter('api_key', { defaultValue: 'SECRET1' })],
    responseFields: [aField('order'), aField(' id', { exampleValue: 'SECRET2' })],
    documentHeaders: [aHeader('X-Trace')],
  })
  const second = aVersion(2, {
    queryParameters: [aParameter('api_key', { defaultValue: 'SECRET3' })],
    responseFields: [aField('order'), aField('id', { exampleValue: 'SECRET4' })],
    documentHeaders: [aHeader('x-trace'), aHeader('X-Shop', 'SECRET5')],
    requestBodyRaw: '{"password":"SECRET6"}',
  })
  const events = [
    { eventType: 'REVIEW_MERGED', versionId: second.id, draftId: 5, actorName: 'Reviewer' },
    { eventType: 'DRAFT_SAVED', draftId: 5, actorName: 'Author', actorUsername: 'SECRET7' },
    { eventType: 'DRAFT_SAVED', draftId: 6, actorName: 'Bystander' },
  ]
  const found = await investigate({}, { versions: [first, second, aVersion(4)], events })
  expect(found.documentEvidence[0]?.versions).toMatchObject([
    { changesFromPrevious: null, timeline: [] },
    {
      timeline: [{ actorName: 'Reviewer' }, { actorName: 'Author' }],
      changesFromPrevious: {
        queryParameters: { added: [], removed: ['page'], changed: [{ keyName: 'api_key' }] },
        responseFields: { added: [{ key: 'id' }], removed: [{ key: 'order.id' }], changed: [] },
        headers: { added: ['X-Shop'], removed: [] },
      },
    },
    { changesFromPrevious: null },
  ])
  expect(JSON.stringify(found)).not.toContain('SECRET')
})

it('reads the named version and the one before it, then the newest', async () => {
  const found = await investigate({ message: '주문 조회 v3' }, { versions: numbered(30) })
  const [evidence] = found.documentEvidence
  const numbers = evidence?.versions.map(({ versionNumber }) => versionNumber)
  expect([numbers?.length, numbers?.slice(0, 3)]).toEqual([20, [2, 3, 13]])
  expect(evidence).toMatchObject({
    historyComplete: false,
    limitations: [expect.stringContaining('일부 버전만')],
  })
})

it('keeps the named and the newest versions of a history that is too large', async () => {
  const versions = numbered(6, { versionComment: 'x'.repeat(6000) })
  const [evidence] = (await investigate({ message: '주문 조회 v2' }, { versions })).documentEvidence
  expect(evidence?.versions.map(({ versionNumber }) => versionNumber)).toEqual([2, 5, 6])
  expect(evidence?.limitations.join()).toContain('문맥 크기 제한')
})

it('says that a source is unreadable, not empty, and reads no menu that the user lacks', async () => {
  const { sources, documentEvidence } = await investigate({
    message: '결제 승인 배포와 멤버, Codex',
    availableMenus: ['shared', 'drafts', 'ai-integration'],
    workspace: aWorkspace(id + 10, { currentUserRole: 'WORKER' }),
  })
  const unreadable = {
    status: 'unavailable',
    limitation: expect.stringContaining('없다는 뜻은 아닙'),
  }
  expect(sources).toMatchObject([
    { name: 'activities', status: 'available', limitation: expect.stringContaining('본인 활동만') },
    { name: 'publishedDocuments', ...unreadable },
    { name: 'localAiClients', ...unreadable },
  ])
  expect(documentEvidence[0]?.limitations).toHaveLength(2)
})

it('takes "yesterday" as a day in Seoul, and times without a zone as UTC', async () => {
  const times = ['28T15:00:00', '28T14:59:59', '27T15:00:00', '27T14:59:59']
  const events = times.map((time) => ({ createdAt: `2026-03-${time}`, message: time }))
  const now = Date.parse('2026-03-28T16:00:00Z')
  const found = await investigate({ message: '어제 뭐 했어?', now }, { events })
  expect(found.sources[0]?.data).toMatchObject([{ message: times[1] }, { message: times[2] }])
  expect(found.documentEvidence).toMatchObject([{ title: '주문 조회' }])
})

const showing = (menu: 'docs' | 'drafts', restore: object) =>
  ({ menu, kind: 'document', label: '', targetKey: '', restore }) as const
const EARLIER = ['주문 조회', '결제 승인', '고마워'].map((content) => ({ content }))
it.each<[string, Partial<InvestigationRequest>, string | undefined]>([
  [
    '주문 조회',
    { activeMenu: 'docs', screenContext: showing('docs', { documentId: 1 }) },
    '주문 조회',
  ],
  ['왜?', { activeMenu: 'docs', screenContext: showing('docs', { documentId: 1 }) }, '결제 승인'],
  ['왜?', { activeMenu: 'drafts', screenContext: showing('docs', { documentId: 1 }) }, undefined],
  [
    '왜?',
    { activeMenu: 'drafts', screenContext: showing('drafts', { documentDraftId: 5 }) },
    '결제 승인',
  ],
  ['왜 실패해?', { testDocumentId: 1 }, '결제 승인'],
  ['Why does the call fail?', { testDocumentId: 1 }, '결제 승인'],
  ['What is the latest?', { testDocumentId: 1 }, undefined],
  ['왜?', { testDocumentId: 1, previousQuestions: EARLIER }, undefined],
  ['그건 왜?', { previousQuestions: EARLIER }, '결제 승인'],
  ['Who changed it?', { previousQuestions: EARLIER }, '결제 승인'],
  ['And why was that?', { previousQuestions: EARLIER }, '결제 승인'],
  ['List documents that changed this week', { previousQuestions: EARLIER }, undefined],
  [
    'Who changed it?',
    { previousQuestions: [...EARLIER, { content: '주문 조회', testedDocumentId: 1 }] },
    '결제 승인',
  ],
])('knows what "%s" is about (%#)', async (message, request, title) => {
  const more = { 'GET /api/drafts/5': { sourceDocumentId: 1 } }
  const { documentEvidence } = await investigate({ message, ...request }, { more })
  expect(documentEvidence[0]?.title).toBe(title)
})

it('masks the examples and addresses of what is open on the screen', async () => {
  const draft = {
    endpoint: '/orders?page=2&api_key=SECRET1',
    baseUrl: 'https://anna:SECRET2@shop.example',
    requestBodyRaw: '{"user":"anna","password":"SECRET3"}',
    responseFields: [aField('accessToken', { exampleValue: 'SECRET4', defaultValue: 'SECRET5' })],
    errorResponses: [{ bodyRaw: '<error><token>SECRET6</token></error>' }],
  }
  const { sources } = await investigate(
    { activeMenu: 'drafts', screenContext: showing('drafts', { documentDraftId: 6 }) },
    { more: { 'GET /api/drafts/6': draft } },
  )
  expect(sources.at(-1)?.data).toMatchObject({
    endpoint: '/orders?page=2&api_key=[보안상 숨김]',
    requestBodyRaw: '{"user":"anna","password":"[보안상 숨김]"}',
    responseFields: [{ fieldName: 'accessToken' }],
  })
  expect(JSON.stringify(sources)).not.toContain('SECRET')
})

it('masks the values of secret rows, and drops what identifies a person or opens a door', () => {
  const rows = [
    { keyName: 'Authorization', valueExample: 'Bearer x', description: 'key' },
    { keyName: 'Accept', valueExample: 'text/html', invitedEmail: 'a@b.c', inviteUrl: '/i' },
  ]
  expect(maskSecretsForAi({ rows, token: 'x' })).toEqual({
    rows: [
      { keyName: 'Authorization', valueExample: '[보안상 숨김]', description: 'key' },
      { keyName: 'Accept', valueExample: 'text/html' },
    ],
  })
})

it('keeps what leads, marks the text that it cuts, and drops all behind it', () => {
  const value = { a: 1, list: ['x', 'y'.repeat(500), 'z'], b: 2 }
  expect(trimToBudget(value, 600)).toEqual({ data: value, truncated: false })
  expect(trimToBudget(value, 200)).toEqual({
    data: { a: 1, list: ['x', `${'y'.repeat(153)}…[일부 생략]`] },
    truncated: true,
  })
})
