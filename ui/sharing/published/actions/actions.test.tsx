import { act, cleanup, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { getCurrentDecision, withdrawDecisions } from '../../../core/dialogs/decisionQueue.ts'
import { setAppLanguage } from '../../../core/language/languageStore.ts'
import { translate } from '../../../core/language/translate.ts'
import { changeCurrentUser } from '../../../core/session/currentUser.ts'
import { endSession } from '../../../core/session/signIn.ts'
import { aUser } from '../../../core/testing/records.ts'
import { heldAnswer, NO_NETWORK, refusal } from '../../../core/testing/stubBackend.ts'
import { aPublishedDocument } from '../../../editors/published/testing.ts'
import { LIST, openPublishedPage, press, type } from '../testing.tsx'
import { directShareResultMessage } from './directShare.ts'

const SHARE = 'POST /api/workspaces/7/shared-documents/shares'
const LINK = 'POST /api/workspaces/7/public-links'

const inShop = (id: number, values = {}) =>
  aPublishedDocument(id, { categoryPath: ['Shop'], ...values })
const dialog = () => within(screen.getByRole('dialog'))
const pane = () => within(screen.getByRole('complementary', { name: '배포 문서' }))
const RESULT = {
  targetType: 'WORKSPACE',
  targetLabel: ' Moa ',
  createdCount: 0,
  skippedCount: 0,
  mailSent: false,
  mailStatusMessage: null,
} as const

beforeEach(() => {
  Element.prototype.scrollIntoView = () => {}
})

afterEach(() => {
  cleanup()
  withdrawDecisions()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

describe('a direct share', () => {
  it.each([
    [{ skippedCount: 2 }, 'Moa은 이미 선택한 문서를 공유 중인 워크스페이스입니다.'],
    [
      { skippedCount: 2, targetType: 'USER' as const, targetLabel: ' ' },
      '해당 대상자은 이미 선택한 문서를 공유 중인 대상자입니다.',
    ],
    [{ createdCount: 3 }, '선택한 문서 3건을 공유 요청으로 보냈습니다.'],
    [{}, '공유 요청을 처리했습니다.'],
    [
      { createdCount: 1, mailStatusMessage: '메일 발송이 설정되지 않았습니다.' },
      '선택한 문서 1건을 공유 요청으로 보냈습니다. 메일 발송이 설정되지 않았습니다. 받는 사람에게 직접 알려 주세요.',
    ],
  ])('words the result %j', (result, expected) => {
    expect(directShareResultMessage({ ...RESULT, ...result }, 'DOCUMENT')).toBe(expected)
  })

  it('words a result that is still shown in the next language, all of it', async () => {
    const shown = directShareResultMessage({ ...RESULT, createdCount: 1 }, 'DOCUMENT')
    await setAppLanguage('en')
    expect(translate(shown)).toBe('Selected document: sent 1 share request.')
    await setAppLanguage('ko')
  })

  it('sends the whole category, also under the filter, and closes once something was new', async () => {
    const { backend } = await openPublishedPage([inShop(1, { hasUnseenUpdate: true }), inShop(2)])
    const answer = vi.fn()
    backend.answers[SHARE] = answer
    press('업데이트 1')
    press('Shop')
    fireEvent.click(await screen.findByRole('button', { name: '카테고리 직접 공유' }))
    const send = () => fireEvent.submit(dialog().getByRole('textbox'))

    send()
    dialog().getByText('사용자 이메일을 입력해 주세요.')
    press('워크스페이스 ID')
    type(dialog().getByRole('textbox'), '12a')
    send()
    dialog().getByText('워크스페이스 ID는 숫자로 입력해 주세요.')
    expect(answer).not.toHaveBeenCalled()

    type(dialog().getByRole('textbox'), ' 12 ')
    answer.mockReturnValue(refusal(403, 'Not the whole category'))
    send()
    await dialog().findByText('Not the whole category')
    pane().getByText('Not the whole category')
    expect(answer.mock.lastCall?.[0]).toEqual({
      publishedDocumentIds: [1, 2],
      sourceType: 'CATEGORY',
      targetType: 'WORKSPACE',
      targetUsername: null,
      targetEmail: null,
      targetWorkspaceId: 12,
    })

    answer.mockReturnValue({ ...RESULT, skippedCount: 2 })
    send()
    await dialog().findByText(/이미 선택한 카테고리 문서를 공유 중인/)
    answer.mockReturnValue({ ...RESULT, createdCount: 1, skippedCount: 1 })
    send()
    await pane().findByText(
      '선택한 카테고리 문서 중 1건은 새로 공유했고, 이미 공유 중인 1건은 제외했습니다.',
    )
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
    press('카테고리 직접 공유')
    const field = dialog().getByRole<HTMLInputElement>('textbox', { name: '워크스페이스 ID' })
    expect(field.value).toBe('')

    type(field, '12')
    answer.mockReturnValue(refusal(403, 'Not to them'))
    send()
    await pane().findByText('Not to them')
    press('취소')
    await waitFor(() => expect(pane().queryByText('Not to them')).toBeNull())
  })
})

it('makes a public link on the own domain, and says when it could not be copied', async () => {
  const { backend } = await openPublishedPage([aPublishedDocument(1, { title: 'Order' })], {
    publicShareDomain: 'docs.moa.example',
  })
  const answer = vi
    .fn()
    .mockReturnValue({ token: 'token', passwordProtected: false, expiresAt: null })
  backend.answers[LINK] = answer
  press('Order')
  fireEvent.click(await screen.findByRole('button', { name: '공개 링크' }))
  type(dialog().getByLabelText('비밀번호'), '  ')
  press('외부 공개 링크 만들기')
  await dialog().findByText('https://docs.moa.example/public/order/token')
  expect(answer.mock.lastCall?.[0]).toEqual({
    targetType: 'DOCUMENT',
    publishedDocumentIds: [1],
    label: '"Order" 문서 공개 링크',
    password: null,
    expiresAt: null,
    requestKey: expect.any(String),
  })
  expect(document.activeElement).toBe(dialog().getByRole('button', { name: 'URL 복사' }))

  vi.stubGlobal('navigator', { clipboard: { writeText: () => Promise.reject(new Error('No')) } })
  press('URL 복사')
  await dialog().findByText('클립보드 복사에 실패했습니다. URL을 직접 복사해 주세요.')
})

it('asks for the same link until it has one', async () => {
  const { backend } = await openPublishedPage([aPublishedDocument(1, { title: 'Order' })])
  const keys: string[] = []
  const link = { token: 'token', passwordProtected: false, expiresAt: null }
  backend.answers[LINK] = ({ requestKey }: { readonly requestKey: string }) =>
    keys.push(requestKey) === 1 ? NO_NETWORK : link
  press('Order')
  fireEvent.click(await screen.findByRole('button', { name: '공개 링크' }))
  for (const count of [1, 2, 3]) {
    fireEvent.click(await dialog().findByRole('button', { name: '외부 공개 링크 만들기' }))
    await waitFor(() => expect(keys).toHaveLength(count))
  }
  expect([keys[1] === keys[0], keys[2] === keys[0]]).toEqual([true, false])
})

describe('the export of a category', () => {
  const TWENTY = Array.from({ length: 20 }, (_, index) => inShop(index + 1))
  const detailReads = (calls: readonly string[]) => calls.filter((call) => /\/\d+$/.test(call))

  async function start(documents: typeof TWENTY, answers = {}) {
    const files: Blob[] = []
    URL.createObjectURL = (file) => `blob:${files.push(file as Blob)}`
    URL.revokeObjectURL = () => {}
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
    const page = await openPublishedPage(documents, { canShare: false })
    Object.assign(page.backend.answers, answers)
    press('Shop')
    await screen.findByRole('button', { name: 'Quorvane JSON' })
    expect(screen.queryByRole('button', { name: '공개 링크' })).toBeNull()
    press('Quorvane JSON')
    return { ...page, files }
  }

  function holdAll() {
    const gate = heldAnswer<void>()
    const answers = Object.fromEntries(
      TWENTY.map((one) => [`${LIST}/${one.id}`, () => gate.answer().then(() => one)]),
    )
    return { answers, release: () => act(async () => gate.give()) }
  }

  it('reads six at a time, and says what the format has no place for', async () => {
    const { answers, release } = holdAll()
    const guide = inShop(21, { documentType: 'TEXT', method: null, endpoint: null })
    const { backend, files } = await start([...TWENTY, guide], answers)
    await waitFor(() => expect(detailReads(backend.calls)).toHaveLength(6))
    fireEvent.click(screen.getAllByRole('button', { name: '내보내는 중...' })[0] as HTMLElement)
    await release()
    await pane().findByText('"Shop" 기준 배포 문서 20건을 Quorvane JSON으로 내보냈습니다.')
    pane().getByText('API 문서가 아닌 1건은 제외했습니다.')
    expect([files.length, detailReads(backend.calls).length]).toEqual([1, 20])
  })

  it('stops at a refused read, with no file and one sentence', async () => {
    const { answers, release } = holdAll()
    const { backend, files } = await start(TWENTY, {
      ...answers,
      [`${LIST}/2`]: refusal(500, 'Broken'),
    })
    expect((await pane().findByRole('alert')).textContent).toBe('Broken')
    await release()
    expect([files.length, detailReads(backend.calls).length]).toEqual([0, 6])
  })

  it('goes on without its page, where only a failure is told', async () => {
    changeCurrentUser(aUser())
    for (const [answer, saved, told] of [
      [inShop(20), 1, undefined],
      [refusal(404, 'Gone'), 0, 'Gone'],
    ] as const) {
      const { answers, release } = holdAll()
      const { files, unmount } = await start(TWENTY, { ...answers, [`${LIST}/20`]: answer })
      unmount()
      await release()
      await waitFor(() =>
        expect([files.length, getCurrentDecision()?.message]).toEqual([saved, told]),
      )
    }
  })

  it('tells of a failure with the end of its session once the same user is back', async () => {
    changeCurrentUser(aUser())
    const { answers, release } = holdAll()
    const { unmount } = await start(TWENTY, answers)
    unmount()
    changeCurrentUser(null)
    await release()
    expect(getCurrentDecision()).toBeNull()
    changeCurrentUser(aUser())
    const told = '카테고리 JSON을 내보내지 못했습니다.'
    await waitFor(() => expect(getCurrentDecision()?.message).toBe(told))
  })

  it('ends when its user signs out', async () => {
    changeCurrentUser(aUser())
    const { answers, release } = holdAll()
    const { backend, files } = await start(TWENTY, answers)
    await waitFor(() => expect(detailReads(backend.calls)).toHaveLength(6))
    await act(endSession)
    await release()
    expect([files.length, detailReads(backend.calls).length]).toEqual([0, 6])
    pane().getByText('카테고리 JSON을 내보내지 못했습니다.')
  })
})
