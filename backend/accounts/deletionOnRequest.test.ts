import { readFileSync } from 'node:fs'
import { expect, onTestFinished, test } from 'vitest'
import { createTestServer } from '../testing/server.ts'

const STEPS = readFileSync('docs/deleteAccount.sql', 'utf8')

/** Zelda owns a team and a workspace of her own, and has left her name wherever a name is kept. */
async function filledServer(roleOfBen: 'ADMIN' | 'EDITOR') {
  const server = createTestServer()
  onTestFinished(server.close)
  const [zelda, ben, carol] = [
    await server.person('zelda'),
    await server.person('ben'),
    await server.person('carol'),
  ]
  await server.team({ [zelda.id]: 'ADMIN' })
  const team = `/api/workspaces/${await server.team({ [zelda.id]: 'ADMIN', [ben.id]: roleOfBen })}`
  const partner = `/api/workspaces/${await server.team({ [carol.id]: 'ADMIN' })}`
  const post = async (person: typeof zelda, path: string, body?: object) => {
    const answer = await person.post(path, body)
    expect(answer.status, path).toBeLessThan(300)
    return answer.body
  }
  for (const [author, workspace, targetEmail] of [
    [zelda, team, 'carol@example.com'],
    [carol, partner, 'zelda@example.com'],
  ] as const) {
    const draft = await post(author, `${workspace}/drafts/new?documentType=API`)
    await author.put(`/api/drafts/${draft.id}`, {
      documentType: 'API',
      title: '주문',
      method: 'GET',
      endpoint: '/orders',
    })
    await post(author, `/api/drafts/${draft.id}/request-review`, { comment: '확인해 주세요' })
    const document = await post(author, `/api/drafts/${draft.id}/merge`)
    const [version] = (await author.get(`/api/documents/${document.id}/versions`)).body
    const published = await post(
      author,
      `/api/documents/${document.id}/versions/${version.id}/publish`,
    )
    const publishedDocumentIds = [published.id]
    await post(author, `${workspace}/shared-documents/shares`, {
      publishedDocumentIds,
      sourceType: 'DOCUMENT',
      targetType: 'USER',
      targetEmail,
    })
    await post(author, `${workspace}/public-links`, {
      publishedDocumentIds,
      targetType: 'DOCUMENT',
      label: '주문',
    })
    await post(author, `${workspace}/invitations`, { email: targetEmail, role: 'VIEWER' })
  }
  await post(zelda, '/api/contact-inquiries', {
    inquiryType: 'ENTERPRISE',
    companyName: '팀',
    contactName: 'zelda',
    email: 'Zelda@example.com',
    phone: '',
    teamSize: '',
    message: '탈퇴',
  })

  const { database } = server
  const tablesNamingZelda = () =>
    database.reader.all<{
      name: string
    }>`SELECT name FROM sqlite_schema WHERE type = 'table' ORDER BY name`
      .map(({ name }) => name)
      .filter((name) => {
        const query = [`SELECT * FROM ${name}`]
        return /zelda/i.test(
          JSON.stringify(database.reader.all(Object.assign(query, { raw: query }))),
        )
      })
  const deleteZelda = () =>
    database.execute(`CREATE TEMP TABLE request AS SELECT 'Zelda@example.com' AS email; ${STEPS}`)
  return { database, zelda, ben, team, tablesNamingZelda, deleteZelda }
}

test('the steps leave nothing of the person, and the team keeps its work and an owner', async () => {
  const { database, zelda, ben, team, tablesNamingZelda, deleteZelda } = await filledServer('ADMIN')
  expect(tablesNamingZelda()).toEqual([
    'accounts',
    'activities',
    'contact_inquiries',
    'direct_shares',
    'document_versions',
    'invitations',
    'notifications',
  ])
  deleteZelda()
  expect(tablesNamingZelda()).toEqual([])
  expect(database.reader.all`PRAGMA foreign_key_check`).toEqual([])
  expect(database.reader.count`SELECT count(*) FROM workspaces`).toBe(2)
  expect(database.reader.count`SELECT count(*) FROM drafts WHERE author_user_id IS NULL`).toBe(0)
  expect((await zelda.get('/api/workspaces')).status).toBe(401)
  expect((await ben.get('/api/workspaces')).body).toMatchObject([{ ownerUserId: ben.id }])
  expect((await ben.get(`${team}/documents`)).body).toMatchObject([{ title: '주문' }])
})

test('they stop before a team would be left without an administrator', async () => {
  const { database, deleteZelda } = await filledServer('EDITOR')
  expect(deleteZelda).toThrow('a_team_needs_another_administrator')
  database.execute('ROLLBACK')
  expect(database.reader.count`SELECT count(*) FROM workspaces`).toBe(3)
})
