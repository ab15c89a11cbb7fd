import { afterAll, beforeAll, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let anna: Person
let vera: Person
let team: string
let veraMemberId: number

beforeAll(async () => {
  server = createTestServer()
  anna = await server.person('anna')
  vera = await server.person('vera')
  team = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN', [vera.id]: 'VIEWER' })}`
  veraMemberId = (await anna.get(`${team}/members`)).body[1].id
})
afterAll(() => server.close())

const addCategory = async (name: string, parentId: number | null) =>
  (await anna.post(`${team}/categories`, { name, parentId })).body.id

test('a grant on a category reaches everything below it, and opens the menus for it', async () => {
  const parentId = await addCategory('결제', null)
  const childId = await addCategory('환불', parentId)
  const otherId = await addCategory('회원', null)
  const set = `${team}/resource-permissions?targetType=CATEGORY&targetId=`
  const grant = { canEdit: true, canReview: true, canPublish: false }
  const none = { canEdit: false, canReview: false, canPublish: false }
  const saved = await anna.put(`${set}${parentId}`, {
    members: [{ memberId: veraMemberId, ...grant }],
  })
  expect(saved.body).toMatchObject({
    targetLabel: '결제',
    members: [
      { adminLocked: true, sourceLabel: '관리자 전체 권한', canPublish: true },
      { ...grant, sourceLabel: '직접 지정', baseCanEdit: false, directCanEdit: true },
    ],
  })
  await anna.put(`${set}${otherId}`, { members: [{ memberId: veraMemberId, ...none }] })
  const below = (await anna.get(`${set}${childId}`)).body.members[1]
  expect(below).toMatchObject({ ...grant, sourceLabel: '상위 카테고리 권한', directCanEdit: false })
  const beside = (await anna.get(`${set}${otherId}`)).body.members[1]
  expect(beside).toMatchObject({ canEdit: false, sourceLabel: '워크스페이스 역할' })

  const startIn = async (categoryId: number) =>
    (await vera.post(`${team}/drafts/new?categoryId=${categoryId}`)).status
  expect([await startIn(childId), await startIn(otherId)]).toEqual([200, 403])

  const workspace = async () => (await vera.get('/api/workspaces')).body[0]
  expect(await workspace()).toMatchObject({
    canAccessDrafts: true,
    canAccessReviewCenter: true,
    canPublishDocuments: false,
  })
  await anna.put(`${set}${parentId}`, { members: [{ memberId: veraMemberId, ...none }] })
  expect(await workspace()).toMatchObject({ canAccessDrafts: false, canAccessReviewCenter: false })
  expect((await anna.get(`${set}999`)).body.code).toBe('PERMISSION_TARGET_NOT_FOUND')
})

test('a grant on one document is for that one alone', async () => {
  const add = async (title: string) =>
    (await anna.post(`${team}/documents`, { document: { title, documentType: 'TEXT' } })).body.id
  const [granted, other] = [await add('안내'), await add('약관')]
  await anna.put(`${team}/resource-permissions?targetType=DOCUMENT&targetId=${granted}`, {
    members: [{ memberId: veraMemberId, canEdit: false, canReview: false, canPublish: true }],
  })
  const rights = async (id: number) => {
    const { canEdit, canPublish } = (await vera.get(`/api/documents/${id}`)).body
    return { canEdit, canPublish }
  }
  expect(await rights(granted)).toEqual({ canEdit: false, canPublish: true })
  expect(await rights(other)).toEqual({ canEdit: false, canPublish: false })
  expect((await vera.get('/api/workspaces')).body[0].canPublishDocuments).toBe(true)
})

test('a grant waits while its holder is an administrator', async () => {
  const set = `${team}/resource-permissions?targetType=CATEGORY&targetId=${await addCategory('정산', null)}`
  const save = (canEdit: boolean) =>
    anna.put(set, {
      members: [{ memberId: veraMemberId, canEdit, canReview: false, canPublish: false }],
    })
  const promote = (role: string) => anna.put(`${team}/members/${veraMemberId}/role`, { role })
  await save(true)
  await promote('ADMIN')
  await save(false)
  await promote('VIEWER')
  expect((await anna.get(set)).body.members[1]).toMatchObject({ directCanEdit: true })
})

test('AI and Git are open to a role or to one member on top of it', async () => {
  const path = `${team}/integration-permissions`
  const access = async () => (await vera.get(`${path}/access`)).body
  expect(await access()).toEqual({ canUseAiIntegration: true, canUseGitIntegration: false })
  const saved = await anna.put(path, {
    roles: [
      { role: 'ADMIN', ai: false, git: false },
      { role: 'VIEWER', ai: false, git: false },
    ],
    members: [{ memberId: veraMemberId, ai: false, git: true }],
  })
  expect(saved.body.roles).toEqual([
    { role: 'ADMIN', ai: true, git: true },
    { role: 'EDITOR', ai: true, git: false },
    { role: 'WORKER', ai: true, git: false },
    { role: 'VIEWER', ai: false, git: false },
  ])
  expect(await access()).toEqual({ canUseAiIntegration: false, canUseGitIntegration: true })
})

test('grants belong to their member, and the rights of roles to their team', async () => {
  const [bora, cho] = [await server.person('bora'), await server.person('cho')]
  const id = await server.team({ [anna.id]: 'ADMIN', [bora.id]: 'VIEWER', [cho.id]: 'VIEWER' })
  const other = `/api/workspaces/${id}`
  const category = (await anna.post(`${other}/categories`, { name: '결제' })).body
  const set = `${other}/resource-permissions?targetType=CATEGORY&targetId=${category.id}`
  const [, ...viewers] = (await anna.get(set)).body.members
  const members = viewers.map(({ memberId }: { memberId: number }, index: number) => ({
    memberId,
    canEdit: index === 0,
    canReview: false,
    canPublish: false,
  }))
  expect((await anna.put(set, { members })).body.members.slice(1)).toMatchObject([
    { canEdit: true, directCanEdit: true },
    { canEdit: false, directCanEdit: false },
  ])

  const { id: documentId } = (
    await anna.post(`${other}/documents`, { document: { title: '안내' } })
  ).body
  await anna.put(`${other}/resource-permissions?targetType=DOCUMENT&targetId=${documentId}`, {
    members,
  })
  const start = `/api/documents/${documentId}/drafts/start`
  expect([(await bora.post(start)).status, (await cho.post(start)).status]).toEqual([200, 403])

  const roles = [{ role: 'VIEWER', ai: false, git: true }]
  await anna.put(`${team}/integration-permissions`, { roles, members: [] })
  expect((await anna.get(`${other}/integration-permissions`)).body.roles.at(-1).git).toBe(false)
})
