import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { NO_NETWORK, stubBackend } from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { aPublishedDocument } from '../../editors/published/testing.ts'
import { WorkspaceDashboard } from './WorkspaceDashboard.tsx'

afterEach(async () => {
  cleanup()
  vi.unstubAllGlobals()
  stubDesktop(null)
  await setAppLanguage('ko')
})

const SUMMARY = 'GET /api/workspaces/1/dashboard-summary'
const SHARES = 'GET /api/workspaces/1/shared-documents/shares'

const aSummary = (count: number) => ({
  categoryCount: count,
  documentCount: count,
  firstSaveNeededDocumentCount: count,
  publishReadyDocumentCount: count,
  uncategorizedDocumentCount: count,
  activeDraftCount: count,
  pendingReviewCount: count,
  ownDraftCount: count,
  reviewableDraftCount: count,
  receivedDocumentCount: count,
  receivedUpdateCount: count,
  activePublicLinkCount: count,
  pendingReceivedShareRequestCount: count,
  recentActivities: [
    {
      id: '1',
      type: 'draft',
      tone: 'default',
      label: '변경안',
      title: 'Orders',
      note: '변경안을 저장했습니다.',
      timestamp: '2026-03-01T00:00:00',
      destination: 'drafts',
    },
    {
      id: '2',
      type: 'git',
      tone: 'success',
      label: 'Git 자동 동기화',
      title: 'Payments',
      note: '변경안을 저장했습니다.',
      timestamp: '2026-03-01T00:00:00',
      destination: 'git-integration',
    },
  ],
})

const aShare = (day: number, documentId: number, targetLabel: string, values: object = {}) => ({
  ...aPublishedDocument(documentId),
  shareStatus: 'ACCEPTED',
  sharedAt: `2026-03-${String(day).padStart(2, '0')}T16:00:00`,
  targetType: 'USER',
  targetLabel,
  targetUsername: targetLabel,
  targetWorkspaceId: null,
  ...values,
})

async function open(workspace: Partial<Workspace>, answers: Record<string, unknown> = {}) {
  invalidateApiReadCache()
  const backend = stubBackend({ [SUMMARY]: aSummary(2), [SHARES]: [], ...answers })
  const navigate = vi.fn()
  render(
    <ScreenContext value={{ user: aUser(), workspace: aWorkspace(1, workspace), navigate }}>
      <WorkspaceDashboard workspaceList="known" />
    </ScreenContext>,
  )
  await screen.findByRole('complementary')
  return { backend, navigate }
}

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map(({ textContent }) => textContent)
const rail = () => within(screen.getByRole('complementary'))
const member = (currentUserRole: Workspace['currentUserRole']) => ({
  currentUserRole,
  canAccessDrafts: false,
  canAccessReviewCenter: false,
})

const RECEIVED = 'received-shared'
const TILES = ['docs', RECEIVED]
const CARDS = ['docs', RECEIVED, RECEIVED]
const STATUS = 'share-management'

it.each<[string, Partial<Workspace>, string[]]>([
  ['a viewer', member('VIEWER'), ['shared', ...TILES, ...CARDS]],
  ['a worker', member('WORKER'), ['shared', ...TILES, 'drafts', 'drafts', ...CARDS]],
  [
    'an editor',
    member('EDITOR'),
    ['shared', 'review-center', ...TILES, 'drafts', 'review-center', 'drafts', ...CARDS],
  ],
  [
    'an administrator',
    {},
    [STATUS, 'review-center', ...TILES, STATUS, 'drafts', 'review-center', 'drafts', ...CARDS],
  ],
  ['a personal workspace', { scope: 'PERSONAL' }, [STATUS, ...TILES, STATUS, 'docs', ...CARDS]],
  [
    'the sample',
    { scope: 'PERSONAL', sampleWorkspace: true },
    ['shared', 'docs', 'shared', 'docs', 'docs', 'docs', 'docs'],
  ],
])('leads %s only to menus that open', async (_who, workspace, menus) => {
  const { backend, navigate } = await open(workspace)
  const hasDeliveries = screen.queryByText('문서 전달 현황') !== null
  press('최근 활동')
  for (const button of screen.getAllByRole('button')) {
    if (!button.hasAttribute('aria-pressed')) fireEvent.click(button)
  }
  expect(navigate.mock.calls.flat()).toEqual(menus)
  expect(screen.getByText('Orders')).toBeTruthy()
  expect(backend.countOf(SHARES)).toBe(hasDeliveries ? 1 : 0)
})

it('leads to the Git menu in the desktop application', async () => {
  stubDesktop({})
  const { navigate } = await open({})
  press('최근 활동')
  fireEvent.click(screen.getByText('Payments'))
  expect(navigate.mock.calls).toEqual([['git-integration']])
})

it('groups what the filter leaves, while the side figures speak of all shares', async () => {
  const others = Array.from({ length: 9 }, (_, index) => aShare(1, 9, `Partner ${index}`))
  await open(
    {},
    {
      [SHARES]: [
        ...others,
        aShare(2, 1, 'Moa', { shareStatus: 'PENDING' }),
        aShare(5, 2, 'Moa', { versionNumber: 3, categoryPath: ['Shop', 'Orders'] }),
        aShare(3, 2, 'Moa'),
        aShare(4, 3, 'Moa', {
          targetType: 'WORKSPACE',
          targetWorkspaceId: 7,
          shareStatus: 'DECLINED',
          documentType: 'TEXT',
        }),
      ],
    },
  )
  await screen.findByText(/공유 대상 11곳 중 8곳/)
  expect(textsOf('tbody tr').slice(0, 2)).toEqual([
    'MMoa문서 2개Document 2GET · Ordersv3수락됨2026. 03. 06.',
    'MMoa문서 1개Document 3일반 문서 · 미분류v1거절됨2026. 03. 05.',
  ])

  press('수락 대기')
  expect(textsOf('tbody tr')).toEqual([
    'MMoa문서 1개Document 1GET · 미분류v1수락 대기2026. 03. 03.',
  ])
  expect(screen.getByText(/공유 대상 1곳 중 1곳/)).toBeTruthy()
  expect(textsOf('aside dl > div')).toEqual(['공유 대상11', '수락 대기1', '공개 링크2'])

  fireEvent.change(screen.getByRole('searchbox'), { target: { value: ' /THINGS/2 ' } })
  expect(textsOf('tbody tr')).toEqual(['조건에 맞는 전달 내역이 없습니다.'])
  press('수락됨')
  expect(textsOf('tbody td:nth-child(2) .app-row-name')).toEqual(['Document 2'])
})

it('says neither "none" nor 0 without a backend, and recovers with one press', async () => {
  const { backend } = await open({}, { [SUMMARY]: NO_NETWORK, [SHARES]: NO_NETWORK })
  await screen.findByText('문서 전달 현황을 불러오지 못했습니다.')
  press('최근 활동')
  expect(document.body.textContent).not.toMatch(/0|없음|문서가 없습니다|활동이 없습니다/)

  Object.assign(backend.answers, { [SUMMARY]: aSummary(0), [SHARES]: [] })
  press('문서 전달 현황')
  press('다시 시도')
  await screen.findByText('아직 직접 공유한 문서가 없습니다.')
  expect((await rail().findByRole('button')).textContent).toBe('막힌 항목없음0')
  expect(screen.queryByRole('alert')).toBeNull()
})

it('follows the news, and keeps its figures when a refresh fails', async () => {
  const { backend } = await open({})
  const refresh = (answer: unknown) => {
    backend.answers[SUMMARY] = answer
    act(() => tellWorkspaceNews(1, 'review'))
  }
  refresh(aSummary(5))
  await waitFor(() => expect(textsOf('.app-figure-value')).toEqual(['5건', '5건', '5건']))
  refresh(NO_NETWORK)
  await screen.findByRole('alert')
  expect(textsOf('.app-figure-value')).toEqual(['5건', '5건', '5건'])
})

it('has no Korean in English, in the texts of the backend neither', async () => {
  await open({}, { [SHARES]: [aShare(1, 1, 'Moa')] })
  await screen.findByRole('table')
  await act(() => setAppLanguage('en'))
  expect(document.body.innerHTML).not.toMatch(/[가-힣]/)
  press('Recent activity')
  expect(document.body.innerHTML).not.toMatch(/[가-힣]/)
})

it.each([
  ['awaited', '워크스페이스를 불러오는 중입니다.'],
  ['failed', '워크스페이스를 불러오지 못했습니다.'],
  ['known', '워크스페이스 선택 필요'],
] as const)('says without a workspace how it stands with the list: %s', (workspaceList, text) => {
  render(
    <ScreenContext value={{ user: aUser(), workspace: null, navigate: vi.fn() }}>
      <WorkspaceDashboard workspaceList={workspaceList} />
    </ScreenContext>,
  )
  expect(screen.getByText(text)).toBeDefined()
})
