/** A visitor's work, through the calls that the screens make. */

import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { CategoryDraftBody } from '../contract/api/drafts.ts'
import { getCategory, listCategories, moveCategory } from '../ui/core/api/categories.ts'
import {
  listWorkspaceCategoryReviewDrafts,
  mergeCategoryDraft,
  requestCategoryDraftReview,
  startCategoryDraft,
  updateCategoryDraft,
} from '../ui/core/api/categoryDrafts.ts'
import { getDocumentDraft, startDocumentDraft } from '../ui/core/api/documentDrafts.ts'
import { getDocument, listDocumentVersions, moveDocument } from '../ui/core/api/documents.ts'
import { executeEndpointTest } from '../ui/core/api/endpointTest.ts'
import { getGitAutomation } from '../ui/core/api/git.ts'
import { listHeaderTemplates, saveHeaderTemplate } from '../ui/core/api/headerTemplates.ts'
import {
  createPublicShareLink,
  listOutgoingSharedDocuments,
  listWorkspacePublicShareLinks,
  sharePublishedDocuments,
} from '../ui/core/api/outgoingShares.ts'
import {
  getWorkspaceIntegrationPermissions,
  updateWorkspaceIntegrationPermissions,
} from '../ui/core/api/permissions.ts'
import {
  getPublicShareCategoryPreview,
  getPublicShareDocument,
  getPublicShareDocumentVersionComparison,
  getPublicShareLinkMeta,
} from '../ui/core/api/publicLinks.ts'
import { getSharedDocument } from '../ui/core/api/publishedDocuments.ts'
import { createWorkspace, getWorkspaceDashboardSummary } from '../ui/core/api/workspaces.ts'
import { call } from '../ui/core/http/call.ts'
import { setDemoLayer, setDemoLoader } from '../ui/core/http/demoLayer.ts'
import { invalidateApiReadCache } from '../ui/core/http/readCache.ts'
import { setAppLanguage } from '../ui/core/language/languageStore.ts'
import { replaceLocation } from '../ui/core/routes/history.ts'
import { ENGLISH_DICTIONARY } from '../ui/i18n/englishDictionary.ts'
import { REFUSALS } from './refusals.ts'
import { BUILT_IN_LINKS } from './story/links.ts'
import { PARTNER } from './story/names.ts'

const WORKSPACE = 9101
const STORAGE_KEY = 'quorvane-demo-created-public-links'
const MINUTE = 60_000
const RENAMED: CategoryDraftBody = { name: '주문 운영', baseUrl: '', headers: [], guideContent: '' }
const COMMENT = { comment: '봐 주세요' }

const network = vi.fn(async () => Response.json({ message: 'the real one' }, { status: 404 }))

beforeEach(async () => {
  vi.stubGlobal('fetch', network)
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-30T00:00:00Z') })
  localStorage.clear()
  replaceLocation('/demo')
  await loadPage()
})

afterEach(async () => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  network.mockClear()
  await setAppLanguage('ko')
})

afterAll(() => {
  vi.useRealTimers()
  replaceLocation('/')
})

/** A reload or another tab; the answer turns back to it. */
async function loadPage() {
  vi.resetModules()
  const { demoLayer } = await import('./index.ts')
  const turnTo = () => {
    setDemoLayer(demoLayer)
    invalidateApiReadCache()
  }
  turnTo()
  return { turnTo, demoLayer }
}

it('lists a saved header template, in the place of one of its name', async () => {
  for (const name of ['내 헤더', 'WMS 출고 공통 헤더']) {
    await saveHeaderTemplate(WORKSPACE, { name, headers: [] })
  }
  const listed = await listHeaderTemplates(WORKSPACE)
  expect(listed.map(({ name, headers }) => [name, headers.length > 0])).toEqual([
    ['WMS 출고 공통 헤더', false],
    ['내 헤더', false],
    ['주문 API 공통 헤더', true],
  ])
})

it('lists a direct share as waiting, and sends no document twice', async () => {
  const targetEmail = 'mina@partner.example'
  const share = (...publishedDocumentIds: number[]) =>
    sharePublishedDocuments(WORKSPACE, {
      publishedDocumentIds,
      sourceType: 'CATEGORY',
      targetType: 'USER',
      targetUsername: targetEmail,
      targetEmail,
      targetWorkspaceId: null,
    })
  expect(await share(10301, 10302)).toMatchObject({ createdCount: 2, targetLabel: targetEmail })
  expect(await share(10302, 10304)).toMatchObject({ createdCount: 1, skippedCount: 1 })
  const waiting = (await listOutgoingSharedDocuments(WORKSPACE)).filter(
    (one) => one.shareStatus === 'PENDING',
  )
  expect(waiting.map((one) => [one.publishedDocumentId, one.targetLabel])).toEqual(
    [10301, 10302, 10304].map((id) => [id, targetEmail]),
  )
})

describe('a revision of a category', () => {
  const overview = async () => ({
    listed: (await listCategories(WORKSPACE)).find(({ id }) => id === 9201)?.name,
    published: (await getSharedDocument(WORKSPACE, 10302)).categoryPath,
    git: (await getGitAutomation(WORKSPACE)).connections[0]?.categoryName,
    drafts: await getWorkspaceDashboardSummary(WORKSPACE).then((summary) => [
      summary.activeDraftCount,
      summary.pendingReviewCount,
    ]),
  })

  it('shows everywhere once it is approved', async () => {
    expect(await overview()).toMatchObject({ listed: '파트너 배포 운영', drafts: [3, 2] })
    const { id } = await startCategoryDraft(9201)
    await expect(requestCategoryDraftReview(id, COMMENT)).rejects.toThrow(REFUSALS.NO_CHANGES[1])
    await updateCategoryDraft(id, RENAMED)
    await requestCategoryDraftReview(id, COMMENT)
    await expect(updateCategoryDraft(id, RENAMED)).rejects.toThrow(
      REFUSALS.CATEGORY_DRAFT_NOT_EDITABLE[1],
    )
    expect(await overview()).toMatchObject({ listed: '파트너 배포 운영', drafts: [4, 3] })

    const category = await mergeCategoryDraft(id)
    expect(category).toMatchObject({ baseUrl: null, baseUrlSourceCategoryId: 9200 })
    expect(await overview()).toEqual({
      listed: '주문 운영',
      published: ['커머스 주문 연동', '주문 운영'],
      git: '주문 운영',
      drafts: [3, 2],
    })
    expect(network).not.toHaveBeenCalled()
  })

  it('undoes nothing that was approved meanwhile', async () => {
    const [waiting] = await listWorkspaceCategoryReviewDrafts(WORKSPACE)
    const { id, ...started } = await startCategoryDraft(9201)
    await updateCategoryDraft(id, { ...RENAMED, guideContent: started.guideContent })
    const { guideContent } = await mergeCategoryDraft(waiting?.id ?? 0)
    expect(guideContent).not.toBe(started.guideContent)
    await requestCategoryDraftReview(id, COMMENT)
    expect(await mergeCategoryDraft(id)).toMatchObject({ name: RENAMED.name, guideContent })
  })

  it('never gets the id of the one in the history', async () => {
    const drafts = await Promise.all([9201, 9202, 9203].map(startCategoryDraft))
    expect(drafts.map(({ id }) => id)).toEqual([9680, 9681, 9683])
  })
})

it('keeps a drag for the next screen, whatever the last one did to its list', async () => {
  const order = async () =>
    (await listCategories(WORKSPACE)).slice(1).map(({ sortOrder }) => sortOrder)
  expect(await order()).toEqual([0, 1, 2, 3])
  const moved = await moveCategory(WORKSPACE, 9204, { parentId: 9200, targetIndex: 1 })
  Object.assign(moved.headers, { length: 0 })
  expect(await order()).toEqual([0, 2, 3, 1])
  expect((await getCategory(WORKSPACE, 9204)).headers).toHaveLength(1)
})

it('keeps a grant as it was sent, whatever the screen goes on to do with it', async () => {
  const grants = () => getWorkspaceIntegrationPermissions(WORKSPACE)
  const { roles } = await grants()
  const sent = roles.map((grant) => ({ ...grant, git: true }))
  await updateWorkspaceIntegrationPermissions(WORKSPACE, { roles: sent, members: [] })
  sent.length = 0
  expect((await grants()).roles.map(({ git }) => git)).toEqual(roles.map(() => true))
})

it('knows no other workspace', async () => {
  await expect(listCategories(PARTNER.workspaceId)).rejects.toThrow(REFUSALS.NOT_OFFERED[1])
})

it('shows readers the published version of a document that has moved on', async () => {
  await moveDocument(9502, { categoryId: null, targetIndex: 0, expectedLatestVersionNumber: 4 })
  const versions = await listDocumentVersions(9502)
  expect(versions).toMatchObject([
    { versionNumber: 5, published: false, publishedAt: null },
    { versionNumber: 4, published: true },
  ])
  const token = 'pine-grave-tide-73158846'
  const comparison = await getPublicShareDocumentVersionComparison(token, 10302, null)
  expect(comparison).toMatchObject({ currentVersionNumber: 4, previousVersionNumber: 3 })
})

it('begins anew after a reset, with the first ids and without the stored links', async () => {
  const { demoLayer } = await loadPage()
  const { id } = await startDocumentDraft(9501)
  await moveDocument(9502, { categoryId: 9202, targetIndex: 0, expectedLatestVersionNumber: 4 })
  await createLink()
  demoLayer.resetDemoStore()
  invalidateApiReadCache()
  await expect(getDocumentDraft(id)).rejects.toMatchObject({ name: 'ApiError', status: 404 })
  expect(await getDocument(9502)).toMatchObject({ categoryId: 9201, latestVersionNumber: 4 })
  expect((await startDocumentDraft(9507)).id).toBe(id)
  expect(await createdLabels()).toEqual([])
  await loadPage()
  expect(await createdLabels()).toEqual([])
})

it('refuses in English, too', async () => {
  await setAppLanguage('en')
  await expect(createWorkspace({ name: 'Mine', scope: 'TEAM' })).rejects.toMatchObject({
    message: 'Not available in the demo. Use the desktop app for real work.',
    status: 400,
  })
  const messages = Object.values(REFUSALS).map(([, message]) => message)
  expect(messages.filter((message) => !ENGLISH_DICTIONARY.has(message))).toEqual([])
})

it.each([
  ['POST', 'https://a.example/orders', 202, '"syncStatus": "QUEUED"'],
  ['post', 'https://a.example/orders', 200, '"syncStatus": "QUEUED"'],
  ['GET', 'https://a.example/orders', 200, '"syncStatus": "COMPLETED"'],
  ['GET', 'https://a.example/settlement/v1', 200, '<Status>VALID</Status>'],
])('answers the API test %s %s by itself', async (method, url, statusCode, text) => {
  const result = await executeEndpointTest(WORKSPACE, { method, url, headers: [], body: '' })
  expect(result).toMatchObject({ finalUrl: url, statusCode, body: expect.stringContaining(text) })
  expect(network).not.toHaveBeenCalled()
})

function createLink(label = '주문', expiresAt: string | null = null) {
  const documents = { targetType: 'DOCUMENT', publishedDocumentIds: [10302] } as const
  const terms = { label, password: 'secret', expiresAt, requestKey: crypto.randomUUID() }
  return createPublicShareLink(WORKSPACE, { ...documents, ...terms })
}

async function createdLabels() {
  const links = await listWorkspacePublicShareLinks(WORKSPACE)
  return links.filter(({ token }) => token.startsWith('demo-order-')).map(({ label }) => label)
}

describe('a public link', () => {
  it('opens in another tab with each guide and the versions, for 30 minutes', async () => {
    const { token, expiresAt } = await createLink('주문', '2026-10-30T18:00')
    expect(expiresAt).toBe('2026-10-30T09:00:00.000Z')
    expect(localStorage.getItem(STORAGE_KEY)).not.toContain('secret')

    vi.setSystemTime(Date.now() + 30 * MINUTE)
    replaceLocation(`/public/${token}`)
    await loadPage()
    expect(await getPublicShareLinkMeta(token)).toMatchObject({
      expiresAt,
      passwordProtected: true,
    })
    const guideOf = async (...path: string[]) =>
      (await getPublicShareCategoryPreview(token, path, 'any')).guideContent
    expect(await guideOf('커머스 주문 연동')).toContain('<h1>커머스 주문 연동</h1>')
    expect(await guideOf('커머스 주문 연동', '파트너 배포 운영')).toContain('<h1>파트너 주문 API')
    const { versions } = await getPublicShareDocumentVersionComparison(token, 10302, 'any')
    expect(versions.map(({ requestFields }) => requestFields.length)).toEqual([9, 6])
    await expect(getPublicShareDocument(token, 10301, 'any')).rejects.toMatchObject({ status: 404 })
    expect(network).not.toHaveBeenCalled()

    vi.setSystemTime(Date.now() + MINUTE)
    await loadPage()
    await expect(getPublicShareLinkMeta(token)).rejects.toThrow('the real one')
  })

  it("survives another tab's creation and removal", async () => {
    const [first, second] = [await loadPage(), await loadPage()]
    first.turnTo()
    const own = await createLink('first')
    second.turnTo()
    expect((await createLink('second')).id).not.toBe(own.id)
    first.turnTo()
    const sent = { workspaceId: WORKSPACE, linkId: own.id }
    await call('DELETE /api/workspaces/:workspaceId/public-links/:linkId', sent)
    second.turnTo()
    await createLink('third')
    await loadPage()
    expect(await createdLabels()).toEqual(['second', 'third'])
  })

  it('is stored among the last 20', async () => {
    for (let number = 1; number <= 21; number += 1) await createLink(`${number}`)
    expect(await createdLabels()).toHaveLength(21)
    await loadPage()
    const labels = await createdLabels()
    expect([labels[0], labels.length]).toEqual(['2', 20])
  })

  it('works without storage', async () => {
    for (const use of ['getItem', 'setItem', 'removeItem'] as const) {
      vi.spyOn(Storage.prototype, use).mockImplementation(() => {
        throw new DOMException('Forbidden', 'SecurityError')
      })
    }
    ;(await loadPage()).demoLayer.resetDemoStore()
    await createLink()
    expect(await createdLabels()).toEqual(['주문'])
  })

  it('is rebuilt from storage, or dropped', async () => {
    const sound = { id: 9806, token: 'demo-order-a-9806', label: 'kept', documentIds: [9507] }
    const links = [
      null,
      { ...sound, token: 'pine-grave-tide-73158846' },
      { ...sound, id: 9801 },
      { ...sound, label: 7 },
      { ...sound, documentIds: [] },
      { ...sound, documentIds: [9507, 9540] },
      { ...sound, categoryId: 1, categoryPath: 5, expiresAt: 'soon', targetType: 'ALL' },
    ]
    localStorage.setItem(STORAGE_KEY, JSON.stringify({ version: 1, savedAt: Date.now(), links }))
    await loadPage()
    expect((await listWorkspacePublicShareLinks(WORKSPACE)).slice(5)).toMatchObject([
      {
        label: 'kept',
        categoryPath: ['커머스 주문 연동', 'WMS 연동'],
        expiresAt: null,
        targetType: 'DOCUMENT',
      },
    ])
    for (const text of ['{', JSON.stringify({ version: 2, savedAt: Date.now(), links })]) {
      localStorage.setItem(STORAGE_KEY, text)
      await loadPage()
      expect(await createdLabels()).toEqual([])
    }
  })

  it('loads the demo on another page of a browser, and only when it looks like its own', async () => {
    const { demoLayer } = await loadPage()
    const loader = vi.fn(async () => demoLayer)
    setDemoLoader(loader)
    replaceLocation('/')
    const open = (token: string) => {
      setDemoLayer(null)
      return getPublicShareLinkMeta(token)
    }
    await expect(open('8diYUeMk1rgfULd4jxLjGipIsuzqy1Rn')).rejects.toThrow('the real one')
    expect(loader).not.toHaveBeenCalled()
    for (const { token, label } of BUILT_IN_LINKS)
      expect(await open(token)).toMatchObject({ label })
    await expect(open('only-looks-alike-12345678')).rejects.toThrow('the real one')
    await expect(getDocument(9502)).rejects.toThrow('the real one')

    vi.stubGlobal('quorvaneDesktop', { isDesktop: true })
    await expect(open('pine-grave-tide-73158846')).rejects.toThrow('the real one')
  })
})
