import type { Id } from '../../contract/api/common.ts'
import type { TestServer } from './server.ts'

export const SETTINGS = {
  xmlEnabled: true,
  publicShareDomain: 'docs.example.com',
  brandingName: null,
  brandingLogoDataUrl: null,
  hideQuorvaneBranding: false,
}

const WAITING = ['request-review']
const APPROVED = [...WAITING, 'merge']
const REJECTED = [...WAITING, 'reject']

export type Company = Awaited<ReturnType<typeof addCompany>>

/**
 * An administrator whose team has one thing of each kind, each in a state in which she can still do
 * something with it. It all comes about through calls, as it does in life. The server has to list a
 * repository with sources on its branch `main`.
 */
export async function addCompany(server: TestServer, name: string) {
  const admin = await server.person(name)
  const colleague = await server.person(`${name}.colleague`)
  const viewer = await server.person(`${name}.viewer`)
  const workspaceId = await server.team({
    [admin.id]: 'ADMIN',
    [colleague.id]: 'ADMIN',
    [viewer.id]: 'VIEWER',
  })
  const team = `/api/workspaces/${workspaceId}`
  const call = async (method: string, path: string, body?: object, person = colleague) => {
    const answer = await person.call(method, path, body)
    if (answer.status >= 300) throw new Error(`${method} ${path}: ${answer.body.message}`)
    return answer.body
  }
  const create = async (path: string, body?: object, person = colleague): Promise<Id> =>
    (await call('POST', path, body, person)).id
  const listIds = async (path: string): Promise<Id[]> =>
    (await call('GET', path)).map(({ id }: { id: Id }) => id)
  const draft = async (start: string, content: object, steps: string[], author = colleague) => {
    const id = await create(start, undefined, author)
    const path = `/api/${start.startsWith('/api/categories') ? 'category-' : ''}drafts/${id}`
    await call('PUT', path, content)
    for (const step of steps) {
      await call('POST', `${path}/${step}`, { comment: '검토', reason: '아직' })
    }
    return id
  }

  await call('PUT', `${team}/settings`, { ...SETTINGS, name })

  const gitCategoryId = await create(`${team}/categories`, { name: '주문' })
  const categoryId = await create(`${team}/categories`, { name: '결제' })
  const categoryDraft = `/api/categories/${categoryId}/drafts/start`
  const approvedCategoryDraftId = await draft(
    categoryDraft,
    { name: '결제', guideContent: name },
    APPROVED,
  )
  const [latestCategoryVersionId = 0, categoryVersionId = 0] = await listIds(
    `${team}/categories/${categoryId}/versions`,
  )
  await create(`${team}/categories`, { name: '카드', parentId: categoryId })

  // Its first version is published, its second not yet.
  const document = { title: '승인', method: 'GET', endpoint: '/orders', categoryId }
  const documentId = await create(`${team}/documents`, { document })
  const documentDraft = `/api/documents/${documentId}/drafts/start`
  const approvedDraftId = await draft(documentDraft, { ...document, description: '카드' }, APPROVED)
  const [latestVersionId = 0, versionId = 0] = await listIds(
    `/api/documents/${documentId}/versions`,
  )
  const publishedDocumentId = await create(
    `/api/documents/${documentId}/versions/${versionId}/publish`,
  )
  const publishedDocumentIds = [publishedDocumentId]

  await create(`${team}/header-templates`, { name: '인증', headers: [{ keyName: 'X-Key' }] })

  const share = async (target: object): Promise<Id> => {
    const shares = `${team}/shared-documents/shares`
    await call('POST', shares, { publishedDocumentIds, sourceType: 'DOCUMENT', ...target })
    return (await call('GET', shares))[0].shareId
  }
  const branchId = await server.team({ [admin.id]: 'ADMIN' })
  const shareIds = [await share({ targetType: 'USER', targetEmail: `${name}@example.com` })]
  await call('POST', '/api/received-shared-documents/requests/accept', { shareIds }, admin)
  const shareId = await share({ targetType: 'WORKSPACE', targetWorkspaceId: branchId })

  const link = await call('POST', `${team}/public-links`, {
    targetType: 'DOCUMENT',
    publishedDocumentIds,
    label: '승인',
  })
  await call('GET', `/api/public-links/${link.token}/documents`)
  const invite = (toId: Id, email: string) =>
    call('POST', `/api/workspaces/${toId}/invitations`, { email, role: 'VIEWER' })
  const neighbourId = await server.team({ [colleague.id]: 'ADMIN' })
  const received = await invite(neighbourId, `${name}@example.com`)

  const git = `${team}/git-automation`
  const repositoryId: Id = (await call('GET', git)).repositories[0].id
  await call('POST', `${git}/connections`, {
    authorizationId: repositoryId,
    branchName: 'main',
    documentSource: 'AI_CODE',
    sourcePath: '.',
    aiProvider: 'codex',
    targetCategoryId: gitCategoryId,
  })
  const [connection] = (await call('GET', git)).connections

  return {
    userId: admin.id,
    cookie: admin.cookie,
    token: link.token as string,
    invitationToken: received.inviteUrl.split('/').at(-1) as string,
    ids: {
      workspaceId,
      memberId: server.database.reader.count`SELECT id FROM members WHERE user_id = ${viewer.id}`,
      categoryId,
      categoryVersionId,
      latestCategoryVersionId,
      otherCategoryId: await create(`${team}/categories`, { name: '환불' }),
      documentId,
      versionId,
      latestVersionId,
      publishedDocumentId,
      draftId: await draft(documentDraft, { ...document, description: '취소' }, WAITING),
      categoryDraftId: await draft(categoryDraft, { name: '취소' }, WAITING),
      newDraftId: await draft(`${team}/drafts/new`, { title: '정산' }, REJECTED),
      ownDraftId: await draft(documentDraft, { ...document, description: '환불' }, [], admin),
      ownCategoryDraftId: await draft(categoryDraft, { name: '환불' }, [], admin),
      approvedDraftId,
      approvedCategoryDraftId,
      shareId,
      repositoryId,
      connectionId: connection.id as Id,
      jobId: connection.latestJob.id as Id,
      linkId: link.id as Id,
      invitationId: (await invite(workspaceId, 'guest@example.com')).id as Id,
      receivedInvitationId: received.id as Id,
      notificationId: server.database.reader.count`
        SELECT id FROM notifications WHERE user_id = ${admin.id}`,
    },
  }
}
