import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { DocumentDraftDetail } from '../../contract/api/drafts.ts'
import { getCurrentDecision, resolveDecision } from '../core/dialogs/decisionQueue.ts'
import { pickDecisionVerb } from '../core/dialogs/decisionWording.ts'
import { tellWorkspaceNews } from '../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../core/http/readCache.ts'
import { getRequestActivity } from '../core/http/requestActivity.ts'
import { setAppLanguage } from '../core/language/languageStore.ts'
import type { OpenRequest } from '../core/screens/place.tsx'
import type { RecentWorkRestore } from '../core/screens/recentWork.ts'
import { ScreenContext } from '../core/screens/screenContext.ts'
import { changeCurrentUser } from '../core/session/currentUser.ts'
import { forgetUnsentTexts, hasUnsentText } from '../core/state/unsentTexts.ts'
import { aUser, aWorkspace } from '../core/testing/records.ts'
import { heldAnswer, refusal, stubBackend } from '../core/testing/stubBackend.ts'
import { asking, TestPlace, targetKeysOf } from '../core/testing/TestPlace.tsx'
import {
  aCategoryDraftDetail,
  aDocumentDetail,
  aDocumentDraftDetail,
} from '../model/testing/details.ts'
import { ReviewCenterPage } from './ReviewCenterPage.tsx'

afterEach(async () => {
  cleanup()
  forgetUnsentTexts()
  changeCurrentUser(null)
  invalidateApiReadCache()
  vi.unstubAllGlobals()
  await setAppLanguage('ko')
})

type Query = Record<string, string>

const WAITING = { status: 'REVIEW_REQUESTED' } as const
const APPROVED = { status: 'MERGED', isOpen: false } as const
const FIRST = aDocumentDraftDetail(1, { ...WAITING, updatedAt: '2026-03-29T03:00:00.000Z' })
const NEW = aDocumentDraftDetail(2, {
  ...WAITING,
  sourceDocumentId: null,
  reviewBaselineVersionId: null,
})
const CATEGORY = aCategoryDraftDetail(1, WAITING)
/** How a decision on the first request names what its reviewer has read. */
const SEEN = { expectedUpdatedAt: FIRST.updatedAt, expectedBaselineVersionId: '1' }

const PENDING = 'GET /api/workspaces/1/review-drafts'
const HISTORY = `${PENDING}/processed`
const BASELINE = 'GET /api/documents/1/versions/1'

/** A reviewer by grant alone, with three requests waiting and 45 documents decided. */
function open(answers: object = {}, restore: RecentWorkRestore | null = null) {
  const state = {
    documents: [FIRST, NEW],
    categories: [CATEGORY],
    searches: [] as Query[],
    ofCategories: [] as Query[],
  }
  const backend = stubBackend({
    [PENDING]: () => state.documents,
    'GET /api/workspaces/1/category-review-drafts': () => state.categories,
    'GET /api/drafts/1': FIRST,
    'GET /api/drafts/2': NEW,
    'GET /api/category-drafts/1': CATEGORY,
    [BASELINE]: aDocumentDetail(1, { title: 'Before' }),
    'GET /api/workspaces/1/categories/1/versions/1': { ...CATEGORY, parentId: 12 },
    [HISTORY]: (_: unknown, query: Query) => {
      state.searches.push(query)
      const id = 100 + Number(query.page)
      return { items: [aDocumentDraftDetail(id, APPROVED)], totalCount: 45 }
    },
    'GET /api/workspaces/1/category-review-drafts/processed': (_: unknown, query: Query) => {
      state.ofCategories.push(query)
      return { items: [], totalCount: 3 }
    },
    ...answers,
  })
  const onCount = vi.fn()
  const onShown = vi.fn()
  const onLost = vi.fn()
  const workspace = aWorkspace(1, { currentUserRole: 'VIEWER' })
  const page = (request: OpenRequest | null) => (
    <ScreenContext value={{ user: aUser(), workspace, navigate: vi.fn() }}>
      <TestPlace request={request} onShown={onShown} onLost={onLost}>
        <ReviewCenterPage onReviewDraftCountChange={onCount} />
      </TestPlace>
    </ScreenContext>
  )
  const { rerender } = render(page(restore && asking(restore)))
  const ask = (wanted: RecentWorkRestore) => rerender(page(asking(wanted)))
  const tell = (documents: DocumentDraftDetail[] = state.documents) => {
    state.documents = documents
    act(() => tellWorkspaceNews(1, 'review'))
  }
  return { state, backend, onCount, onShown, onLost, tell, ask }
}

const textsOf = (selector: string) =>
  Array.from(document.querySelectorAll(selector), (element) => element.textContent)
const shows = (selector: string, ...texts: string[]) =>
  waitFor(() => expect(textsOf(selector)).toEqual(texts))
const lists = (...titles: string[]) => shows('.review-queue-item > strong', ...titles)
const isOpen = (title: string) => shows('.review-detail-heading > h2', title)
const button = (name: string | RegExp) => screen.findByRole<HTMLButtonElement>('button', { name })
const press = async (name: string | RegExp) => fireEvent.click(await button(name))
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })
const answerQuestion = (answer: boolean) =>
  act(async () => resolveDecision(getCurrentDecision()?.id ?? 0, answer))

async function askToApprove() {
  await screen.findByText('기준 버전과 비교')
  await press(/^승인 후 .* 반영$/)
}

describe('the comparison', () => {
  it('holds back approval, but not rejection, until the baseline is there', async () => {
    const held = heldAnswer<Response>()
    const { backend } = open({ [BASELINE]: held.answer })
    const approve = await button('승인 후 문서함 반영')
    expect([approve.disabled, approve.title]).toEqual([true, '비교 기준 버전을 확인 중입니다.'])
    expect(textsOf('ins, del')).toEqual([])

    held.give(refusal(500, 'No baseline'))
    await waitFor(() => expect([approve.disabled, approve.title]).toEqual([true, 'No baseline']))
    expect((await button('반려')).disabled).toBe(false)

    backend.answers[BASELINE] = aDocumentDetail(1, { title: 'Before' })
    await press('비교 다시 불러오기')
    await shows('del, ins', 'Before', 'Draft 1')
    expect(approve.disabled).toBe(false)
  })

  it.each([
    ['a new document', NEW, ['Draft 2', '/orders'], '새 문서로 생성'],
    ['a deleted source', { ...NEW, sourceDocumentId: 9 }, [], '공식 문서에 반영'],
  ])('needs no baseline for %s', async (_, draft, added, chip) => {
    open({ [PENDING]: [draft], 'GET /api/drafts/2': draft })
    expect((await button('승인 후 문서함 반영')).disabled).toBe(false)
    expect(textsOf('ins')).toEqual(added)
    screen.getByText(chip)
  })

  it('marks nothing in what Git has deleted', async () => {
    const byGit = { actorName: 'Git 자동 동기화', reviewComment: 'Git에서 삭제된 API · main' }
    const deleted = { ...NEW, ...APPROVED, ...byGit, sourceDocumentId: 9 }
    open({ [PENDING]: [deleted], 'GET /api/drafts/2': deleted })
    await screen.findByText('삭제됨')
    expect(textsOf('ins')).toEqual([])
  })

  it('marks what changes in a category, in either language', async () => {
    open({ [PENDING]: [] })
    await shows('del, ins', '#12', '최상위')
    await act(() => setAppLanguage('en'))
    await shows('del, ins', '#12', 'Top level')
  })

  it.each([
    ['REVIEW_REQUESTED', /승인하면 .* 표시될/],
    ['MERGED', '승인되어 공식 버전에 반영된 내용입니다.'],
    ['REJECTED', '반려되어 공식 버전에 반영되지 않은 내용입니다.'],
  ] as const)('promises an approval only to what waits for one: %s', async (status, text) => {
    open({ 'GET /api/drafts/1': { ...FIRST, status, isOpen: status === 'REVIEW_REQUESTED' } })
    await screen.findByText(text)
    expect(screen.queryByText('공식 문서에 반영') === null).toBe(status === 'REJECTED')
  })

  it('stays as it is through a refresh, also one that fails', async () => {
    const { backend, tell } = open()
    const marked = await screen.findByText('Before')
    const held = heldAnswer<Response>()
    backend.answers['GET /api/drafts/1'] = held.answer
    tell([aDocumentDraftDetail(3, { ...WAITING, updatedAt: '2026-04-01T00:00:00Z' }), FIRST])
    await shows('.ui-list-item-new > strong', 'Draft 3')
    held.give(refusal(500))
    await button('상세 다시 불러오기')
    expect(marked.isConnected).toBe(true)
    expect(backend.countOf(BASELINE)).toBe(1)
  })

  it.each(['WORKING', 'REJECTED'] as const)(
    'never shows what its author writes after the request: %s',
    async (status) => {
      const { backend, onLost, tell } = open()
      await shows('del, ins', 'Before', 'Draft 1')
      const held = heldAnswer<DocumentDraftDetail>()
      backend.answers['GET /api/drafts/1'] = held.answer
      backend.answers[PENDING] = refusal(500)
      tell()
      await screen.findByText('마지막으로 불러온 목록을 표시합니다.')
      await act(async () => held.give({ ...FIRST, status, title: 'Not submitted' }))
      await shows('del, ins', 'Before', 'Draft 1')

      backend.answers[PENDING] = [NEW]
      tell()
      await shows('.review-detail-heading > h2')
      expect(onLost.mock.calls).toEqual([['dashboard', 'review-document:1', 'deleted']])
    },
  )

  it('says which official changes the draft takes the place of', async () => {
    const replacedSections = [{ section: '요청 본문', versionNumber: 2 }]
    open({ 'GET /api/drafts/1': { ...FIRST, replacedSections } })
    await screen.findByText(/이 수정본이 대체합니다: 요청 본문 \(v2\)/)
  })

  it('comes after the memo, and never late for another request', async () => {
    const held = heldAnswer<DocumentDraftDetail>()
    const listed = [{ ...FIRST, reviewComment: 'Why' }, NEW]
    open({ [PENDING]: listed, 'GET /api/drafts/1': held.answer })
    await shows('.review-detail-note > dd', 'Why')
    await press(/Draft 2/)
    await shows('.review-title', 'Draft 2')
    await act(async () => held.give(FIRST))
    await shows('.review-title', 'Draft 2')
  })
})

describe('a decision', () => {
  it('merges what was shown and takes its own request off the list', async () => {
    const held = heldAnswer<object>()
    const merge = vi.fn(held.answer)
    const { backend, onCount, tell } = open({ 'POST /api/drafts/1/merge': merge })
    await askToApprove()
    await answerQuestion(false)
    expect(merge).not.toHaveBeenCalled()

    await askToApprove()
    await answerQuestion(true)
    await button('승인 중...')
    expect(merge).toHaveBeenCalledWith(undefined, SEEN)
    // The event is faster than the answer.
    backend.answers['GET /api/drafts/1'] = { ...FIRST, ...APPROVED }
    tell([NEW])
    await lists('Draft 2', 'Category draft 1')
    await isOpen('Draft 1')
    backend.answers[PENDING] = heldAnswer().answer
    held.give({})
    await screen.findByText(/^문서 검토 요청을 승인했습니다/)
    await isOpen('Draft 2')
    await lists('Draft 2', 'Category draft 1')
    expect(onCount).toHaveBeenLastCalledWith(2)
  })

  it.each([
    ['ko', '배포한 하위 문서를 보는 외부 사용자에게도 바로 보입니다.', '승인'],
    ['en', 'People outside who read its published documents', 'Approve'],
  ] as const)('on a category says who sees it at once: %s', async (language, line, verb) => {
    await setAppLanguage(language)
    open({ [PENDING]: [] })
    await screen.findByText(/^(?:기준 버전과 비교|Compared with baseline)$/)
    await press(/^(?:승인 후 카테고리 반영|Approve and apply)$/)
    const question = getCurrentDecision()?.message ?? ''
    expect(question.split('\n')[1]).toContain(line)
    expect(pickDecisionVerb(question)).toBe(verb)
    await answerQuestion(false)
  })

  it('sends a trimmed reason, never an empty one, and opens the next request', async () => {
    const reject = vi.fn(() => ({}))
    const { backend, onCount, onLost, tell } = open({ 'POST /api/drafts/1/reject': reject })
    ;(await button('반려')).focus()
    await press('반려')
    type('반려 사유', ' \n ')
    await press('사유 남기고 반려')
    screen.getByText('반려 사유를 입력해 주세요.')

    backend.answers[PENDING] = heldAnswer().answer
    type('반려 사유', ' Too short ')
    screen.getByText('9/1000')
    await press('사유 남기고 반려')
    await screen.findByText('문서 검토 요청을 반려했습니다.')
    expect(reject.mock.calls).toEqual([[{ reason: 'Too short' }, SEEN]])
    // The history has a tab of its own for it.
    expect(onLost.mock.calls).toEqual([['dashboard', 'review-document:1', 'deleted']])
    await isOpen('Draft 2')
    await shows('[role="dialog"]')
    await waitFor(() => expect(document.activeElement?.className).toBe('review-detail'))
    expect(onCount).toHaveBeenLastCalledWith(2)

    // Told by name, beside another request, and only until the rejected one is back.
    await shows('.review-center-status', 'Draft 1 문서 검토 요청을 반려했습니다.')
    backend.answers[PENDING] = [FIRST]
    tell()
    await lists('Draft 1', 'Category draft 1')
    await shows('.review-center-status', '')
  })

  it('leaves a typed reason for the next opening of the same request', async () => {
    open()
    await press('반려')
    type('반려 사유', 'Too')
    for (const [title, reason] of [
      ['Draft 2', ''],
      ['Draft 1', 'Too'],
    ] as const) {
      await press('취소')
      await shows('[role="dialog"]')
      fireEvent.click(screen.getByText(title, { selector: '.review-queue-item > strong' }))
      await isOpen(title)
      await press('반려')
      expect(screen.getByLabelText<HTMLTextAreaElement>('반려 사유').value).toBe(reason)
    }
  })

  it.each([
    ['in another menu', (tell: () => void) => tell()],
    [
      'between two sessions',
      () => {
        changeCurrentUser(null)
        changeCurrentUser(aUser())
      },
    ],
  ])('takes with it the reason that was put aside, also with its reviewer %s', async (_, hear) => {
    changeCurrentUser(aUser())
    const { backend, state, tell } = open()
    await press('반려')
    type('반려 사유', 'Too')
    await press('취소')
    cleanup()
    for (const answer of [() => state.documents, refusal(503, 'No answer')]) {
      backend.answers[PENDING] = answer
      const count = backend.countOf(PENDING)
      invalidateApiReadCache()
      tell()
      await waitFor(() => expect(backend.countOf(PENDING)).toBe(count + 1))
      await act(async () => {})
      expect(hasUnsentText()).toBe(true)
    }
    backend.answers[PENDING] = [NEW]
    hear(tell)
    await waitFor(() => expect(hasUnsentText()).toBe(false))
  })

  it('leaves no reason behind that was begun before the approval', async () => {
    const { backend } = open({ 'POST /api/drafts/1/merge': {} })
    await press('반려')
    type('반려 사유', 'Too')
    await press('취소')
    await askToApprove()
    backend.answers[PENDING] = [NEW]
    await answerQuestion(true)
    await waitFor(() => expect(hasUnsentText()).toBe(false))
  })

  it.each([
    ['whoever has left the screen, too', aUser(), aUser(), 'Draft 1\nNo room'],
    ['whoever is back after the end of their session', null, aUser(), 'Draft 1\nNo room'],
    ['nobody who has signed in since', null, { ...aUser(), id: 2 }, undefined],
    ['nobody who had signed in before', { ...aUser(), id: 2 }, { ...aUser(), id: 2 }, undefined],
  ])('tells of a failed approval %s', async (_, meanwhile, afterwards, told) => {
    changeCurrentUser(aUser())
    const held = heldAnswer<Response>()
    open({ 'POST /api/drafts/1/merge': held.answer })
    await askToApprove()
    await answerQuestion(true)
    await button('승인 중...')
    cleanup()
    changeCurrentUser(meanwhile)
    const { activeCount } = getRequestActivity()
    held.give(refusal(409, 'No room'))
    await waitFor(() => expect(getRequestActivity().activeCount).toBeLessThan(activeCount))
    await act(async () => {})
    if (!meanwhile) expect(getCurrentDecision()).toBe(null)
    await act(async () => changeCurrentUser(afterwards))
    expect(getCurrentDecision()?.message).toBe(told)
    await answerQuestion(true)
  })

  it('leaves its reviewer where they have gone meanwhile', async () => {
    const held = heldAnswer<object>()
    const { ask } = open({ 'POST /api/drafts/1/merge': held.answer })
    await askToApprove()
    await answerQuestion(true)
    ask({ reviewKind: 'categories', reviewItemId: 1 })
    await isOpen('Category draft 1')
    held.give({})
    await lists('Draft 2', 'Category draft 1')
    await isOpen('Category draft 1')
  })

  it.each([
    [
      'once told of the change',
      refusal(409, 'Reload it', 'VERSION_CONFLICT'),
      '검토 요청의 내용이 변경되었습니다. 다시 확인해 주세요.',
      true,
    ],
    ['after a try that did not arrive', refusal(503, 'No answer'), 'No answer', false],
  ])('rejects what has changed since only %s', async (_, answer, told, wasTold) => {
    const changed = { ...FIRST, updatedAt: '2026-03-29T04:00:00.000Z' }
    const reject = vi.fn((_body: object, _seen: Query) => answer)
    const { backend, tell } = open({ 'POST /api/drafts/1/reject': reject })
    await press('반려')
    type('반려 사유', 'Too short')
    backend.answers['GET /api/drafts/1'] = changed
    tell([changed, NEW])
    await waitFor(() => expect(backend.countOf('GET /api/drafts/1')).toBe(2))
    await press('사유 남기고 반려')
    await within(screen.getByRole('dialog')).findByText(told)
    await press('사유 남기고 반려')
    await waitFor(() => expect(reject).toHaveBeenCalledTimes(2))
    expect(reject.mock.calls.map(([, seen]) => seen.expectedUpdatedAt)).toEqual([
      FIRST.updatedAt,
      (wasTold ? changed : FIRST).updatedAt,
    ])
  })

  it('keeps a half-written reason when a colleague decides first', async () => {
    const { backend, tell } = open({
      'POST /api/drafts/1/reject': refusal(409, 'Only requests', 'REJECT_NOT_REQUESTED'),
    })
    await press('반려')
    type('반려 사유', 'The example is')
    backend.answers['GET /api/drafts/1'] = { ...FIRST, ...APPROVED }
    tell([NEW])
    await screen.findByText(/^이 검토 요청은 승인되어/)
    await press('사유 남기고 반려')
    const dialog = within(screen.getByRole('dialog', { name: 'Draft 1' }))
    await dialog.findByText('이미 처리되었거나 취소된 검토 요청입니다.')
    dialog.getByDisplayValue('The example is')
  })
})

describe('a request on which a colleague decides while it is read', () => {
  it('stays open once approved, without its buttons and the question about it', async () => {
    const { backend, onLost, tell } = open()
    await askToApprove()
    backend.answers['GET /api/drafts/1'] = { ...FIRST, ...APPROVED }
    tell([NEW])
    await screen.findByText(/^이 검토 요청은 승인되어/)
    await lists('Draft 2', 'Category draft 1')
    await isOpen('Draft 1')
    expect(getCurrentDecision()).toBe(null)
    expect(screen.queryByRole('button', { name: /^승인 후|^반려/ })).toBe(null)
    expect(onLost).not.toHaveBeenCalled()

    await press('처리 이력')
    await isOpen('Draft 100')
    await press(/^검토 대기/)
    await isOpen('Draft 2')
  })

  it('closes with the question once it is its author’s again, and is back when asked for again', async () => {
    const { backend, onLost, onShown, tell } = open()
    type('검토 요청 검색', 'draft')
    for (const times of [1, 2]) {
      await isOpen('Draft 1')
      await askToApprove()
      backend.answers['GET /api/drafts/1'] = refusal(403, 'Not yours', 'DRAFTS_FORBIDDEN')
      tell([NEW])
      await shows('.review-detail-heading > h2')
      expect(getCurrentDecision()).toBe(null)
      expect(onLost).toHaveBeenCalledTimes(times)
      expect(onShown).toHaveBeenLastCalledWith('dashboard', null)

      backend.answers['GET /api/drafts/1'] = { ...FIRST, title: `Again ${times}` }
      tell([FIRST, NEW])
      await shows('del, ins', 'Before', `Again ${times}`)
    }
    expect(screen.getByLabelText<HTMLInputElement>('검토 요청 검색').value).toBe('draft')

    backend.answers['GET /api/drafts/1'] = { ...FIRST, ...APPROVED }
    tell([NEW])
    await screen.findByText(/^이 검토 요청은 승인되어/)
    expect(onLost).toHaveBeenCalledTimes(2)
  })
})

describe('recent work', () => {
  it('reopens a waiting request and reports only that one', async () => {
    const { onShown } = open({}, { reviewKind: 'categories', reviewItemId: 1 })
    await isOpen('Category draft 1')
    expect(targetKeysOf(onShown)).toEqual(['review-category:1'])
  })

  it.each([
    ['on the page of the history that opens', 100],
    ['on none that is loaded', 7],
  ])('opens a decided request in the history, and nothing else before: %s', async (_, id) => {
    const decided = aDocumentDraftDetail(id, APPROVED)
    const held = heldAnswer<DocumentDraftDetail>()
    const { onShown } = open(
      { [`GET /api/drafts/${id}`]: held.answer },
      { reviewKind: 'documents', reviewItemId: id },
    )
    await lists('Draft 1', 'Draft 2', 'Category draft 1')
    await shows('.review-detail-heading > h2')
    held.give(decided)
    await isOpen(`Draft ${id}`)
    await lists('Draft 100')
    await isOpen(`Draft ${id}`)
    expect(targetKeysOf(onShown)).toEqual([`review-document:${id}`])
  })

  it.each([
    ['was withdrawn', aDocumentDraftDetail(7, { status: 'WORKING' }), 'deleted'],
    ['was withdrawn from the reviewer', refusal(403, 'refused', 'DRAFTS_FORBIDDEN'), 'deleted'],
    ['was rejected', aDocumentDraftDetail(7, { status: 'REJECTED' }), 'deleted'],
    ['is gone', refusal(404), 'deleted'],
    ['is closed to the reviewer', refusal(403), 'refused'],
  ])('says that a request %s, and opens no other', async (_, answer, loss) => {
    const { onLost } = open(
      { 'GET /api/drafts/7': answer },
      { reviewKind: 'documents', reviewItemId: 7 },
    )
    await waitFor(() =>
      expect(onLost.mock.calls).toEqual([['dashboard', 'review-document:7', loss]]),
    )
    await shows('.review-detail-heading > h2')
  })

  it('can ask again for a request that could not be read', async () => {
    const { backend } = open(
      { 'GET /api/drafts/7': refusal(500) },
      { reviewKind: 'documents', reviewItemId: 7 },
    )
    const retry = await button('상세 다시 불러오기')
    backend.answers['GET /api/drafts/7'] = aDocumentDraftDetail(7, {
      status: 'REJECTED',
      isOpen: false,
    })
    fireEvent.click(retry)
    await isOpen('Draft 7')
  })

  it('keeps a request that is in no list while it is decided on', async () => {
    const answers = {
      [PENDING]: refusal(500),
      'GET /api/drafts/7': aDocumentDraftDetail(7, WAITING),
    }
    open(answers, { reviewKind: 'documents', reviewItemId: 7 })
    await isOpen('Draft 7')
    await press('반려')
    await isOpen('Draft 7')
  })

  it('closes what no list holds once it is its author’s again', async () => {
    const { backend, onLost, tell } = open(
      { 'GET /api/drafts/7': aDocumentDraftDetail(7, WAITING) },
      { reviewKind: 'documents', reviewItemId: 7 },
    )
    await isOpen('Draft 7')
    backend.answers['GET /api/drafts/7'] = aDocumentDraftDetail(7, { status: 'REJECTED' })
    tell()
    await shows('.review-detail-heading > h2')
    expect(onLost.mock.calls).toEqual([['dashboard', 'review-document:7', 'deleted']])
  })

  it('stops waiting at the first own choice', async () => {
    const { tell, onShown } = open({}, { reviewKind: 'documents', reviewItemId: 7 })
    await press(/Draft 2/)
    tell([NEW, aDocumentDraftDetail(7, WAITING)])
    await lists('Draft 2', 'Draft 7', 'Category draft 1')
    await isOpen('Draft 2')
    expect(targetKeysOf(onShown)).toEqual(['review-document:2'])
  })
})

describe('the lists', () => {
  it('stay under a failure, and the count with them', async () => {
    const { backend, onCount, tell } = open()
    await lists('Draft 1', 'Draft 2', 'Category draft 1')
    backend.answers[PENDING] = refusal(500)
    tell()
    await screen.findByText('마지막으로 불러온 목록을 표시합니다.')
    await lists('Draft 1', 'Draft 2', 'Category draft 1')
    expect(onCount.mock.calls).toEqual([[3]])

    backend.answers[PENDING] = []
    await press('다시 불러오기')
    await lists('Category draft 1')
  })

  it('ask for the history only when it is shown, and again only for a reason', async () => {
    const { backend, tell } = open({ [HISTORY]: refusal(500) })
    const visit = async (expected: number) => {
      await press('처리 이력')
      await button('새로고침')
      expect(backend.countOf(HISTORY)).toBe(expected)
      await press(/^검토 대기/)
    }
    await isOpen('Draft 1')
    expect(backend.countOf(HISTORY)).toBe(0)
    await visit(1)
    backend.answers[HISTORY] = { items: [], totalCount: 0 }
    await visit(2)
    await visit(2)
    tell()
    await visit(3)
  })

  it('tell of no number that nobody knows yet', async () => {
    open({ [PENDING]: refusal(500) })
    await press('전체 -')
    await button('검토 대기 -')
    expect(screen.queryByText(/최신순/)).toBeNull()
  })

  it('end with the day on which they are asked for, until somebody chooses a period', async () => {
    const { state, tell } = open()
    const now = vi.spyOn(Date, 'now')
    const day = (date: string) => now.mockReturnValue(Date.parse(`${date}T03:00:00Z`))
    const shows = (period: string) => screen.findByText(period)
    day('2026-03-29')
    await press('처리 이력')
    await shows('2026-03-26 ~ 2026-03-29')
    day('2026-03-30')
    tell()
    await shows('2026-03-27 ~ 2026-03-30')
    await press(/기간·상태·작성자 필터/)
    type('시작일', '2026-03-01')
    await press('조건 적용')
    day('2026-03-31')
    tell()
    await waitFor(() => expect(state.searches).toHaveLength(4))
    expect(state.searches.at(-1)).toMatchObject({ dateFrom: '2026-03-01', dateTo: '2026-03-30' })
    now.mockRestore()
  })

  it('name the Git sync in the language of the reader, and people as they wrote', async () => {
    const decided = [
      { actorName: 'Git 자동 동기화', reviewComment: 'Git 자동 승인 · main · 4f2c91a' },
      { actorName: '도윤', reviewComment: 'Git 자동 승인 · main · 4f2c91a' },
    ].map((texts, index) => aDocumentDraftDetail(index + 1, { ...APPROVED, ...texts }))
    open({ [HISTORY]: { items: decided, totalCount: 2 }, 'GET /api/drafts/1': decided[0] })
    await act(() => setAppLanguage('en'))
    await press('History')
    await shows('.review-queue-item-foot > :first-child', 'Automatic Git sync', '도윤')
    await screen.findByText('Automatically approved from Git · main · 4f2c91a')
  })

  it('lead from the search to the first hit by ↓, and Enter opens it', async () => {
    open()
    await isOpen('Draft 1')
    const field = screen.getByLabelText('검토 요청 검색')
    const pressInField = (key: string) => {
      field.focus()
      fireEvent.keyDown(field, { key })
    }
    type('검토 요청 검색', 'category')
    await lists('Category draft 1')
    pressInField('ArrowDown')
    expect(document.activeElement?.textContent).toContain('Category draft 1')
    type('검토 요청 검색', 'draft')
    await lists('Draft 1', 'Draft 2', 'Category draft 1')
    pressInField('Enter')
    await isOpen('Draft 1')
  })

  it('page through both kinds and leave a page that is beyond the end', async () => {
    const { onLost, state } = open()
    await press('처리 이력')
    for (const title of ['Draft 100', 'Draft 101']) {
      await lists(title)
      await isOpen(title)
      await press('다음')
    }
    await lists('Draft 102')
    screen.getByText('3 / 3 페이지')
    expect(onLost).not.toHaveBeenCalled()
    await press('카테고리 3')
    await screen.findByText('1 / 1 페이지')
    await button('새로고침')

    await press(/기간·상태·작성자 필터/)
    type('시작일', '')
    type('종료일', '')
    type('작성자', ' doyun ')
    type('카테고리 이름', ' Orders ')
    await press('조건 적용')
    screen.getByText('전체 기간 ~ 오늘')
    await waitFor(() => expect(state.searches.map(({ page }) => page).join('')).toBe('01200'))
    expect(state.searches[0]).toHaveProperty('dateFrom')
    const asked = { actorName: 'doyun', page: '0', size: '20' }
    expect(state.searches.at(-1)).toEqual({ ...asked, documentTitle: 'Orders' })
    expect(state.ofCategories.at(-1)).toEqual({ ...asked, categoryName: 'Orders' })
  })
})
