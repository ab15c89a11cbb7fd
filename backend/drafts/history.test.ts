import { beforeEach, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
let admin: Awaited<ReturnType<TestServer['person']>>
let editor: typeof admin
let team: string

beforeEach(async () => {
  server = createTestServer()
  admin = await server.person('admin')
  editor = await server.person('editor')
  team = `/api/workspaces/${await server.team({ [admin.id]: 'ADMIN', [editor.id]: 'EDITOR' })}`
  return () => server.close()
})

const KINDS = {
  document: {
    drafts: '/api/drafts',
    history: 'review-drafts/processed',
    content: (title: string) => ({ title }),
    create: async () => {
      const { body } = await admin.post(`${team}/documents`, { document: { title: '주문' } })
      return { source: `/api/documents/${body.id}`, impact: `/api/documents/${body.id}/impact` }
    },
    changeOfficially: async (source: string) => {
      const expectedLatestVersionNumber = (await admin.get(source)).body.latestVersionNumber
      return await admin.put(source, { document: { title: '급함', expectedLatestVersionNumber } })
    },
  },
  category: {
    drafts: '/api/category-drafts',
    history: 'category-review-drafts/processed',
    content: (name: string) => ({ name }),
    create: async () => {
      const { id } = (await admin.post(`${team}/categories`, { name: '주문' })).body
      return { source: `/api/categories/${id}`, impact: `${team}/categories/${id}/impact` }
    },
    changeOfficially: async (source: string) => {
      const parentId = (await admin.post(`${team}/categories`, { name: '위' })).body.id
      const path = source.replace('/api', team)
      return await admin.put(`${path}/move`, { parentId, targetIndex: 0 })
    },
  },
}

test.each([
  ['document', 'reject'],
  ['document', 'merge'],
  ['category', 'reject'],
  ['category', 'merge'],
] as const)(
  'what becomes of a %s after “%s” changes nothing in the history',
  async (kind, decide) => {
    const { drafts, history, content, create, changeOfficially } = KINDS[kind]
    const { source, impact } = await create()
    const start = async () => (await editor.post(`${source}/drafts/start`)).body
    const draft = `${drafts}/${(await start()).id}`
    await editor.put(draft, content('제안'))
    const asked = (await editor.post(`${draft}/request-review`, { comment: '봐 주세요' })).body
    server.wait(1000)
    await admin.post(`${draft}/${decide}`, { reason: '아직' })
    const decided = async () => {
      const { items } = (await admin.get(`${team}/${history}`)).body
      expect(items).toHaveLength(1)
      return (await admin.get(`${drafts}/${items[0].id}`)).body
    }
    const before = await decided()
    const { changedSections, reviewBaselineVersionId } = asked
    expect(before).toMatchObject({
      ...content('제안'),
      isOpen: false,
      changedSections,
      reviewBaselineVersionId,
    })

    server.wait(1000)
    expect((await changeOfficially(source)).status).toBe(200)
    const next = `${drafts}/${(await start()).id}`
    await editor.put(next, content('나중에'))
    expect(await decided()).toEqual(before)

    // What is history is nobody's draft any longer.
    expect((await editor.put(`${drafts}/${before.id}`, content('x'))).status).toBe(409)
    expect((await editor.delete(`${drafts}/${before.id}`)).status).toBe(409)
    const openDraftCount = async () => (await admin.get(impact)).body.openDraftCount
    expect(await openDraftCount()).toBe(1)
    await editor.delete(next)
    expect(await openDraftCount()).toBe(0)
    expect(await decided()).toEqual(before)
  },
)

test.each(['document', 'category'] as const)(
  'who reviews a %s reads what was submitted, and nothing that its author writes before or after',
  async (kind) => {
    const { drafts, history, content, create } = KINDS[kind]
    const { source } = await create()
    const draft = `${drafts}/${(await admin.post(`${source}/drafts/start`)).body.id}`
    await admin.put(draft, content('제안'))
    const status = async (path = draft) => (await editor.get(path)).status
    expect(await status()).toBe(403)
    for (const takeBack of ['cancel-review-request', 'reject']) {
      await admin.post(`${draft}/request-review`, { comment: '봐 주세요' })
      expect([takeBack, await status()]).toEqual([takeBack, 200])
      await admin.post(`${draft}/${takeBack}`, { reason: '아직' })
      expect([takeBack, await status()]).toEqual([takeBack, 403])
    }
    const { items } = (await editor.get(`${team}/${history}`)).body
    expect(await status(`${drafts}/${items[0].id}`)).toBe(200)
  },
)
