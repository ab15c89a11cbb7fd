import { beforeEach, expect, test } from 'vitest'
import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { jsonExample } from '../../contract/api/jsonExample.ts'
import { BLANK_SPECIFICATION } from '../../contract/merge/specification/blankSpecification.ts'
import {
  type InterfaceMetadata,
  parseInterfaceContent,
  serializeInterfaceContent,
} from '../../ui/model/interface/content.ts'
import { documentContent } from '../content/content.ts'
import { documentComparison, withoutIds } from '../content/documentChanges.ts'
import { fullDocuments } from '../testing/fullContents.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
let lead: Awaited<ReturnType<TestServer['person']>>
let team: string
let document: string

beforeEach(() => {
  server = createTestServer()
  return () => server.close()
})

/** Writes like the editor: a save sends all that it shows, whatever became of the document since it was opened. */
async function author(name: string) {
  const person = await server.person(name)
  let shown: Awaited<ReturnType<typeof person.get>>['body']
  const show = async (answer: ReturnType<typeof person.get>) => {
    const { status, body } = await answer
    expect(status, body.message).toBe(200)
    shown = body
  }
  return {
    id: person.id,
    get draft() {
      return `/api/drafts/${shown.id}`
    },
    opens: () => show(person.post(`${document}/drafts/start`)),
    saves: (typed: Partial<DocumentBodyInput>) =>
      show(
        person.put(`/api/drafts/${shown.id}?expectedUpdatedAt=${shown.updatedAt}`, {
          ...shown,
          ...typed,
        }),
      ),
    asks: () => show(person.post(`/api/drafts/${shown.id}/request-review`, { comment: 'x' })),
    withdraws: () => show(person.post(`/api/drafts/${shown.id}/cancel-review-request`)),
  }
}

type Author = Awaited<ReturnType<typeof author>>

/** Approves what the lead sees at this moment; answers that, and the document that it becomes. */
async function approve({ draft }: Author) {
  const { body: seen } = await lead.get(draft)
  const baseline = await lead.get(`${document}/versions/${seen.reviewBaselineVersionId}`)
  const [before = '', after = ''] = [baseline.body, seen].map((one) =>
    documentComparison.fingerprint(documentContent.parse(one)),
  )
  expect(documentComparison.changedSections(before, after), 'one baseline').toEqual(
    seen.changedSections,
  )
  const { status, body } = await lead.post(
    `${draft}/merge?expectedUpdatedAt=${seen.updatedAt}&expectedBaselineVersionId=${seen.reviewBaselineVersionId}`,
  )
  expect(status, body.message).toBe(200)
  return { seen, merged: documentContent.parse(body) }
}

/** Past any review, as an import or the assistant does it. */
async function writeOfficially(typed: Partial<DocumentBodyInput>) {
  const { body } = await lead.get(document)
  const expectedLatestVersionNumber = body.latestVersionNumber
  const { status } = await lead.put(document, {
    document: { ...body, ...typed, expectedLatestVersionNumber },
  })
  expect(status).toBe(200)
}

async function restore(versionNumber: number) {
  const { body } = await lead.get(`${document}/versions`)
  await lead.post(`${document}/versions/${body.at(-versionNumber).id}/restore`)
}

const { json, xml, specification } = fullDocuments
const withFirst = <Row extends object>(rows: readonly Row[], change: Partial<Row>) =>
  rows.map((row, index) => (index === 0 ? { ...row, ...change } : row))
const requests = (description: string) => ({
  requestFields: withFirst(json.requestFields, { description }),
})
const describe = <Row extends object>(
  rows: readonly Row[],
  texts: Readonly<Record<number, string>>,
) => rows.map((row, index) => (texts[index] ? { ...row, description: texts[index] } : row))
const { responseBodyFormat, responseBodyRaw, responseFields } = xml
const xmlResponse = { responseBodyFormat, responseBodyRaw, responseFields }
const pathParameters = withFirst(json.pathParameters, { description: '안나' })
const errorResponses = withFirst(json.errorResponses, { title: '안나' })
const specify = (members: object): Partial<DocumentBodyInput> => ({
  content: JSON.stringify({ sourceSystem: { name: 'ERP' }, requestMappings: [], ...members }),
})
/** A blank specification after its editor has filled in some of it. */
const blank = parseInterfaceContent('')
const fillIn = (typed: Partial<InterfaceMetadata>): Partial<DocumentBodyInput> => ({
  content: serializeInterfaceContent({ ...blank, metadata: { ...blank.metadata, ...typed } }),
})
const mapping = (name: string) => ({ requestMappings: [{ id: name, name }], requestSample: name })

interface Case {
  readonly from?: Partial<DocumentBodyInput>
  /** Before Anna's request is approved; Ben's may have been by then. */
  readonly happens: (anna: Author, ben: Author) => Promise<void>
  readonly changed: readonly string[]
  /** "section version" */
  readonly replaced?: readonly string[]
  /** What differs from how the document was at first. */
  readonly becomes: Partial<DocumentBodyInput>
}

const CASES: Readonly<Record<string, Case>> = {
  'a colleague changed another part, and the draft is reopened': {
    happens: async (anna, ben) => {
      await anna.opens()
      await anna.saves({ description: '안나' })
      await ben.opens()
      await ben.saves(requests('벤'))
      await ben.asks()
      await approve(ben)
      await anna.opens()
      await anna.asks()
    },
    changed: ['문서 설명'],
    becomes: { description: '안나', ...requests('벤') },
  },
  'two saves without reopening, around a colleague’s approval': {
    happens: async (anna, ben) => {
      await anna.opens()
      await ben.opens()
      await anna.saves({ description: '안' })
      await ben.saves(requests('벤'))
      await ben.asks()
      await approve(ben)
      await anna.saves({ description: '안나' })
      await anna.asks()
    },
    changed: ['문서 설명'],
    becomes: { description: '안나', ...requests('벤') },
  },
  'two requests for other fields of one body wait at once': {
    happens: async (anna, ben) => {
      await anna.opens()
      await ben.opens()
      await anna.saves({ requestFields: describe(json.requestFields, { 1: '안나' }) })
      await ben.saves({ requestFields: describe(json.requestFields, { 2: '벤' }) })
      await anna.asks()
      await ben.asks()
      await approve(ben)
    },
    changed: ['요청 본문'],
    becomes: {
      requestFields: describe(json.requestFields, { 1: '안나', 2: '벤' }),
      requestBodyRaw: jsonExample(json.requestFields),
    },
  },
  'two requests for the same part wait at once': {
    happens: async (anna, ben) => {
      await anna.opens()
      await ben.opens()
      await anna.saves({ description: '안나', ...requests('안나') })
      await ben.saves({ title: '벤', ...requests('벤') })
      await anna.asks()
      await ben.asks()
      await approve(ben)
    },
    changed: ['문서 설명', '요청 본문'],
    replaced: ['요청 본문 2'],
    becomes: { title: '벤', description: '안나', ...requests('안나') },
  },
  'several versions came meanwhile': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves({ description: '안나', title: '안나' })
      await writeOfficially({ title: '둘' })
      await writeOfficially({ description: '셋' })
      await writeOfficially(requests('넷'))
      await anna.asks()
    },
    changed: ['문서 제목', '문서 설명'],
    replaced: ['문서 제목 2', '문서 설명 3'],
    becomes: { title: '안나', description: '안나', ...requests('넷') },
  },
  'only one of several versions changed the same field': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves(requests('안나'))
      await writeOfficially(requests('둘'))
      const requestFields = describe(json.requestFields, { 0: '둘', 2: '셋' })
      await writeOfficially({ requestFields })
      await anna.asks()
    },
    changed: ['요청 본문'],
    replaced: ['요청 본문 2'],
    becomes: {
      requestFields: describe(json.requestFields, { 0: '안나', 2: '셋' }),
      requestBodyRaw: jsonExample(json.requestFields),
    },
  },
  'a long document has too many versions to follow': {
    from: { description: 'x'.repeat(600_000) },
    happens: async (anna) => {
      await anna.opens()
      await anna.saves(requests('안나'))
      await writeOfficially(requests('둘'))
      await writeOfficially({ requestFields: describe(json.requestFields, { 0: '둘', 2: '셋' }) })
      await anna.asks()
    },
    changed: ['요청 본문'],
    replaced: ['요청 본문 3'],
    becomes: {
      requestFields: describe(json.requestFields, { 0: '안나', 2: '셋' }),
      requestBodyRaw: jsonExample(json.requestFields),
    },
  },
  'each section names the last version that changed what the draft did': {
    happens: async (anna) => {
      const responses = (texts: Readonly<Record<number, string>>) => ({
        responseFields: describe(json.responseFields, texts),
      })
      await anna.opens()
      await anna.saves({ ...requests('안나'), ...responses({ 0: '안나' }), title: '안나' })
      await writeOfficially({ ...responses({ 0: '둘' }), title: '둘' })
      await writeOfficially({ ...requests('셋'), ...responses({ 0: '둘', 2: '셋' }) })
      await writeOfficially({ requestFields: describe(json.requestFields, { 0: '셋', 2: '넷' }) })
      await writeOfficially({ title: '다섯' })
      await anna.asks()
    },
    changed: ['문서 제목', '요청 본문', '응답 본문'],
    replaced: ['문서 제목 5', '요청 본문 3', '응답 본문 2'],
    becomes: {
      title: '안나',
      requestFields: describe(json.requestFields, { 0: '안나', 2: '넷' }),
      requestBodyRaw: jsonExample(json.requestFields),
      responseFields: describe(json.responseFields, { 0: '안나', 2: '셋' }),
    },
  },
  'both said the same': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves({ title: '같은 제목', description: '안나' })
      await writeOfficially({ title: '같은 제목' })
      await anna.asks()
    },
    changed: ['문서 설명'],
    becomes: { title: '같은 제목', description: '안나' },
  },
  'the author takes over what the draft would have replaced': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves({ title: '안나', description: '안나' })
      await writeOfficially({ title: '급함' })
      await anna.opens()
      await anna.saves({ title: '급함' })
      await anna.saves({ title: '아주 급함' })
      await anna.asks()
    },
    changed: ['문서 제목', '문서 설명'],
    becomes: { title: '아주 급함', description: '안나' },
  },
  'an earlier version is restored while the request waits': {
    happens: async (anna) => {
      await writeOfficially({ ...requests('둘'), title: '둘' })
      await anna.opens()
      await anna.saves({ title: '안나' })
      await anna.asks()
      await restore(1)
    },
    changed: ['문서 제목'],
    replaced: ['문서 제목 3'],
    becomes: { title: '안나' },
  },
  'a request is withdrawn, changed and sent again': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves({ description: '안나' })
      await anna.asks()
      await writeOfficially({ title: '급함' })
      await anna.withdraws()
      await anna.saves(requests('안나'))
      await anna.asks()
    },
    changed: ['문서 설명', '요청 본문'],
    becomes: { title: '급함', description: '안나', ...requests('안나') },
  },
  'a file is imported that describes the document otherwise': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves({ description: '안나' })
      const parameters = [{ name: 'pathId', in: 'path', schema: { type: 'number' } }]
      const operation = { summary: '파일', parameters }
      const paths = { [String(json.endpoint)]: { post: operation } }
      const content = JSON.stringify({ openapi: '3.0.0', info: { title: 'x' }, paths })
      const { body } = await lead.post(`${team}/imports/openapi/commit`, { content })
      expect(body.updatedDocumentCount).toBe(1)
      await anna.asks()
    },
    changed: ['문서 설명'],
    becomes: { title: '파일', description: '안나' },
  },
  'the path moved below the description of its parameter': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves({ pathParameters })
      await writeOfficially({ endpoint: '/v2/{other}', description: '둘' })
      await anna.asks()
    },
    changed: ['경로 파라미터'],
    replaced: ['경로 파라미터 2'],
    becomes: { endpoint: '/v2/{other}', description: '둘', pathParameters: [] },
  },
  'the response got another format below an error response': {
    happens: async (anna) => {
      await anna.opens()
      await anna.saves({ errorResponses })
      await writeOfficially({ ...xmlResponse, ...requests('둘') })
      await anna.asks()
    },
    changed: ['오류 응답'],
    becomes: { errorResponses, ...xmlResponse, ...requests('둘') },
  },
  'both changed an interface specification, in other members': {
    from: { ...specification, ...specify({}) },
    happens: async (anna) => {
      await anna.opens()
      await anna.saves(specify({ sourceSystem: { name: '안나' }, ...mapping('안나') }))
      await writeOfficially(specify({ sourceSystem: { name: 'ERP', owner: '둘' } }))
      await anna.asks()
    },
    changed: ['본문'],
    becomes: specify({ sourceSystem: { name: '안나', owner: '둘' }, ...mapping('안나') }),
  },
  'both filled in other settings of a specification that was blank': {
    from: { ...specification, content: '' },
    happens: async (anna) => {
      await anna.opens()
      await anna.saves(fillIn({ interfaceId: '안나' }))
      await writeOfficially(fillIn({ schedule: '둘' }))
      await anna.asks()
    },
    changed: ['본문'],
    becomes: fillIn({ interfaceId: '안나', schedule: '둘' }),
  },
  'both changed the same setting of an interface specification': {
    from: { ...specification, ...specify({}) },
    happens: async (anna) => {
      await anna.opens()
      await anna.saves(specify({ sourceSystem: { name: '안나' } }))
      await writeOfficially(specify({ sourceSystem: { name: '둘', owner: '둘' } }))
      await anna.asks()
    },
    changed: ['본문'],
    replaced: ['본문 2'],
    becomes: specify({ sourceSystem: { name: '안나', owner: '둘' } }),
  },
  'what the editor fills into a blank specification in English is nobody’s change': {
    from: { ...specification, content: '' },
    happens: async (anna) => {
      await anna.opens()
      await anna.saves(fillIn({ interfaceId: '안나', eventType: 'Live', eventMode: 'Synchronous' }))
      await writeOfficially(fillIn({ eventType: '배치' }))
      await anna.asks()
    },
    changed: ['본문'],
    becomes: fillIn({ interfaceId: '안나', eventType: '배치' }),
  },
  'both added rows to an interface specification': {
    from: { ...specification, ...specify({}) },
    happens: async (anna) => {
      await anna.opens()
      await anna.saves(specify({ requestMappings: [{ name: '안나' }] }))
      await writeOfficially(specify({ sourceSystem: { name: '둘' }, ...mapping('둘') }))
      await anna.asks()
    },
    changed: ['본문'],
    becomes: specify({
      sourceSystem: { name: '둘' },
      requestMappings: [...mapping('둘').requestMappings, { name: '안나' }],
      requestSample: '둘',
    }),
  },
}

test('what the editor fills into a blank specification is known', () => {
  const filledIn = fillIn({}).content ?? ''
  expect(JSON.parse(withoutIds(filledIn))).toEqual(
    JSON.parse(withoutIds(JSON.stringify(BLANK_SPECIFICATION))),
  )
})

test.each(Object.entries(CASES))('%s', async (_, { from, happens, changed, replaced, becomes }) => {
  const first = documentContent.parse({ ...json, ...from })
  lead = await server.person('lead')
  const [anna, ben] = [await author('anna'), await author('ben')]
  team = `/api/workspaces/${await server.team({ [lead.id]: 'ADMIN', [anna.id]: 'WORKER', [ben.id]: 'WORKER' })}`
  document = `/api/documents/${(await lead.post(`${team}/documents`, { document: first })).body.id}`

  await happens(anna, ben)
  const { seen, merged } = await approve(anna)
  expect(seen.changedSections).toEqual(changed)
  expect(
    seen.replacedSections.map((one: { section: string; versionNumber: number }) =>
      Object.values(one).join(' '),
    ),
  ).toEqual(replaced ?? [])
  expect(merged).toEqual(documentContent.parse({ ...first, ...becomes }))
})
