import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { PublicShareLink } from '../../../contract/api/links.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, NO_NETWORK, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { aPublishedDocument } from '../../editors/published/testing.ts'
import { publicLinkState } from './publicLinks.ts'
import { ShareManagementPage } from './ShareManagementPage.tsx'

vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-10T00:00:00Z') })

afterEach(async () => {
  cleanup()
  vi.unstubAllGlobals()
  await setAppLanguage('ko')
})

const SHARES = 'GET /api/workspaces/1/shared-documents/shares'
const LINKS = 'GET /api/workspaces/1/public-links'
const onDay = (day: number) => `2026-03-0${day}T00:00:00Z`

function aShare(shareId: number, documentId: number, values: Partial<DirectShare>): DirectShare {
  return {
    ...aPublishedDocument(documentId),
    shareId,
    shareStatus: 'ACCEPTED',
    sourceType: 'DOCUMENT',
    publishedDocumentId: documentId + 100,
    publishedByName: 'Han',
    sharedAt: onDay(shareId),
    sharedByUsername: 'han@a.example',
    sharedByDisplayName: 'Han',
    targetType: 'USER',
    targetLabel: 'kim@b.example',
    targetUsername: 'kim@b.example',
    targetDisplayName: 'Doyun',
    targetWorkspaceId: null,
    targetWorkspaceName: null,
    ...values,
  }
}

function aLink(id: number, values: Partial<PublicShareLink> = {}): PublicShareLink {
  return {
    id,
    token: `token-${id}`,
    label: `Link ${id}`,
    targetType: 'CATEGORY',
    categoryPath: ['Orders'],
    leadDocumentTitle: null,
    leadDocumentMethod: null,
    leadDocumentEndpoint: null,
    documentCount: 1,
    passwordProtected: false,
    expiresAt: null,
    revokedAt: null,
    createdAt: onDay(id),
    createdByUsername: 'han@a.example',
    createdByDisplayName: 'Han',
    ...values,
  }
}

const detailOf = (link: PublicShareLink, accessLogs: readonly object[] = []) => ({
  ...link,
  documents: [],
  accessLogs,
})

async function open() {
  invalidateApiReadCache()
  const settlement = { categoryPath: ['주문', '정산'], sourceType: 'CATEGORY' } as const
  const partner = { targetType: 'WORKSPACE', targetWorkspaceId: 7, targetLabel: 'Moa' } as const
  const backend = stubBackend({
    [SHARES]: [
      aShare(1, 1, { shareStatus: 'PENDING', ...settlement }),
      aShare(2, 2, {}),
      aShare(3, 3, { shareStatus: 'DECLINED' }),
      aShare(4, 1, { ...partner, ...settlement, targetUsername: null }),
    ],
    [LINKS]: [aLink(1), aLink(2), aLink(3, { label: '', expiresAt: onDay(4) })],
  })
  const onOpen = vi.fn()
  render(
    <ScreenContext value={{ user: aUser(), workspace: aWorkspace(1), navigate: () => {} }}>
      <ShareManagementPage onOpenPublishedDocument={onOpen} />
    </ScreenContext>,
  )
  await screen.findByRole('table')
  return { backend, onOpen }
}

const names = () =>
  [...document.querySelectorAll('td:first-child .app-row-name')].map((name) => name.textContent)
const press = (text: string) => fireEvent.click(screen.getByText(text))
const type = (value: string) =>
  fireEvent.change(screen.getByRole('searchbox'), { target: { value } })
const pane = () => within(screen.getByRole('complementary'))
const news = () =>
  act(() => {
    invalidateApiReadCache()
    tellWorkspaceNews(1, 'shares')
  })

it.each([
  ['deleted', { revokedAt: onDay(1), expiresAt: onDay(1) }],
  ['expired', { expiresAt: onDay(1) }],
  ['expired', { expiresAt: 'soon' }],
  ['expiring', { expiresAt: onDay(8) }],
  ['usable', { expiresAt: '2026-03-08T00:01:00' }],
  ['usable', {}],
])('calls a link %s with %o', (state, values) => {
  expect(publicLinkState(aLink(1, values), Date.parse(onDay(1)))).toBe(state)
})

it('groups by recipient, shows what waits first, and opens the published document', async () => {
  const { onOpen } = await open()
  expect(names()).toEqual(['Moa', 'kim@b.example'])
  press('kim@b.example')
  expect(names()).toEqual(['Document 1', 'Document 3', 'Document 2'])
  expect(document.activeElement?.textContent).toBe('업체 목록')
  press('주문 / 정산 · 카테고리 공유')
  expect(onOpen).toHaveBeenCalledExactlyOnceWith(101, 'Document 1')
})

it('counts everything on the tabs, and in the panel what filter and search leave', async () => {
  await open()
  press('kim@b.example')
  fireEvent.click(screen.getByRole('tab', { name: '수락 대기 1' }))
  expect(screen.getAllByRole('row')[1]?.textContent).toBe(
    'kim@b.example개인 공유1개대기 103.01 09:00',
  )
  screen.getByText('1 대상')
  screen.getByText('받은 사람별 2')

  press('공유 문서별 3')
  for (const [query, found] of [
    ['  ', ['Document 1', 'Document 3', 'Document 2']],
    ['주문 / 정산', ['Document 1']],
    [' /THINGS/2', ['Document 2']],
    ['moa', ['Document 1']],
    ['Doyun', []],
  ] as const) {
    type(query)
    expect(names(), query).toEqual(found)
    screen.getByText(`${found.length} 문서`)
  }
  screen.getByText('검색 결과가 없습니다')
  screen.getByText('전체 4')

  type('주')
  fireEvent.compositionStart(screen.getByRole('searchbox'))
  type('줌')
  expect(names()).toEqual(['Document 1'])
})

it('keeps the lists under one error line when a reload fails, but not when it is refused', async () => {
  const { backend } = await open()
  press('Moa')
  backend.answers[SHARES] = NO_NETWORK
  news()
  await screen.findByRole('alert')
  expect(names()).toEqual(['Document 1'])

  backend.answers[SHARES] = refusal(403, 'No longer yours')
  press('다시 시도')
  await screen.findByText('No longer yours')
  expect(names()).toEqual([])
  expect(screen.queryByText('표시할 공유 내역이 없습니다')).toBeNull()
  expect(document.body.textContent).not.toContain('0')
})

it('counts links in English, too', async () => {
  await setAppLanguage('en')
  await open()
  press('Public links 3')
  screen.getByText('3 links')
  type('Link 2')
  screen.getByText('1 link')
})

it('shows a link with its own visits only, and follows its deletion', async () => {
  const { backend } = await open()
  const visit = (day: number, visitorLabel: string) => ({
    id: day,
    accessType: 'LINK_OPENED',
    accessedAt: onDay(day),
    visitorLabel,
    targetLabel: String(day),
  })
  const slow = heldAnswer()
  backend.answers[`${LINKS}/1`] = slow.answer
  const visits = [3, 1, 7, 2, 6, 4, 5].map((day) => visit(day, 'Guest'))
  backend.answers[`${LINKS}/2`] = detailOf(aLink(2), visits)
  press('외부 공개 URL 3')
  expect(names()).toEqual(['Orders', 'Link 2', 'Link 1'])

  press('Link 1')
  pane().getByText('공개 링크 상세 정보를 불러오는 중입니다.')
  press('Link 2')
  expect(document.activeElement?.textContent).toBe('URL 목록으로')
  await pane().findByRole('list', { name: '최근 접근 기록 목록' })
  await act(async () => slow.give(detailOf(aLink(1), [visit(9, 'Other')])))
  expect(
    pane()
      .getAllByText(/ · \d$/)
      .map((line) => line.textContent),
  ).toEqual([7, 6, 5, 4, 3].map((day) => `Guest · ${day}`))
  expect(pane().getByRole('link').getAttribute('href')).toMatch(/\/public\/orders\/token-2$/)

  const deleted = aLink(2, { revokedAt: onDay(9), documentCount: 0 })
  Object.assign(backend.answers, { [LINKS]: [deleted], [`${LINKS}/2`]: detailOf(deleted) })
  news()
  await pane().findByText('삭제 03.09 09:00')
  await waitFor(() => pane().getByText('문서 0개'))
  expect(pane().queryByRole('link')).toBeNull()

  press('URL 목록으로')
  expect(document.activeElement).toBe(screen.getByRole('region', { name: '공유 관계 목록' }))
})
